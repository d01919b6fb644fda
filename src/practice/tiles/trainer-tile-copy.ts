import type { TileLevelInfo } from "../../trainers/levels/TileLevelsSource";
import { percentOf } from "../../trainers/levels/texts";

export const TILE_COPY = {
  recommended: "Рекомендуем",
  pinned: "Закреплён",
  level: (level: number) => `Ур. ${level}`,
} as const;

/** For those who listen to the screen. */
export function tileLevelSentence({ level, next, progress, remaining }: TileLevelInfo): string {
  const way = next === null ? "высший" : `до уровня ${next} — ${percentOf(progress)}%`;
  return `Уровень ${level}, ${way}${remaining ? `. ${remaining}` : ""}`;
}

export function tileNextLine({ next, progress, selfReported }: TileLevelInfo): string {
  const way = next === null ? "Высший уровень" : `До ур. ${next} · ${percentOf(progress)}%`;
  return selfReported ? `${way} · самооценка` : way;
}

/** Where a tile is too narrow for them, long names break after their first part. */
export const hyphenateTileTitle = (title: string) =>
  title.replace(/(^| )(Само|Взаимо)(?=\p{L}{6})/gu, "$1$2\u00ad");

/** The same for whatever the server names: after a vowel, with three letters or more on each side. */
export const hyphenateLongWords = (text: string) =>
  text.replace(/\p{L}{11,}/gu, (word) =>
    word.replace(
      /[аеёиоуыэюя](?=[бвгджзклмнпрстфхцчшщ][аеёиоуыэюя]\p{L})/giu,
      (vowel, at: number) => (at < 2 ? vowel : `${vowel}\u00ad`),
    ),
  );
