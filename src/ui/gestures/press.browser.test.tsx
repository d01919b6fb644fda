/*
 * Plays pointer events on a button that carries both the press and the long-press handlers, wired
 * together as their contract asks. renderTile swaps the long press's timer for one that runs when
 * a test calls waitLong, so no test sits through the delay. Each test then sends a sequence of
 * events and looks at the pressed class, the two callbacks and the recorded haptics.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { hapticSelection } from "../../core/bridge/haptics";
import { type LongPressOptions, longPressHandlers, pressHandlers } from "./press";

// With `spy` the real functions still run and their calls are recorded, which the check of the
// order below needs.
vi.mock("../../core/bridge/haptics", { spy: true });
afterEach(() => vi.clearAllMocks());

const STILL = { reducedMotion: true, motionOff: false, uiLite: false };

async function renderTile(
  onLongPress: LongPressOptions["onLongPress"] = vi.fn(),
  env?: () => typeof STILL,
) {
  // Holds the scheduled action until waitLong runs it. Cancelling puts an empty one in its place,
  // so a later waitLong does nothing, just like a cleared timeout.
  let run = () => {};
  const timer = { cancelled: 0, delay: 0 };
  const onPress = vi.fn();
  const press = pressHandlers({ onPress, env });
  const hold = longPressHandlers({
    onLongPress,
    schedule(action, ms) {
      run = action;
      timer.delay = ms;
      // It must not be null, which the handlers take to mean that no timer is running.
      return 1;
    },
    cancelSchedule() {
      run = () => {};
      timer.cancelled += 1;
    },
  });
  const screen = await render(
    <button
      type="button"
      onPointerDown={(event) => {
        press.onPointerDown(event);
        hold.onPointerDown(event);
      }}
      onPointerMove={hold.onPointerMove}
      onPointerUp={(event) => {
        press.onPointerUp(event);
        hold.cancel();
      }}
      onContextMenu={hold.onContextMenu}
      onClick={(event) => !hold.consumeClick() && press.onClick(event)}
    >
      Плитка
    </button>,
  );
  const tile = screen.getByRole("button").element();
  const point = (type: string, options: PointerEventInit = {}) => {
    const event = new PointerEvent(type, {
      bubbles: true,
      cancelable: true,
      pointerType: "touch",
      ...options,
    });
    tile.dispatchEvent(event);
    return event;
  };
  return { tile, point, onPress, timer, waitLong: () => run() };
}

test("a held tile looks pressed, and a click is felt before it acts", async () => {
  const { tile, point, onPress } = await renderTile();
  point("pointerdown");
  expect(tile.className).toBe("is-pressed");
  point("pointerup");
  expect(tile.className).toBe("");
  point("click");
  expect(onPress).toHaveBeenCalledExactlyOnceWith(tile);
  expect(hapticSelection).toHaveBeenCalledBefore(onPress);
});

test("without motion nothing looks pressed", async () => {
  const still = await renderTile(undefined, () => STILL);
  still.point("pointerdown");
  expect(still.tile.className).toBe("");
});

test("a long press acts once, and the click after it does nothing", async () => {
  const onLongPress = vi.fn();
  const { point, onPress, timer, waitLong } = await renderTile(onLongPress);
  point("pointerdown", { clientX: 10 });
  // From 10 to 18 is 8 px, exactly the tolerance, so the press goes on.
  point("pointermove", { clientX: 18 });
  expect(timer.delay).toBe(500);
  waitLong();
  // The menu is held back even though the timer has already fired; the long press itself doesn't
  // run again.
  expect(point("contextmenu").defaultPrevented).toBe(true);
  point("pointerup");
  point("click");
  expect(onLongPress).toHaveBeenCalledOnce();
  expect(onPress).not.toHaveBeenCalled();
  // The click before used up the mark of the long press, so this one acts.
  point("click");
  expect(onPress).toHaveBeenCalledOnce();
});

test("moving away cancels a long press; a right click means one at once", async () => {
  const onLongPress = vi.fn();
  const { tile, point, waitLong } = await renderTile(onLongPress);
  point("pointerdown", { clientX: 10 });
  // 9 px is over the tolerance of 8: the timer is cancelled and waitLong finds nothing to run.
  point("pointermove", { clientX: 19 });
  waitLong();
  expect(onLongPress).not.toHaveBeenCalled();

  point("pointerup");
  // Button 2 of a mouse starts neither handler, so the contextmenu event alone brings the long
  // press.
  point("pointerdown", { pointerType: "mouse", button: 2 });
  expect(tile.className).toBe("");
  point("contextmenu");
  expect(onLongPress).toHaveBeenCalledOnce();
});
