/*
 * Holds the league's Russian texts and the few rules for building them. Numbers in the rules come
 * from the shared constants, so a change of points or group size reaches the text by itself. The
 * rules exist in two lists: the second is made from the first by swapping whole lines, not written
 * separately. At the end, nickname checks are turned from reason codes into words for the field.
 */
import { NICKNAME_MAX_LENGTH, NICKNAME_MIN_LENGTH } from "../../../api/text-limits";
import { type NicknameRejection, validateNickname } from "../../../api/trainers/league-nickname";
import {
  LEAGUE_ATTEMPT_MIN_SECONDS,
  LEAGUE_GROUP_SIZE,
  LEAGUE_POINTS,
  LEAGUE_REPEATABLE_CAP,
  LEAGUE_SMALLEST_GROUP,
} from "../../../api/trainers/league-rules";
import { countOfRu, countWithPluralRu } from "../../../core/plural-ru";
import { formatPoints, formatSeasonKey, pointsCountText, waitingMoreText } from "../league-copy";

/**
 * Russian needs three forms: 1 человек, 2 человека, 5 человек. The first and the last look alike
 * here but are still separate arguments.
 */
const formatPeople = (count: number) => countWithPluralRu(count, "человек", "человека", "человек");

/**
 * An empty text stays empty instead of becoming a lone full stop.
 */
const withStop = (text: string) => text && `${text}.`;

export const LEAGUE_COPY = {
  sheetTitle: "Лига и дуэли",
  leagueTitle: "Лига недели",
  intro: "Баллы дают за занятия: кто занимается чаще, тот выше.",
  // After "после" the genitive is needed, so two forms are enough: 1 дня, 5 дней. With days 2 and
  // required 5 the text asks for 5 дней and says "У вас 2 из 5".
  locked: (days: number, required: number) =>
    `Откроется после ${countOfRu(required, "дня", "дней")} практики. У вас ${days} из ${required}.`,
  join: "Участвовать",
  excluded: "Вы исключены из лиги по правилам. Уровни и серия остались с вами.",
  startsNextWeek: (from: string) => `Вы в лиге. ${pointsCountText(from)}.`,
  waitingMore: (needed: number) => withStop(waitingMoreText(needed)),
  place: (rank: number) => `${rank} место`,
  today: (points: number, cap: number) => `Сегодня +${points} из ${cap}`,
  groupLine: (size: number) => `В группе ${formatPeople(size)}.`,
  promotes(count: number, division: string) {
    // Nobody moves up, so there is no sentence; callers get an empty string rather than "Первые
    // 0".
    if (count <= 0) return "";
    // One person needs the singular verb as well as another pronoun. A count of 3 gives "Первые 3
    // перейдут", a count of 1 "Первый перейдёт".
    const who = count === 1 ? "Первый перейдёт" : `Первые ${count} перейдут`;
    return `${who} в дивизион «${division}».`;
  },
  topDivision: "Это высший дивизион.",
  breakdownEmpty: `Позанимайтесь сегодня — день практики даёт ${formatPoints(LEAGUE_POINTS.day)}.`,
  breakdown: {
    day: "Дни",
    attempt: "Попытки",
    duel: "Дуэли",
    level: "Уровни",
    friend: "Друзья",
  },
  breakdownLabel: "Из чего баллы",
  you: "Вы",
  rowActions: (nickname: string) => `Действия: ${nickname}`,
  groupTitle: "Ваша группа",
  hiddenNote: "Скрытых участников здесь нет, но места посчитаны вместе с ними.",
  lastWeekTitle: "Итог прошлой недели",
  lastWeekLine: (rank: number, size: number, points: number) =>
    `${rank} место из ${size} · ${formatPoints(points)}`,
  promoted: (division: string) => `Новый дивизион — «${division}».`,
  stayed: (division: string) => `Дивизион «${division}» остаётся за вами.`,
  emblemsTitle: "Эмблемы сезона",
  emblem: (seasonKey: string) => `Сезон ${formatSeasonKey(seasonKey)}`,
  nicknameRow: "Имя в лиге",
  change: "Изменить",
  leave: "Выйти из лиги",
  leaveTitle: "Выйти из лиги?",
  leaveText: "Уровни и серия останутся. Вернуться можно в любой момент.",
  leaveConfirm: "Выйти",
  stay: "Остаться",
  rulesRow: "Как считаются баллы",
  retry: "Повторить",
  loadFailed: "Не получилось загрузить лигу.",
  unavailable: "Лига сейчас недоступна.",
  saveFailed: "Не получилось сохранить. Попробуйте ещё раз.",
} as const;

