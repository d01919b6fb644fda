/** A finger for tests, with a clock of its own. */
export function fingerOn(target: Element) {
  // Position and clock carry over from one call to the next; `down` sets the position and lets the
  // clock run on.
  const at = { x: 0, y: 0, ms: 0 };

  function send(type: string, touches: Touch[]) {
    const event = new TouchEvent(type, { touches, bubbles: true, cancelable: true });
    // An event's own timeStamp is read-only and tells real time, so a property on the event covers
    // it.
    Object.defineProperty(event, "timeStamp", { value: at.ms });
    target.dispatchEvent(event);
    return event;
  }
  const touch = (identifier = 0) => new Touch({ identifier, target, clientX: at.x, clientY: at.y });

  return {
    down(x: number, y: number) {
      Object.assign(at, { x, y });
      return send("touchstart", [touch()]);
    },
    /** In steps of 16 ms, at this speed in px/ms. */
    move(dx: number, dy: number, speed = 0.1) {
      const from = { ...at };
      // 60 px at 0.8 px/ms take 75 ms, which makes 5 steps of 15 ms. Even no distance sends one
      // move.
      const steps = Math.max(1, Math.round(Math.hypot(dx, dy) / speed / 16));
      let event: TouchEvent | undefined;
      for (let step = 1; step <= steps; step++) {
        at.x = from.x + (dx * step) / steps;
        at.y = from.y + (dy * step) / steps;
        at.ms += Math.hypot(dx, dy) / speed / steps;
        event = send("touchmove", [touch()]);
      }
      return event;
    },
    addSecond: () => send("touchstart", [touch(), touch(1)]),
    // A lifted finger is no longer among the touches, so the list is empty.
    up: () => send("touchend", []),
    cancel: () => send("touchcancel", []),
  };
}
