import { createContext, useContext } from "react";
import type { ScreenKey } from "../../core/screen-key";
import type { NativeReady } from "../../shell/native/gate-state";
import { INITIAL_BOOT_STATE } from "./boot-state";
import { INITIAL_DATA_STATE } from "./data-state";
import { createFields } from "./fields";
import { INITIAL_OPENING_STATE } from "./opening-state";
import { INITIAL_PERSON_STATE } from "./person-state";
import { INITIAL_RECENT_STATE } from "./recent-state";
import { type BackHandler, type BackSlot, INITIAL_SCREEN_STATE } from "./screen-state";
import { INITIAL_SHEET_STATE } from "./sheet-state";
import { createUpkeep } from "./upkeep";

/** Brings every tab back to where it was left. */
export interface ScrollMemory {
  beforeNavigation(): void;
  commit(screen: ScreenKey, accountId: string | null): void;
  /** A place is still to be restored: the next screen change then moves without pictures. */
  restoreWasPending(): boolean;
  retap(): void;
  /** How far a screen will be scrolled when it comes back. */
  placeOf(screen: ScreenKey): number;
  dispose(): void;
}

/**
 * All that the app remembers between screens, made anew for every account. What it does are functions
 * that take the root first: `openScreen(root, "trainer")`.
 */
export type Root = ReturnType<typeof createRoot>;

export function createRoot(nativeReady: NativeReady | null = null) {
  return {
    /** The phone shell signs in on screens of its own; the root begins with what they found. */
    nativeReady,
    boot: createFields(INITIAL_BOOT_STATE),
    person: createFields(INITIAL_PERSON_STATE),
    screen: createFields(INITIAL_SCREEN_STATE),
    opening: createFields(INITIAL_OPENING_STATE),
    data: createFields(INITIAL_DATA_STATE),
    recent: createFields(INITIAL_RECENT_STATE),
    sheets: createFields(INITIAL_SHEET_STATE),
    backHandlers: new Map<BackSlot, BackHandler>(),
    upkeep: createUpkeep(),
    page: {
      isGone: false,
      shell: null,
      surface: null,
      scroll: null,
      nextScreen: null,
      isMovedByFinger: false,
    } as {
      /** Nobody shows this root any more. */
      isGone: boolean;
      /** The frame sets these three while it is on the page. */
      shell: HTMLElement | null;
      /** What scrolls. */
      surface: HTMLElement | null;
      scroll: ScrollMemory | null;
      /** Asked for and not drawn yet: the browser first takes a picture of the old screen. */
      nextScreen: ScreenKey | null;
      /** A swipe has taken the old screen away already. */
      isMovedByFinger: boolean;
    },
  };
}

const RootContext = createContext<Root | null>(null);
export const RootProvider = RootContext.Provider;

export function useRoot(): Root {
  const root = useContext(RootContext);
  if (!root) throw new Error("No root around this component");
  return root;
}

/** Newest token of whoever is signed in; undefined when nobody is. */
export const tokenOf = (root: Root) => root.boot.get().session?.accessToken;
