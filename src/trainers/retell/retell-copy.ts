import type { RetellLevel } from "../../api/schemas/retell";
import { clamp } from "../../core/util/clamp";
import { RETELL_SIZES } from "../framework/catalog/retell-entry";

export const RETELL_TITLE = "Пересказ";
export const NO_MICROPHONE =
  "Микрофон недоступен в этом браузере. Откройте Sanvel в Telegram, чтобы записать пересказ.";

export const toRetellLevel = (level: number) => clamp(Math.round(level), 1, 3) as RetellLevel;

/** Seconds to read in a level challenge, by the level that it leads to. */
const CHALLENGE_READ_SECONDS: Partial<Record<number, number>> = { 2: 30, 3: 40, 4: 20 };

export const challengeReadSeconds = (targetLevel: number): number =>
  CHALLENGE_READ_SECONDS[targetLevel] ?? RETELL_SIZES[toRetellLevel(targetLevel)].readSec;

type Size = (typeof RETELL_SIZES)[RetellLevel];

/** "60 слов · чтение 20 с · пересказ 30 с" */
export function retellSizeLine(
  { words, readSec, retellSec }: Size,
  shown: { practice?: boolean; words?: boolean } = {},
): string {
  const parts = [
    shown.words && `${words} слов`,
    !shown.practice && `чтение ${readSec} с`,
    `пересказ ${retellSec} с`,
  ];
  return parts.filter(Boolean).join(" · ");
}
