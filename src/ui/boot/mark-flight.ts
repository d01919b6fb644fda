/** How the launch mark gets to its place on the first screen: a move between centres, and a size. */
export interface MarkFlight {
  x: number;
  y: number;
  scale: number;
}

type Box = Pick<DOMRect, "left" | "top" | "width" | "height">;

export function markFlight(mark: Box, target: Box): MarkFlight | null {
  if (mark.width <= 0 || target.width <= 0) return null;
  return {
    x: target.left + target.width / 2 - (mark.left + mark.width / 2),
    y: target.top + target.height / 2 - (mark.top + mark.height / 2),
    scale: target.width / mark.width,
  };
}

/** The selector of that place. Its screen listens to the two events below. */
export const BOOT_MARK_TARGET = "[data-wow-mark]";
export const BOOT_MARK_FLYING_EVENT = "sanvel:boot-mark-flying";
/** Also when the mark didn't fly. */
export const BOOT_MARK_LANDED_EVENT = "sanvel:boot-mark-landed";

export function raiseWindowEvent(name: string): void {
  globalThis.window?.dispatchEvent(new Event(name));
}
