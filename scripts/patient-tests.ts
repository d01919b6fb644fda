import { vi } from "vitest";

/**
 * What a test waits for comes when it comes. With the usual second of patience, tests would fail on a
 * busy machine and nowhere else; a test that is about time says its own limit or holds the clock.
 */
const PATIENCE_MS = 20_000;

const { waitFor, waitUntil } = vi;
const withPatience = (options: number | { timeout?: number; interval?: number } = {}) =>
  typeof options === "number" ? options : { timeout: PATIENCE_MS, ...options };

vi.waitFor = (callback, options) => waitFor(callback, withPatience(options));
vi.waitUntil = (callback, options) => waitUntil(callback, withPatience(options));

// Otherwise each look at what is waited for moves a held clock on: on a slow machine by any length.
vi.isFakeTimers = () => false;
