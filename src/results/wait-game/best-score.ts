/*
 * Keeps the best score as text in storage; anything but a plain positive integer reads as 0.
 */
import { readStoredText, writeStoredText } from "../../core/storage";

const KEY = "sanvel.wait-game.best.v1";

/** 0 until something was popped on this device. */
export function readWaitGameBest(): number {
  const stored = readStoredText(KEY) ?? "";
  return /^[1-9]\d*$/.test(stored) ? Number(stored) : 0;
}

export const writeWaitGameBest = (score: number) => void writeStoredText(KEY, String(score));
