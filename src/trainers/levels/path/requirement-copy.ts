/*
 * Chooses the label and note shown for a level requirement. requirementCopyFor first answers the
 * plain day counts, which read the same for all trainers, then looks in the trainer's own table,
 * and last falls back to the texts that came with the requirement. Where the older rules and
 * version 3 need different words for the same id, the table holds a pair and the rules3 flag picks
 * one side. The result has both fields as strings, with an empty note where there is nothing to
 * add.
 */
import { TOP_LEVEL } from "../../../api/trainers/level-keys";
import { RETELL_QUICK_READ_SEC, RETELL_SIZES } from "../../../api/trainers/trainer-constants";
import type { TrainerKey } from "../../../core/trainer-key";
import { lookupTable } from "../../../core/util/lookup-table";
import type { LevelRequirement } from "../api";

/** One text for all rules, or one for the older rules and one for version 3. */
type Wording = string | readonly [older: string, rules3: string];

/**
 * Fixes the entry type of lookupTable without calling it, so each table below is checked against
 * the same shape and ReturnType can name the result. An entry must have a label; its note may be
 * left out.
 */
const byId = lookupTable<{ label: Wording; note?: Wording }>;

/**
 * Keys are the requirement ids as they arrive, beginning with the number of the level they lead
 * to, so "3.cards" and "4.cards" are separate entries even when their text is the same. An id must
 * match exactly, or the requirement shows the server's wording. Label and note choose their
 * version separately: "3.good-no-prep" has pairs for both, while "3.spheres" changes only its
 * note, from four spheres to five. In a pair an empty string is a real choice: "5.no-text" of
 * "speech" has a note under the older rules and none under version 3. Retell texts take their
 * numbers from the shared constants.
 */
