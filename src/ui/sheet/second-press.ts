/**
 * An impatient finger presses twice. When a sheet came or went between the two, the second press
 * would hit whatever is in that place now, and nobody meant that.
 */
export const SECOND_PRESS_MS = 350;
const NEAR_PX = 24;

let lastPress: Pick<MouseEvent, "timeStamp" | "clientX" | "clientY"> | null = null;
let hasPageChanged = false;

/** Something that covers the page has just come or gone. */
export function guardSecondPress(): void {
  hasPageChanged = true;
}

const isSecond = (press: MouseEvent) =>
  lastPress !== null &&
  // A mouse counts its presses itself, a finger doesn't.
  !(press.detail === 1 && (press as PointerEvent).pointerType === "mouse") &&
  press.timeStamp - lastPress.timeStamp < SECOND_PRESS_MS &&
  Math.hypot(press.clientX - lastPress.clientX, press.clientY - lastPress.clientY) < NEAR_PX;

function look(press: MouseEvent) {
  // Keys and code press without a finger.
  if (press.detail === 0) return;
  if (hasPageChanged && isSecond(press)) {
    press.preventDefault();
    press.stopImmediatePropagation();
  } else {
    hasPageChanged = false;
  }
  const { timeStamp, clientX, clientY } = press;
  lastPress = { timeStamp, clientX, clientY };
}

// From the start: the press that opens the first sheet counts too.
globalThis.window?.addEventListener("click", look, { capture: true });
