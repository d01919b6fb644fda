/*
 * Supplies the Russian wording of duels, together with the functions that pick or format it for a
 * given duel, score or moment. Counts come mostly from the shared schema and league constants and
 * pass through plural helpers, so a changed limit shows in the text. Duels arrive as a full view
 * or as a list row, in either of two protocols, and the functions tell these apart by the fields
 * that are present. No state is kept: what depends on time takes `now` as an argument, with the
 * server's clock as its default.
 */
import {
  type BotLevel,
  DUEL_DEVICE_LINE_SEC,
  DUEL_DEVICE_LINES,
  DUEL_OPEN_HOURS,
  type DuelAttemptScore,
  type DuelGame,
  type DuelRefusal,
  type DuelScoreReason,
  duelDeadlineMs,
} from "../../../api/schemas/duels";
import { LEAGUE_DUELS_PER_DAY } from "../../../api/trainers/league-rules";
import { STORY_TURN_SECONDS, STORY_TURNS } from "../../../api/trainers/trainer-constants";
import { HOUR_MS } from "../../../core/app-day";
import { countLeftRu, countOfRu, countWithPluralRu, pluralRu } from "../../../core/plural-ru";
import { serverNow } from "../../../core/server-time";
import { lookupTable } from "../../../core/util/lookup-table";
import type { AnyDuelRow, AnyDuelView } from "./duel-api";

interface GameRules {
  title: string;
  line: string;
  rules: readonly string[];
}

/**
 * `satisfies` makes the compiler demand an entry for each DuelGame, while readers index the table
 * with a plain string and must expect undefined. The numbers written as words in the rules
 * («Восемь», «Пять») don't follow STORY_TURNS and DUEL_DEVICE_LINES, so a change of those
 * constants has to be carried into the words by hand.
 */
export const DUEL_GAME_RULES = lookupTable<GameRules>({
  synonyms: {
    title: "Синонимы за минуту",
    line: "Минута на синонимы вслух",
    rules: [
      "Одно слово и одна буква — у вас и у друга одинаковые.",
      "За минуту назовите вслух как можно больше синонимов на эту букву.",
      "Засчитываем слова из нашего списка.",
    ],
  },
  story: {
    title: "Небылица",
    line: `${STORY_TURNS} фраз по ${STORY_TURN_SECONDS} секунд`,
    rules: [
      "Восемь подсказок: буква и обрывок фразы. У друга — те же.",
      "На каждую — одна фраза вслух: с этой буквы и с этим обрывком.",
      "Смысл не проверяем. Засчитываем фразы, сказанные вовремя.",
    ],
  },
  device: {
    title: "Распознай приём",
    line: `${DUEL_DEVICE_LINES} реплик по ${DUEL_DEVICE_LINE_SEC} секунд`,
    rules: [
      "Пять реплик с давлением — у вас и у друга одинаковые.",
      `К каждой выберите приём из четырёх. На ответ — ${DUEL_DEVICE_LINE_SEC} секунд.`,
      "Засчитываем верные ответы. При равенстве выигрывает тот, кто ответил быстрее.",
    ],
  },
  tongue: {
    title: "Темп скороговорки",
    line: "Три раза подряд, на скорость",
    rules: [
      "Одна скороговорка — у вас и у друга одинаковая.",
      "Скажите её три раза подряд: быстро, но так, чтобы слова было слышно.",
      "Считаем слова в секунду по записи. Если слов разобрали меньше 80 %, попытка не засчитывается.",
    ],
  },
} satisfies Record<DuelGame, GameRules>);

/**
 * `game` is a plain string, so it may be one this table doesn't know. The title that came with it
 * is then shown as it is.
 */
export const duelGameTitle = (game: string, sent: string) => DUEL_GAME_RULES[game]?.title ?? sent;

/**
 * botStepsInLine cuts the literal "Бот · " off these labels to get the adjective: "Бот · лёгкий"
 * becomes "лёгкий бот". A label with another prefix would go into that sentence whole.
 */
export const BOT_LABELS: Record<BotLevel, string> = {
  easy: "Бот · лёгкий",
  medium: "Бот · средний",
  hard: "Бот · сложный",
  extreme: "Бот · экстремальный",
};

/** Said while somebody is looked for. */
export const botStepsInLine = (level: BotLevel) =>
  `Если участник не найдётся, соперником станет ${BOT_LABELS[level].replace("Бот · ", "")} бот.`;