const REQUIREMENT_COPY: Record<TrainerKey, ReturnType<typeof byId>> = {
  trainer: byId({
    "2.long-answers": { label: "Ответы от 50 секунд", note: "С подготовкой или без — любые" },
    "2.good": { label: "На «Хорошо»", note: "Оценка от 60" },
    "3.no-prep": { label: "Ответы без подготовки", note: "Сразу после барабана" },
    "3.good-no-prep": {
      label: ["На «Хорошо» без подготовки", "На «Хорошо»"],
      note: ["Оценка от 60", "Без подготовки, оценка от 60"],
    },
    "3.spheres": {
      label: "Сферы тем",
      note: ["Темы из четырёх разных сфер", "Темы из пяти разных сфер"],
    },
    "3.all-five-60": {
      label: "Все пять оценок от 60",
      note: "По делу, Ясность, Структура, Примеры, Точные слова — в одном ответе",
    },
    "4.answers": { label: "Ответы" },
    "4.good-no-prep": { label: "От 70", note: "Без подготовки, оценка от 70" },
    "4.few-fillers": {
      label: "Почти без «э-э»",
      note: "Не больше двух «э-э» в минуту, ответы от 30 секунд",
    },
    "4.research-good": { label: "«Изучить тему» от 70" },
    "5.answers": { label: "Ответы" },
    "5.score-80": { label: "От 80", note: "Оценка от 80" },
    "5.score-70": { label: "От 70", note: "Оценка от 70" },
    "5.days-window": { label: "Дни практики", note: "За шесть недель" },
    "5.all-five-75": {
      label: "Все пять оценок от 75",
      note: "По делу, Ясность, Структура, Примеры, Точные слова — в одном ответе",
    },
    "5.all-five-70": {
      label: "Все пять оценок от 70",
      note: "По делу, Ясность, Структура, Примеры, Точные слова — в одном ответе",
    },
    "5.all-spheres": { label: "Все 10 сфер" },
    "6.score-80": { label: "От 80", note: "Оценка от 80" },
    "6.research-spheres": { label: "«Изучить тему» в 5 сферах" },
  }),
  tongue: byId({
    "2.slow-clean-modes": { label: "Режимы на «Медленно»" },
    "2.clean-cards": { label: "Карточки «Чётко»" },
    "3.cards": { label: "Карточки" },
    "3.normal-clean-modes": { label: "Все режимы на «Обычно»" },
    "3.clean-in-a-row": { label: "Три «Чётко» подряд", note: "На «Обычно», в одном режиме" },
    "4.cards": { label: "Карточки" },
    "4.fast-clean": { label: "На «Быстро»" },
    "4.level-3-4-modes": { label: "Сложные в трёх режимах", note: "Карточки уровней 3–4" },
    "5.cards": { label: "Карточки" },
    "5.all-modes-tempos": { label: "Все режимы и темпы" },
    "5.texts-5-fast": { label: "Тексты уровня 5 быстро" },
    "5.days-window": { label: "Дни практики", note: "За пять недель" },
    "6.texts-5-fast": { label: "Тексты уровня 5 быстро" },
  }),
  diagnosis: byId({
    "2.long-stories": { label: "Рассказы от 50 секунд" },
    "2.four-steps": {
      label: "«Структура» от 60",
      note: "Кто я, чем полезен, доказательство, что дальше",
    },
    "3.stories-45s": { label: "Рассказы по 45 секунд" },
    "3.good-45s": {
      label: ["На «Хорошо» за 45 секунд", "На «Хорошо»"],
      note: ["Оценка от 60", "Оценка от 60, до 45 секунд"],
    },
    "3.listeners": { label: "Разные слушатели" },
    "3.proof": { label: "«Примеры» от 60", note: "Цифра или случай из жизни" },
    "4.stories-30s": { label: "Рассказы по 30 секунд" },
    "4.good-30s": {
      label: ["От 70 за 30 секунд", "От 70"],
      note: ["Оценка от 70", "Оценка от 70, до 30 секунд"],
    },
    "4.precise-words": { label: "«Точные слова» от 75" },
    "4.situations": { label: "Разные ситуации" },
    "5.stories": { label: "Рассказы" },
    "5.score-80": { label: "От 80", note: "Оценка от 80" },
    "5.score-70": { label: "От 70", note: "Оценка от 70" },
    "5.situations": { label: ["Разные ситуации", "Все ситуации"] },
    "5.listeners": { label: "Разные слушатели" },
    "6.score-80": { label: "От 80", note: "Оценка от 80" },
  }),
  situation: byId({
    "2.finished": { label: "Разговоры с разбором" },
    "2.situations": { label: "Разные ситуации" },
    "3.talks": { label: "Разговоры" },
    "3.agreed": { label: "Согласия", note: "«По делу» от 60" },
    "3.situations": { label: "Разные ситуации" },
    "4.talks": { label: "Разговоры" },
    "4.doubter-agreed": { label: "Согласия с «Сомневается»", note: "«По делу» от 70" },
    "4.all-situations": { label: "Все ситуации" },
    "4.figure-in-answer": { label: "Ответы с цифрой или сроком" },
    "5.talks": { label: "Разговоры" },
    "5.figure-in-answer": { label: "Ответы с цифрой или сроком" },
    "5.tough-agreed": { label: "Согласия с «Жёстким»", note: "«По делу» от 80" },
    "5.tough-agreed-70": { label: "Согласия с «Жёстким»", note: "«По делу» от 70" },
    "6.tough-agreed-80": { label: "Согласия от 80", note: "С собеседником «Жёсткий»" },
  }),
  speech: byId({
    "2.finished": {
      label: "Выступления до конца",
      note: "Дочитали до конца или читали половину таймера",
    },
    "2.roles": { label: "Разные роли", note: "В режиме «В роли»" },
    "3.roles": { label: "Все пять ролей" },
    "3.finished": { label: "Выступления", note: "Дочитали до конца или читали половину таймера" },
    "3.structure": { label: "Своя речь «По структуре»" },
    "4.finished": { label: "Выступления", note: "Дочитали до конца или читали половину таймера" },
    "4.keywords": { label: "По главным словам" },
    "4.scenes": { label: "Сцены", note: "Из 30 сцен" },
    "5.finished": { label: "Выступления", note: "Дочитали до конца или читали половину таймера" },
    "5.no-text": { label: ["Без текста", "По плану"], note: ["На экране только план", ""] },
    "5.all-roles": { label: "Все 10 ролей" },
    "6.scenes": { label: "Все 30 сцен" },
    "6.no-text": { label: "Без текста" },
  }),
  retell: byId({
    "2.retells": { label: "Пересказы" },
    "2.excellent-1": { label: "«Отлично»", note: `На текстах в ${RETELL_SIZES[1].words} слов` },
    "3.retells": { label: "Пересказы" },
    "3.excellent-2": { label: "«Отлично»", note: `На текстах в ${RETELL_SIZES[2].words} слов` },
    "3.excellent-2-texts": {
      label: "«Отлично»",
      note: `На текстах в ${RETELL_SIZES[2].words} слов, тексты разные`,
    },
    "4.retells": { label: "Пересказы" },
    "4.excellent-3": { label: "«Отлично»", note: `На текстах в ${RETELL_SIZES[3].words} слов` },
    "4.all-facts-in-a-row": { label: "Три подряд без искажений" },
    "5.retells": { label: "Пересказы" },
    "5.excellent-20s": { label: `«Отлично» за ${RETELL_QUICK_READ_SEC} секунд чтения` },
    "5.excellent-3-days": {
      label: "«Отлично» в разные дни",
      note: `На текстах в ${RETELL_SIZES[3].words} слов`,
    },
    "6.listened": { label: "«Отлично» на слух" },
  }),
  voice_warmup: byId({
    "2.full-runs": { label: "Полные разминки", note: "Все три упражнения, по одной в день" },
    "3.warmups": { label: "Разминки" },
    "3.steady-75": { label: "Ровность от 75%", note: ["В трёх разных днях", "В пяти разных днях"] },
    "4.warmups-30d": { label: "Разминки", note: "За 30 дней" },
    "4.warmups": { label: "Разминки" },
    "4.range": { label: "Диапазон +2 полутона", note: "Шире первой разминки" },
    "4.steady-85": {
      label: "Ровность от 85%",
      note: ["В пяти разных днях", "В восьми разных днях"],
    },
    "5.warmups": { label: "Разминки" },
    "5.days-window": { label: "Дни с разминкой", note: "За 45 дней" },
    "5.steady-90": {
      label: "Ровность от 90%",
      note: ["В семи разных днях", "В десяти разных днях"],
    },
    "5.resonance": { label: "Все 10 упражнений" },
    "6.warmups": { label: "Разминки после «Мастера»" },
    "6.range-4": { label: "Диапазон +4 полутона", note: "Шире первой разминки" },
  }),
  erudition: byId({
    "2.minutes": { label: "Минуты синонимов" },
    "2.stories": { label: "Небылицы" },
    "3.half-list": {
      label: "Половина списка",
      note: ["В 10 разных группах", "В 12 разных группах"],
    },
    "3.story-all-eight": { label: "Небылица «Все восемь»" },
    "4.full-list": { label: "Весь список" },
    "4.groups": { label: "Разные группы" },
    "4.story-fast": { label: "Небылица быстрее 6 секунд", note: "В среднем на подсказку" },
    "5.full-lists": { label: "Весь список", note: "В разных группах" },
    "5.story-smooth": { label: "Небылица без заминки" },
    "6.full-lists": { label: "Весь список в новых группах" },
  }),
};

