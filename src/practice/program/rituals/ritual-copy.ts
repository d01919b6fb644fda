/*
 * Chooses the words for a ritual: its title, its subtitle and its line of points. Each function
 * tries its cases in a fixed order and returns the first that fits, so the order decides what a
 * ritual with several kinds of news is called. Points are mentioned only where the caller passes
 * showXp.
 */
import { hasNewRank, type ProgressRitual } from "../../../ui/state/practice/rewards";

export const RITUAL_COPY = {
  newRank: (rank: string) => `Новый грейд: ${rank}`,
  newAward: "Новое достижение",
  saved: "Прогресс сохранён",
  gained: (xp: number) => `+${xp} XP`,
  gainedOf: (xp: number, total: number) => `+${xp} XP · всего ${total} XP`,
  total: (total: number) => `Всего ${total} XP`,
  rankReached: (rank: string) => `Вы перешли на грейд «${rank}».`,
  opened: "Достижение открыто",
  // Zero points give the title alone, which is also how callers hide them.
  award: (title: string, xp: number) => (xp > 0 ? `${title} (+${xp} XP)` : title),
  toShare: "Достижение для отправки",
  share: "Поделиться достижением",
  goOn: "Продолжить",
};

const SUBTITLES = {
  award: "Ваша новая награда уже в профиле. Пусть напоминает о сделанном шаге.",
  practice: "Короткий шаг сделан. Следующий можно взять, когда будет минута.",
  material: "К этому материалу можно вернуться, когда понадобится в разговоре.",
  day: "Заходите каждый день — серия копится сама.",
  other: "Так отмечается сделанная практика.",
};

/**
 * Uses || so that an empty title gives way to the key, as a missing one does.
 */
export const rankOf = ({ rankTitle, rankKey }: ProgressRitual) => rankTitle || rankKey;
const hasAwards = ({ achievementsUnlocked }: ProgressRitual) => achievementsUnlocked.length > 0;
/**
 * A gain of 0 counts as nothing to tell, so "+0 XP" does not appear in the title or the line.
 */
const tellsGain = ({ xpGained }: ProgressRitual, showXp: boolean) => showXp && xpGained > 0;

/**
 * A headline beats a rank, a rank beats an award, and the gain comes last.
 */
export function ritualTitle(ritual: ProgressRitual, showXp: boolean): string {
  if (ritual.headline) return ritual.headline;
  if (hasNewRank(ritual)) return RITUAL_COPY.newRank(rankOf(ritual));
  if (hasAwards(ritual)) return RITUAL_COPY.newAward;
  return tellsGain(ritual, showXp) ? RITUAL_COPY.gained(ritual.xpGained) : RITUAL_COPY.saved;
}

/**
 * Awards come first here, even before a headline, so the title can name a rank while this text
 * speaks of the award.
 */
export function ritualSubtitle(ritual: ProgressRitual, showXp: boolean): string {
  const { headline } = ritual;
  if (hasAwards(ritual)) return SUBTITLES.award;
  // Matched by the exact headline text. If that wording changes where it is set, this case stops
  // matching and the ritual falls through to the last line.
  if (headline === "Практика завершена") return SUBTITLES.practice;
  if (headline === "Материал изучен") return SUBTITLES.material;
  return headline && !tellsGain(ritual, showXp) ? SUBTITLES.day : SUBTITLES.other;
}

/** The line of points, where they are shown at all. */
export function ritualXpLine(ritual: ProgressRitual, showXp: boolean): string | null {
  const { xpGained, totalXp, headline } = ritual;
  if (tellsGain(ritual, showXp)) return RITUAL_COPY.gainedOf(xpGained, totalXp);
  // Reached with no gain to tell. A ritual with a headline then gets null instead of the total.
  return showXp && !headline ? RITUAL_COPY.total(totalXp) : null;
}