export const DEVICE_COPY = {
  question: "Какой это приём?",
  right: "верно",
  wrong: "неверно",
  answer: (title: string) => `Приём: ${title}`,
  seconds: "секунд",
  left: "Осталось секунд на ответ",
} as const;

export const TONGUE_COPY = {
  // Three is spelled out and other numbers stay digits. The form «раза» is fixed and fits 2, 3 and
  // 4.
  task: (times: number) => `Скажите ${times === 3 ? "три" : times} раза подряд и нажмите «Готово».`,
  done: "Готово",
  back: "Назад",
  noMic: "Здесь нельзя записать голос. Откройте Sanvel в Telegram на телефоне.",
  empty: "Запись не получилась. Раунд не засчитан.",
  left: "Осталось секунд записи",
  // After «из» the noun stands in the genitive, so the forms differ from the usual ones: 17 of 21
  // gives "Разобрали 17 из 21 слова", and 17 of 24 gives "из 24 слов".
  matched: (heard: number, expected: number) =>
    `Разобрали ${heard} из ${countWithPluralRu(expected, "слова", "слов", "слов")}`,
} as const;

/**
 * The same number is needed in two cases. This form follows «за» and «прошло», the next one is the
 * genitive after «в течение»: 24 would read "24 часа" here and "24 часов" there.
 */
const OPEN_HOURS = countWithPluralRu(DUEL_OPEN_HOURS, "час", "часа", "часов");
const WITHIN_OPEN_HOURS = `в течение ${countOfRu(DUEL_OPEN_HOURS, "часа", "часов")}`;
const DAY_IS_OVER = "На сегодня всё. Новые дуэли — завтра.";

export const DUEL_COPY = {
  sectionTitle: "Дуэли с друзьями",
  sectionLead: `Сыграйте раунд и отправьте другу ссылку. Ответить можно ${WITHIN_OPEN_HOURS}.`,
  historyTitle: "История дуэлей",
  // An empty string means that there is nothing to say. The sentence appears as soon as the last
  // duel is used: with 3 a day, at 3 and above.
  todayUsed: (used: number, perDay: number) => (used >= perDay ? DAY_IS_OVER : ""),
  limitReached: DAY_IS_OVER,
  recentTitle: "Последние дуэли",
  startLead: "Таймер пойдёт сразу. Если закрыть раунд, он не засчитается.",
  start: "Начать",
  micNeeded: "Нужен микрофон. Разрешите доступ и нажмите «Начать» ещё раз.",
  micUnsupported: TONGUE_COPY.noMic,
  invitedBy: (name: string) => `${name} вызывает вас`,
  accept: "Принять вызов",
  resume: "Продолжить раунд",
  // The accusative after «ещё» needs its own forms: "1 секунду", "3 секунды", "5 секунд".
  resumeNote: (seconds: number) =>
    `Раунд начнётся заново. Начать можно ещё ${countWithPluralRu(seconds, "секунду", "секунды", "секунд")}.`,
  leaveTitle: "Выйти? Раунд не засчитается.",
  leave: "Выйти",
  stay: "Остаться",
  counting: "Считаем результат…",
  sendFailed: "Не получилось отправить запись.",
  sendFailedAnswers: "Не получилось отправить ответы.",
  sendAgain: "Отправить ещё раз",
  unhide: "Вернуть",
  unhidden: "Вернули: снова видно в лиге и в дуэлях.",
  yourScore: "Ваш результат",
  // The name comes after a colon because it can't be declined here. Every sentence with a name
  // keeps it in the nominative for that reason.
  waitingFor: (name: string) => `Ждём ответа: ${name}`,
  friendPlaying: (name: string) => `${name} уже играет`,
  botCounting: "Результат обрабатывается",
  shareTitle: "Отправьте ссылку другу",
  share: "Отправить другу",
  shared: "Ссылка скопирована.",
  shareText: (title: string) => `Вызываю вас на дуэль в Sanvel: «${title}». Сыграете?`,
  won: "Вы выиграли",
  tie: "Ничья",
  lost: (name: string) => `Победитель — ${name}`,
  lostToBot: "Победа бота",
  you: "Вы",
  rematch: "Реванш",
  openRematch: "Открыть реванш",
  findOpponent: "Найти соперника",
  done: "Готово",
  synonymsRound: (word: string, letter: string) => `Слово «${word}», буква «${letter}»`,
  listTitle: "Весь список",
  opponentReady: "Соперник готов",
  notStarted: "Раунд ещё не начат.",
  expiredChallenger: `Время вышло: друг не ответил за ${OPEN_HOURS}.`,
  expiredOpponent: "Вызов истёк.",
  expiredMissed: "Время вышло: раунд не засчитан.",
  endedWithoutResult: "Дуэль завершена без результата.",
  cancelled: "Дуэль отменена.",
  timeOver: "Раунд не засчитан: время вышло. Друг ещё может сыграть — итог появится после него.",
  hide: "Скрыть",
  report: "Пожаловаться",
  back: "Назад",
  loading: "Загружаем дуэль",
  loadFailed: "Не получилось открыть дуэль.",
  retry: "Повторить",
  unavailable: "Дуэль недоступна",
  counted: "засчитано",
  notCounted: "не засчитано",
} as const;

