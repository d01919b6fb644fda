/*
 * Holds the Russian texts of the league and turns league data into short phrases, rows and picture
 * paths. Limits and points come from the shared league rules and are woven into the sentences, so
 * a changed rule changes its text too. Texts that depend on somebody's standing are functions, the
 * rest plain strings. The functions below the texts keep no state, and the current time is handed
 * in by the caller. Input that can't be read mostly ends in an empty text or a fallback, not in an
 * exception.
 */
import {
  LEAGUE_ATTEMPT_MIN_SECONDS,
  LEAGUE_ATTEMPTS_PER_DAY,
  LEAGUE_ATTEMPTS_PER_TRAINER,
  LEAGUE_DUELS_PER_DAY,
  LEAGUE_EMBLEM_WEEKS,
  LEAGUE_GROUP_SIZE,
  LEAGUE_POINTS,
  LEAGUE_REPEATABLE_CAP,
} from "../../../api/trainers/league-rules";
import { DAY_MS, HOUR_MS } from "../../../core/app-day";
import { countWithPluralRu, dayWord, pluralRu } from "../../../core/plural-ru";
import { clamp } from "../../../core/util/clamp";
import { daysUntilClose, pointsCountText, readSeasonKey, seasonWeekText } from "../league-copy";

/* The words of the week's table; most others are those of the first look. */

const weeks = (count: number) => countWithPluralRu(count, "неделя", "недели", "недель");

/**
 * Texts with rule numbers in them are built once, when the module loads. Only the entries that are
 * functions can react to later values.
 */
export const LEAGUE_V11_COPY = {
  title: "Лига",
  rulesTitle: "Правила лиги и дуэлей",
  back: "Назад",
  duel: "Дуэль",
  entry: {
    heading: "Баллы — за занятия",
    rules: [
      [
        "Баллы — за практику:",
        "день, попытка, новый уровень. Качество голоса в баллах не участвует",
      ],
      [
        "Лига недели:",
        `группа до ${LEAGUE_GROUP_SIZE} человек, первая четверть поднимается в дивизион выше`,
      ],
      [
        "Сезон — 3 месяца,",
        `потом всё сначала. Эмблема сезона — всем, у кого ${weeks(LEAGUE_EMBLEM_WEEKS)} с баллами`,
      ],
    ],
    duelsRule: ["Дуэль с другом", "по ссылке. Чужие записи не слышны"],
    privacy: "В лиге видно только имя в лиге, дивизион и баллы. Выйти можно в любой момент.",
    rulesLink: (version: string | number) => `Правила лиги и дуэлей · версия ${version}`,
    adult: "Мне есть 18 лет",
    join: "Участвовать — правила принимаю",
    notNow: "Не сейчас",
    ok: "Понятно",
    joined: (division: string) => `Вы в лиге «${division}»`,
  },
  head: {
    // Empty parts are dropped before joining, so a missing division or week leaves no separator
    // standing alone.
    eyebrow: (division: string, week: number, ofWeeks: number) =>
      [division, seasonWeekText(week, ofWeeks)].filter(Boolean).join(" · "),
    place: (rank: number, size: number) => `${rank} место из ${size}`,
    promotes: (count: number, division: string) => `первые ${count} — в «${division}»`,
    top: "это высший дивизион",
    joined: "Вы в лиге",
    startsNextWeek: pointsCountText,
  },
  tabs: { week: "Неделя", season: "Сезон", friends: "Друзья", points: "Баллы" },
  /** Where friends can't be challenged. */
  duelsTab: "Дуэли",
  week: {
    zone: "Зона повышения — выше этой линии",
    stays: "Вниз не опускают: дивизион остаётся до конца сезона.",
    notYet: "Группу покажем, когда начнётся неделя с вашими баллами.",
    waiting: "Когда соберётся группа, здесь будут места и баллы. Ботов не добавляем.",
    earn: "Заработать баллы: тренировка дня",
  },
  season: {
    eyebrow: (label: string) => ["Сезон", label].filter(Boolean).join(" · "),
    // The current week counts as still left: week 3 of 13 gives 13 - 3 + 1 = 11 weeks.
    left(week: number, ofWeeks: number) {
      // Where seasonWeekText has no words for the pair of numbers, nothing is said here either, so
      // the two texts appear and vanish together.
      if (!seasonWeekText(week, ofWeeks)) return "";
      const left = weeks(ofWeeks - week + 1);
      // From the last week on the count is not used; past the end it would be zero or negative.
      return week >= ofWeeks ? "Последняя неделя сезона" : `До конца сезона ${left}`;
    },
    division: (division: string) =>
      `Ваш дивизион — «${division}». Он остаётся до конца сезона, новый сезон все начинают с «Бронзы».`,
    prizesTitle: "Награда сезона",
    emblem: "Эмблема сезона",
    emblemRule: `За ${weeks(LEAGUE_EMBLEM_WEEKS)} с баллами в одном сезоне. Даётся сама, когда сезон закончится.`,
    earnedTitle: "Ваши эмблемы",
    earned: (count: number) => (count > 0 ? `${weeks(count)} с баллами` : ""),
    none: "Эмблем пока нет.",
  },
  friends: {
    title: "Дуэли с друзьями",
    challenge: "Вызвать друга",
    none: "Дуэлей пока не было.",
  },
  duels: { heading: "Во что играем?" },
  points: {
    weekTitle: "Эта неделя",
    tableTitle: "Как начисляются баллы",
    cap: `Повторяемые действия дают не больше ${LEAGUE_REPEATABLE_CAP} баллов в день, новый уровень — сверх этого. Качество голоса и оценки разборов на баллы не влияют.`,
  },
} as const;

