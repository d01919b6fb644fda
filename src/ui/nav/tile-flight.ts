import type { ScreenKey } from "../../core/screen-key";

/**
 * The practice hub can open a trainer out of its tile and bring it back there. Its code comes later,
 * if at all, and plugs in here; without it every screen changes in the ordinary way.
 */
export interface TileFlightController<Flight = unknown, Return = unknown, Prepared = unknown> {
  /** The flight prepared for this screen. Given out once. */
  takeTileFlight(screen: ScreenKey): Flight | null;
  /** The way back from one screen into its tile on the other. Given out once. */
  takeTileReturn(fromScreen: ScreenKey, toScreen: ScreenKey): Return | null;
  /** What is moving now, or null when nothing is: then the screen needs its ordinary motion. */
  playTileOpenFlight(flight: Flight): readonly Animation[] | null;
  /** Measures, while both screens can still be measured. */
  prepareTileReturn(tileReturn: Return): Prepared | null;
  playTileReturn(prepared: Prepared): void;
}

let controller: TileFlightController | null = null;

export function setTileFlightController<Flight, Return, Prepared>(
  next: TileFlightController<Flight, Return, Prepared>,
): void {
  controller = next as TileFlightController;
}

export const takeTileFlight = (screen: ScreenKey) => controller?.takeTileFlight(screen) ?? null;

export const takeTileReturn = (fromScreen: ScreenKey, toScreen: ScreenKey) =>
  controller?.takeTileReturn(fromScreen, toScreen) ?? null;

export const playTileOpenFlight = (flight: unknown) =>
  controller?.playTileOpenFlight(flight) ?? null;

export const prepareTileReturn = (tileReturn: unknown) =>
  controller?.prepareTileReturn(tileReturn) ?? null;

export const playTileReturn = (prepared: unknown) => controller?.playTileReturn(prepared);