const POINTS = LEAGUE_POINTS;
/**
 * Both lists of rules share this sentence and differ only in what counts towards the daily limit,
 * so the limit itself can't differ between them.
 */
const capLine = (what: string) =>
  `За ${what} — не больше ${LEAGUE_REPEATABLE_CAP} баллов в день. Качество голоса и оценки разборов на баллы не влияют.`;

/**
 * This line and the next have names because WITHOUT_DUELS looks them up by their full text.
 * Writing either straight into LEAGUE_RULES, with the smallest difference, would leave the duel
 * wording in the list without duels.
 */
const DUELS_LINE = `Дуэль +${POINTS.duel}, победа ещё +${POINTS.duelWin}, друг пришёл и сделал первую минуту +${POINTS.friend}.`;
const CAP_LINE = capLine("день, попытки и дуэли");

/**
 * The order here is the order of reading, and the list without duels keeps it too.
 */
export const LEAGUE_RULES: readonly string[] = [
  `Баллы за практику: день +${POINTS.day}, попытка от ${LEAGUE_ATTEMPT_MIN_SECONDS} секунд +${POINTS.attempt}, новый уровень +${POINTS.level}.`,
  DUELS_LINE,
  CAP_LINE,
  `Группа — до ${LEAGUE_GROUP_SIZE} человек. Первая четверть переходит в дивизион выше, вниз не опускают. Сезон — 3 месяца.`,
  `Неделя начинается в понедельник в 05:00 по Москве. Лига начинается, когда соберётся ${countWithPluralRu(LEAGUE_SMALLEST_GROUP, "участник", "участника", "участников")}.`,
  "Другие видят только имя в лиге, дивизион и баллы. Выйти можно в один тап.",
];

/** Where the store's version has no duels. */
const WITHOUT_DUELS = new Map([
  [DUELS_LINE, `Друг пришёл по вашей ссылке и сделал первую минуту +${POINTS.friend}.`],
  [CAP_LINE, capLine("день и попытки")],
]);
/**
 * Lines with no replacement pass through unchanged, so both lists have the same length. A new rule
 * that mentions duels needs its own entry in the map, or it will appear here as it is.
 */
export const LEAGUE_RULES_NO_DUELS = LEAGUE_RULES.map((line) => WITHOUT_DUELS.get(line) ?? line);

export const LEAGUE_JOIN_COPY = {
  title: "Участие в лиге",
  nicknameLabel: "Имя в лиге",
  nicknamePlaceholder: "Участник",
  nicknameHint: `От ${NICKNAME_MIN_LENGTH} до ${NICKNAME_MAX_LENGTH} знаков. Настоящее имя не нужно — можно оставить «Участник».`,
  rules: "Участвовать — правила принимаю",
  adult: "Мне есть 18 лет",
  apple: "Apple не спонсор лиги и не участвует в её проведении.",
  submit: "Участвовать",
} as const;

export const LEAGUE_NICKNAME_COPY = {
  title: "Имя в лиге",
  save: "Сохранить",
  reset: "Вернуть «Участник»",
  hint: `От ${NICKNAME_MIN_LENGTH} до ${NICKNAME_MAX_LENGTH} знаков. Без ссылок, @ и номеров.`,
} as const;

/**
 * The Record type asks for a text for every known reason: adding one to NicknameRejection won't
 * compile until it has words here.
 */
const NICKNAME_REJECTION_COPY: Record<NicknameRejection, string> = {
  length: `Нужно от ${NICKNAME_MIN_LENGTH} до ${NICKNAME_MAX_LENGTH} знаков.`,
  at: "Уберите @ — здесь нужно имя.",
  link: "Уберите ссылку.",
  contact: "Уберите номер: в имени не больше 5 цифр.",
  characters: "Только буквы, цифры, пробел и знаки . _ ' -",
  reserved: "Такое имя похоже на имя команды Sanvel. Выберите другое.",
  profanity: "Это имя не подойдёт. Выберите другое.",
};

/** A later server may refuse for a reason that this version can't name. */
export const nicknameRejectionText = (reason: string): string =>
  Object.hasOwn(NICKNAME_REJECTION_COPY, reason)
    ? NICKNAME_REJECTION_COPY[reason as NicknameRejection]
    : NICKNAME_REJECTION_COPY.profanity;

/** What stands under the field. Blank is fine: then the server gives a name. */
export function nicknameFieldError(text: string): string | null {
  // Checked before validateNickname, so an untouched field shows no error.
  if (text.trim() === "") return null;
  // The text goes in as typed, with its outer spaces; trimming above serves only to find a blank
  // field.
  const { rejection } = validateNickname(text);
  return rejection ? nicknameRejectionText(rejection) : null;
}