/**
 * The row for duels is there only when they are on, and it keeps its place between the new level
 * and the invited friend. The ids are distinct.
 */
export function leaguePointsTable(duels: boolean) {
  const { day, attempt, level, duel, duelWin, friend } = LEAGUE_POINTS;
  return [
    { id: "day", title: "День практики", value: `+${day}`, note: "за любое занятие в этот день" },
    {
      id: "attempt",
      title: `Попытка от ${LEAGUE_ATTEMPT_MIN_SECONDS} секунд`,
      value: `+${attempt}`,
      note: `до ${LEAGUE_ATTEMPTS_PER_TRAINER} в тренажёре и ${LEAGUE_ATTEMPTS_PER_DAY} в день`,
    },
    { id: "level", title: "Новый уровень", value: `+${level}`, note: "в любом тренажёре" },
    ...(duels
      ? [
          {
            id: "duel",
            title: "Дуэль",
            value: `+${duel} · победа +${duelWin}`,
            note: `до ${LEAGUE_DUELS_PER_DAY} в день`,
          },
        ]
      : []),
    {
      id: "friend",
      title: "Друг пришёл по вашей ссылке",
      value: `+${friend}`,
      note: "после его первой минуты",
    },
  ];
}

/**
 * Goes from the narrowest case to the widest, each return narrowing what the next lines may
 * assume. `closesAt` is a date text, `now` is in milliseconds.
 */
export function weekTimeLeft(closesAt: string, now: number): string {
  const left = Date.parse(closesAt) - now;
  // Has to come before the next check: NaN is not above 0 either, so an unreadable date would be
  // told as a week that has closed.
  if (Number.isNaN(left)) return "";
  if (!(left > 0)) return "Подводим итоги недели";
  if (left < HOUR_MS) return "Меньше часа до итога";
  const isLastDay = left < DAY_MS;
  // Hours are rounded down, so 5 h 59 min gives 5. The count can't be 0 here, since less than an
  // hour has returned already. From a full day on, days are counted instead.
  const count = isLastDay ? Math.floor(left / HOUR_MS) : daysUntilClose(closesAt, now);
  // Verb and unit must both agree with the same count: one hour takes "Остался 1 час", two take
  // "Осталось 2 часа".
  const verb = pluralRu(count, "Остался", "Осталось", "Осталось");
  const unit = isLastDay ? pluralRu(count, "час", "часа", "часов") : dayWord(count);
  return `${verb} ${count} ${unit}`;
}

/** "·" for a name of which nothing is left to show. */
export const nicknameInitial = (nickname: string) => [...nickname.trim()][0]?.toUpperCase() ?? "·";

/**
 * Gives a path for whatever number comes: 2.4 becomes 2, 0 and NaN fall back to 1, and 7 is held
 * at 5.
 */
export function divisionArt(id: number): string {
  const known = clamp(Math.round(id) || 1, 1, 5);
  return `/league/division-${known}.webp`;
}

/**
 * Null when the key can't be read. Only the quarter picks the picture, so the same quarter of
 * different years shares one.
 */
export function seasonEmblemArt(key: string): string | null {
  const season = readSeasonKey(key);
  return season && `/league/season-q${season.quarter}.webp`;
}