/** In our own words where we have them, else in the server's. */
export function requirementCopyFor(
  trainer: TrainerKey,
  { id, label, note }: Pick<LevelRequirement, "id" | "label" | "note">,
  rules3: boolean,
): { label: string; note: string } {
  // Comes before the table, so it holds for each trainer and would win over an entry with the same
  // id. The top level has its own label because its days are counted from the master level on, not
  // from the start of practice.
  if (id === `${TOP_LEVEL}.days`) return { label: "Дни после «Мастера»", note: "" };
  // The anchors make this match the whole id: "3.days" is caught, while "5.days-window" goes on to
  // the table, where its note names the time span. A day count for a level outside 2 to 5 isn't
  // caught here either.
  if (/^[2-5]\.days$/.test(id)) return { label: "Дни практики", note: "" };

  // May be undefined, for example when the server sends a requirement that the table doesn't know
  // yet. The next line has to handle that before the entry is read.
  const own = REQUIREMENT_COPY[trainer][id];
  // Keeps an unknown requirement readable: its own label goes through unchanged, and a missing
  // note becomes an empty string to match the return type.
  if (!own) return { label, note: note ?? "" };
  // A plain string serves all rules. In a pair, index 0 is the older wording and index 1 that of
  // version 3, so swapping the two in the table would show each group of users the other's text.
  // For "3.steady-75" of "voice_warmup", rules3 gives «В пяти разных днях» and otherwise «В трёх
  // разных днях».
  const word = (wording: Wording) =>
    typeof wording === "string" ? wording : wording[rules3 ? 1 : 0];
  // Once an entry is found, the server's note is no longer used, even if the entry has none.
  // "4.answers" of "trainer" therefore shows an empty note whatever the server sent; to show one,
  // it has to be written in the table.
  return { label: word(own.label), note: word(own.note ?? "") };
}
