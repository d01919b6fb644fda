import { messengerWebApp } from "../host/platform";

/** The ground of the app's screens. */
export const DAYLIGHT_FRAME_COLOR = "#f4f4f5";

let held: { color: string }[] = [];

/** While a screen holds a colour, the boot leaves the messenger's frame alone. */
export const isFrameColorHeld = () => held.length > 0;

/** Paints the messenger's header, background and bottom bar until the returned function is called. */
export function holdFrameColor(color: string): () => void {
  const hold = { color };
  held.push(hold);
  paint();
  return () => {
    held = held.filter((other) => other !== hold);
    paint();
  };
}

function paint() {
  const color = held.at(-1)?.color ?? DAYLIGHT_FRAME_COLOR;
  for (const part of ["setHeaderColor", "setBackgroundColor", "setBottomBarColor"] as const) {
    try {
      messengerWebApp()?.[part]?.(color);
    } catch {
      // Old messengers refuse some of them.
    }
  }
}