/**
 * Typed as a full Record, so a refusal added to the schema doesn't compile until it has a
 * sentence.
 */
const REFUSALS: Record<DuelRefusal, string> = {
  daily_limit: `Сегодня уже ${countWithPluralRu(LEAGUE_DUELS_PER_DAY, "дуэль", "дуэли", "дуэлей")}. Новые — завтра.`,
  expired: `Вызов истёк: прошло ${OPEN_HOURS}.`,
  closed: "Дуэль уже закрыта.",
  own_duel: "Это ваш вызов — отправьте ссылку другу.",
  taken: "На этот вызов уже ответили.",
  blocked: "Дуэль недоступна.",
  already_played: "Вы уже сыграли этот раунд.",
  not_participant: "Эта дуэль — для других участников.",
  rematch_exists: "Реванш уже начат.",
  rematch_window: `Реванш можно предложить ${WITHIN_OPEN_HOURS} после результата.`,
};
/**
 * Takes any string, since a server may send a code that isn't in the table. Such a code reads as a
 * closed duel.
 */
export const duelRefusalText = (refusal: string): string =>
  lookupTable(REFUSALS)[refusal] ?? REFUSALS.closed;

/**
 * The keys are checked against DuelScoreReason, but the table is read with a plain string in
 * formatDuelScore, where the reason may be absent.
 */
const SCORE_REASONS = lookupTable<string>({
  late: "Ответ пришёл после конца раунда.",
  not_finished: "Раунд не закончен.",
  failed: "Не получилось распознать запись.",
  length: "Запись слишком короткая или длинная.",
  unmeasured: "Длину записи не удалось измерить.",
  inaccurate: "Слова не распознались.",
  implausible: "Результат не похож на настоящий.",
} satisfies Record<DuelScoreReason, string>);

/** A score in two parts, for large and for small type: "4" and "из 5 приёмов". */
export function duelScoreParts(game: string, score: number, total?: number): [string, string] {
  switch (game) {
    case "story":
      // `||` and not `??`: a total of 0 falls back to the usual number of turns as a missing one
      // does, so "из 0 фраз" can't appear. The next case does the same with its lines.
      return [`${score}`, `из ${total || STORY_TURNS} фраз`];
    case "device":
      return [`${score}`, `из ${total || DUEL_DEVICE_LINES} приёмов`];
    case "tongue":
      // The score of this game is in hundredths of a word per second, which keeps it whole: 345
      // becomes 3.45 and is shown as "3,45".
      return [(score / 100).toFixed(2).replace(".", ","), "слова в секунду"];
    default:
      // Synonyms end up here, and so does a game that isn't known: 3 gives "3" and "слова", 11
      // gives "11" and "слов".
      return [`${score}`, pluralRu(score, "слово", "слова", "слов")];
  }
}

export function formatDuelScore(
  game: string,
  score: DuelAttemptScore | null | undefined,
  total?: number,
): string {
  // No score yet means that it is still being worked out, which differs from a score that doesn't
  // count.
  if (!score) return DUEL_COPY.counting;
  if (score.counted) return duelScoreParts(game, score.score, total).join(" ");
  // An attempt that doesn't count shows 0 whatever its score field holds, with the reason behind
  // it: "late" gives "0 · Ответ пришёл после конца раунда."
  return `0 · ${SCORE_REASONS[score.reason ?? ""] ?? ""}`.trim();
}

