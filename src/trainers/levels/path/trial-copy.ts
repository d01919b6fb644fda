/*
 * Chooses the name and description of a trial by trainer and trial id. Trials without an entry
 * keep the server's note, and their label is cut by trialCopyFor: «Испытание мастера: лифт» loses
 * everything up to the colon and the spaces after it, then goes through upperFirst. A label
 * without that colon is not cut. The path model puts the label in quotes after its own
 * «Испытание», so labels here must not begin with that word.
 */
import { RETELL_QUICK_READ_SEC } from "../../../api/trainers/trainer-constants";
import { upperFirst } from "../../../core/first-letter";
import type { TrainerKey } from "../../../core/trainer-key";
import { lookupTable } from "../../../core/util/lookup-table";
import type { LevelTrial } from "../api";

/**
 * Unlike requirements, trials have one wording for all rule versions, so label and note are used
 * as they stand.
 */
type TrialCopy = Pick<LevelTrial, "label" | "note">;

const byId = lookupTable<TrialCopy>;

/**
 * Ids begin with a level number, and not each level has an entry: "tongue" has them for 4 and 5,
 * "voice_warmup" only for 5. Notes are full sentences ending in a full stop, because the path
 * model may add more sentences after them.
 */
const TRIAL_COPY: Record<TrainerKey, ReturnType<typeof byId>> = {
  trainer: byId({
    "3.trial": {
      label: "Вопрос с подвохом",
      note: "Минута без подготовки, потом вопрос по вашим словам — 30 секунд на ответ.",
    },
    "4.trial": { label: "Две минуты", note: "Две минуты на случайную тему без подготовки." },
    "5.trial": {
      label: "Три темы подряд",
      note: "Три дня — три темы из разных сфер. Каждая от 75.",
    },
  }),
  tongue: byId({
    "4.trial": {
      label: "Три сложные подряд",
      note: "Три сложные карточки подряд в быстром темпе. Слушает распознавание.",
    },
    "5.trial": {
      label: "Пять без ошибки",
      note: "Пять сложных текстов подряд, быстро, одной записью.",
    },
  }),
  diagnosis: byId({
    "4.trial": {
      label: "Лифт с инвестором",
      note: "30 секунд для инвестора и хотя бы одна цифра.",
    },
    "5.trial": {
      label: "Три слушателя подряд",
      note: "Три дня — три разных слушателя. Каждый рассказ от 75.",
    },
  }),
  situation: byId({
    "3.trial": {
      label: "Собеседник спешит",
      note: "У собеседника минута. Убедите его и ответьте на вопрос.",
    },
    "5.trial": {
      label: "Три раунда",
      note: "Три дня — три переговора. Собеседник возражает три раза.",
    },
  }),
  speech: byId({
    "4.trial": {
      label: "Своя речь по плану",
      note: "Напишите речь и произнесите её, глядя только на план.",
    },
    "5.trial": {
      label: "Прямой эфир",
      note: "Три дня — три минуты своей речи без текста и без остановок.",
    },
  }),
  retell: byId({
    "4.trial": {
      label: `${RETELL_QUICK_READ_SEC} секунд на чтение`,
      note: `Тот же длинный текст, но на чтение только ${RETELL_QUICK_READ_SEC} секунд.`,
    },
    "5.trial": {
      label: "На слух",
      note: "Текст прозвучит один раз, читать нельзя. Перескажите главное.",
    },
  }),
  voice_warmup: byId({
    "5.trial": { label: "Неделя без пропуска", note: "Делайте разминку семь дней подряд." },
  }),
  erudition: byId({
    "5.trial": {
      label: "Три слова подряд",
      note: "Три новых слова подряд. К каждому — все синонимы.",
    },
  }),
};

/** The sheet says "Испытание" itself, so the server's label loses that word. */
export const trialCopyFor = (
  trainer: TrainerKey,
  { id, label, note }: Pick<LevelTrial, "id" | "label" | "note">,
): TrialCopy =>
  TRIAL_COPY[trainer][id] ?? {
    label: upperFirst(label.replace(/^Испытание( мастера)?: */, "")),
    note,
  };
