/*
 * Holds the wording and the level arithmetic that the entry and the round share.
 */
import type { RetellLevel } from "../../api/schemas/retell";
import { RETELL_QUICK_READ_SEC, RETELL_SIZES } from "../../api/trainers/trainer-constants";
import { clamp } from "../../core/util/clamp";

export const RETELL_TITLE = "Пересказ";
export const NO_MICROPHONE =
  "Микрофон недоступен в этом браузере. Откройте Sanvel в Telegram, чтобы записать пересказ.";

/**
 * Rounds first, then clamps: 2.6 gives 3, 0 gives 1 and 4 gives 3. NaN isn't caught, so callers
 * must pass a real number.
 */
export const toRetellLevel = (level: number) => clamp(Math.round(level), 1, 3) as RetellLevel;

/** Seconds to read in a level challenge, by the level that it leads to. */
export const challengeReadSeconds = (targetLevel: number): number =>
  targetLevel === 4 ? RETELL_QUICK_READ_SEC : RETELL_SIZES[toRetellLevel(targetLevel)].readSec;

type Size = (typeof RETELL_SIZES)[RetellLevel];

/** "60 слов · чтение 20 с · пересказ 30 с" */
export function retellSizeLine(
  { words, readSec, retellSec }: Size,
  shown: { practice?: boolean; words?: boolean } = {},
): string {
  // Parts that are switched off become false or undefined and are filtered out, which leaves no
  // stray separators. Retelling time is always shown.
  const parts = [
    shown.words && `${words} слов`,
    !shown.practice && `чтение ${readSec} с`,
    `пересказ ${retellSec} с`,
  ];
  return parts.filter(Boolean).join(" · ");
}