const MINUTE_MS = 60_000;

/** Until a moment. */
export function formatTimeLeft(moment: string, now = serverNow()): string {
  const left = Date.parse(moment) - now;
  // Written as a negation so that NaN, which Date.parse gives for an unreadable moment, also ends
  // here and not in the arithmetic below.
  if (!(left > 0)) return "время вышло";
  const hours = Math.floor(left / HOUR_MS);
  // Whole hours are rounded down: with 1 h 59 min left it says one hour, so nobody is promised
  // more than there is.
  if (hours >= 1) return countLeftRu(hours, "остался", "час", "часа", "часов");
  // Below an hour, minutes are rounded up: 90 seconds read as 2 minutes and the last second as 1,
  // so a running duel doesn't show 0.
  const minutes = Math.max(1, Math.ceil(left / MINUTE_MS));
  return countLeftRu(minutes, "осталась", "минута", "минуты", "минут");
}

type AnyDuel = AnyDuelView | AnyDuelRow;

/**
 * Where opponentKind is missing, as in the first protocol, the answer is false.
 */
export const isBotDuel = (duel: AnyDuel) => duel.opponentKind === "bot";

/** The first protocol knows no others, and doesn't say so. */
export const isFriendDuel = ({ source, opponentKind }: AnyDuel) =>
  source === undefined || (source === "friend" && opponentKind === "human");

export function duelOpponentName(duel: AnyDuel): string | null {
  const { opponent } = duel;
  // A bot is named by its level from our own labels. This comes first because a bot has no
  // nickname to fall back on here.
  if (opponent?.kind === "bot") return BOT_LABELS[opponent.level];
  // A duel without opponentKind carries the nickname as a field of its own; the others keep it
  // inside `opponent`. Null means that nobody has joined yet or that no name was sent.
  if (duel.opponentKind === undefined && "opponentNickname" in duel) return duel.opponentNickname;
  return opponent?.nickname ?? null;
}

export function duelOpponentLine(duel: AnyDuel): string {
  const name = duelOpponentName(duel);
  // Bots leave first, so their label gets no "Соперник:" in front: "Бот · средний", but "Соперник:
  // Анна". The bare "Бот" covers a duel marked as a bot's whose opponent is absent.
  if (isBotDuel(duel)) return name ?? "Бот";
  if (name) return `Соперник: ${name}`;
  return isFriendDuel(duel) ? "Ждём друга" : "Соперник";
}

/** What stands at the end of a row. */
export function duelStatus(row: AnyDuelRow, now = serverNow()): string {
  // The order matters: the states that end a duel are settled first, and what follows may assume
  // that it still runs.
  if (row.status === "finished") {
    if (row.outcome === "tie") return DUEL_COPY.tie;
    if (row.youWon) return DUEL_COPY.won;
    // youWon is false here and a tie is out, so this person has lost. The wording depends on who
    // the opponent was.
    return isFriendDuel(row) ? "Победа друга" : "Поражение";
  }
  if (row.status === "expired") return "Время вышло";
  if (row.status === "cancelled") return "Отменена";
  const deadline = ownDeadline(row);
  // The duel is still open for the other side, but this person's own round has run out. At the
  // very deadline it isn't over yet, and an unknown deadline doesn't count as missed.
  if (!row.submitted && deadline !== null && now > deadline) return "Раунд не засчитан";
  // Rows without issuedAt skip this line and say "Ваш ход" while nothing has been submitted.
  if ("issuedAt" in row && row.issuedAt === null) return "Готов к старту";
  return row.submitted ? formatTimeLeft(row.expiresAt, now) : "Ваш ход";
}

/** The first protocol doesn't tell; a challenger begins with the duel itself. */
function ownDeadline(row: AnyDuelRow): number | null {
  // A row with the field is believed, null included: no round has been issued. Without it, a
  // challenger's duel created at 12:00 ends at 12:00 plus duelDeadlineMs. For the opponent the
  // start is unknown, so the result is null and duelStatus doesn't call their round missed.
  if ("deadline" in row) return row.deadline === null ? null : Date.parse(row.deadline);
  return row.side === "challenger" ? Date.parse(row.createdAt) + duelDeadlineMs(row.game) : null;
}
