/*
 * Keeps the wording of the trainers' entry screens and the small functions that fit it to the case
 * at hand. Each trainer has a promise and a list of help lines; some add replacements for entries
 * with a lever, which are merged over the start of the list when asked for. Counts and durations
 * get their Russian endings from shared plural helpers.
 */
import { DICTION_ROUND_TEXT } from "../../api/schemas/diction";
import { BREATH_RHYTHM } from "../../api/schemas/voice-warmup";
import { countWithPluralRu, pluralRu } from "../../core/plural-ru";
import type { TrainerKey } from "../../core/trainer-key";

/**
 * Shared by the classic diction help and the newer cards, so both name the same draw.
 */
const DICTION_DRAW = `Потяните рычаг — выпадут ${DICTION_ROUND_TEXT}.`;

interface EntryCopy {
  promise: string;
  /**
   * The order matters: with a lever the first lines are replaced by position, and for "tongue" the
   * last one is cut off. A line added at either end changes what those entries show.
   */
  how: readonly string[];
  /** Where a touch spins a column, and the modes lie elsewhere: takes the place of the first lines. */
  leverHow?: readonly string[];
}

/** What a trainer promises, and how it goes. */
export const TRAINER_ENTRY_COPY: Readonly<Record<TrainerKey, EntryCopy>> = {
  trainer: {
    promise: "Говорить без подготовки и не теряться",
    how: [
      "Барабан выбирает тему. Сферу можно выбрать самому — коснитесь колонки «О чём».",
      "Режим сверху: без подготовки, с подготовкой или «Изучить тему».",
      "Дальше речь по таймеру. С разбором AI — балл, главный совет и вторая запись бесплатно.",
    ],
    leverHow: [
      "Барабан выбирает тему. Сферу можно выбрать самому — нажмите «Выбрать…».",
      "Режим — в «Ещё…»: без подготовки, с подготовкой или «Изучить тему».",
    ],
  },
  tongue: {
    promise: "Чёткие звуки за три минуты в день",
    how: [
      DICTION_DRAW,
      "Запишите, послушайте себя и оцените.",
      "Сегодняшние карточки можно повторять сколько угодно.",
    ],
  },
  diagnosis: {
    promise: "Коротко о себе — по делу",
    how: [
      "Минута о себе: чем занимаетесь, кому и чем полезны, один пример и что предлагаете.",
      "Запишите ответ. Разбор покажет, что уже звучит и что поправить.",
      "Потом вторая запись — и видно, что изменилось.",
    ],
  },
  situation: {
    promise: "Позиция, довод и следующий шаг",
    how: [
      "Барабан выбирает рабочую ситуацию. Коснитесь колонки, чтобы выбрать самому.",
      "Скажите, чего хотите добиться: позиция, довод, следующий шаг. До трёх минут.",
      "Разбор покажет главное, что изменить, а вторая запись — стало ли убедительнее.",
    ],
    leverHow: ["Барабан выбирает рабочую ситуацию. Чтобы выбрать самому, нажмите «Выбрать…»."],
  },
  speech: {
    promise: "Звучать уверенно в любой роли — текст уже готов",
    how: [
      "Режим сверху: роль с готовым текстом, своя речь по структуре или свой текст.",
      "В роли барабан выбирает роль и сцену. Коснитесь колонки, чтобы выбрать самому.",
      "Суфлёр показывает текст, вы читаете вслух: темп, паузы, ударения.",
    ],
    leverHow: [
      "Барабан выбирает роль и сцену. Чтобы выбрать самому, нажмите «Выбрать…».",
      "Своя речь по структуре и свой текст — в «Практике».",
    ],
  },
  retell: {
    promise: "Схватить суть и пересказать её своими словами",
    how: [
      "Уровень — длина текста. Следующий открывается после трёх «отлично».",
      "Текст виден несколько секунд, потом скрывается — перескажите главное своими словами.",
      "Проверим три главные мысли и лишние слова. Аудио не сохраняется.",
    ],
  },
  voice_warmup: {
    promise: "Голос, который слышно без напряжения",
    how: [
      `Три шага по минуте: дыхание ${BREATH_RHYTHM}, резонанс «м-м-м» и диапазон.`,
      "Микрофон нужен на втором и третьем шаге: меряем ровность и высоту голоса. Запись не ведётся.",
      "Если станет неприятно — остановитесь.",
    ],
  },
  erudition: {
    promise: "Точное слово находится само",
    how: [
      "«Синонимы»: буква и слово. За минуту назовите синонимы этого слова — все на выпавшую букву.",
      "«Небылица»: подсказки по очереди — буква и обрывок фразы. Говорите первое, что пришло.",
      "Синонимы считаем по нашему списку и показываем, что вы пропустили.",
    ],
  },
};

/** With a lever. Diction's last line is about repeating, which only its classic entry offers. */
export const trainerHowLines = (trainer: TrainerKey): readonly string[] => {
  // Most trainers have no leverHow; the empty default makes the merge below return their lines
  // unchanged.
  const { how, leverHow = [] } = TRAINER_ENTRY_COPY[trainer];
  // Leaves two of the three lines. It depends on the line about repeating being the last.
  if (trainer === "tongue") return how.slice(0, -1);
  // As many lines are skipped as are put in, so the total stays the same. "trainer" takes two new
  // lines and keeps its third; "situation" takes one and keeps two. The result is a new array, and
  // the table itself is not touched.
  return [...leverHow, ...how.slice(leverHow.length)];
};

/** For the newer diction cards. */
export const tongueHowLines = (): readonly string[] => [
  DICTION_DRAW,
  "Прочитайте вслух или запишите и оцените.",
];

/** How a round with the newer diction cards goes. */
export const DICTION_PRACTICE_HOW: readonly string[] = [
  "Прочитайте карточку вслух. Можно записать и послушать себя.",
  "Оцените, как прозвучало, — или идите дальше.",
  "Три карточки — разминка готова.",
];

export const ANSWER_MODE_COPY = {
  answerWith: "Как отвечать",
  voice: "Голосом",
  text: "Текстом",
  situation: "Ситуация",
} as const;

/** Under a library's list, of what a higher level brings. */
export const opensLaterLine = (count: number) =>
  `Ещё ${count} ${pluralRu(count, "откроется", "откроются", "откроются")} позже`;

/** "45 секунд", "1,5 минуты", and from there on to the nearest minute. */
export function formatDurationRu(seconds: number): string {
  // Rounding comes before the choice of unit, so 59.6 becomes 60 and reads "1 минута", never "60
  // секунд". Negative input counts as zero.
  const whole = Math.max(0, Math.round(seconds));
  if (whole < 60) return countWithPluralRu(whole, "секунда", "секунды", "секунд");
  const minutes = whole / 60;
  // Only an exact half minute gets a fraction: 90 / 60 is 1.5 and gives "1,5 минуты", but 91
  // seconds give "2 минуты". Comparing with 0.5 is reliable here, since halves have an exact
  // binary form. After a fraction the noun is always "минуты", so no plural helper is needed.
  if (minutes % 1 === 0.5) return `${Math.floor(minutes)},5 минуты`;
  // Halves have already returned, so rounding never meets a tie: 70 seconds are 1.17 and give 1,
  // 100 are 1.67 and give 2.
  return countWithPluralRu(Math.round(minutes), "минута", "минуты", "минут");
}
