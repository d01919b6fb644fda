/** The gestures load as one piece, and only where the app moves in the way that goes with them. */
export { attachEdgeSwipe, edgeShouldCommit, edgeSwipeAllowed } from "./edge-swipe";
export { EDGE_SWIPE_LAYER, edgeSwipeTarget } from "./edge-swipe-target";
export { attachSheetDrag, sheetOffset, sheetShouldClose } from "./sheet-drag";
export { buildUnderlay } from "./underlay";
