/**
 * Holds the fixed outlines for speeches and finds them by title. The title is both what is shown
 * and the key, and a title that isn't found leads to the first outline. The blocks and the empty
 * record go through the same lookup, so their ids agree even then.
 */
interface SpeechBlock {
  id: string;
  label: string;
  placeholder: string;
}

interface SpeechStructure {
  title: string;
  art: string;
  /**
   * The tuple type demands at least one block.
   */
  blocks: readonly [SpeechBlock, ...SpeechBlock[]];
}

/**
 * Renaming a title sends a source that still holds the old one to the first outline. Block ids are
 * unique only within an outline: "ask" stands in three of them. Labels within an outline must
 * differ too, because `composeSpeechText` writes them before the blocks, as in "Вчера. ", and
 * `splitBlocks` finds the blocks again by them.
 */
const SPEECH_STRUCTURES: readonly [SpeechStructure, ...SpeechStructure[]] = [
  {
    title: "Стендап / статус",
    art: "standup",
    blocks: [
      { id: "yesterday", label: "Вчера", placeholder: "Что успели и чем закрыли" },
      { id: "today", label: "Сегодня", placeholder: "На чём фокус сейчас" },
      { id: "blocker", label: "Блокер", placeholder: "Что мешает, если есть" },
      { id: "ask", label: "Прошу", placeholder: "Какая помощь или решение нужны" },
    ],
  },
  {
    title: "Питч идеи",
    art: "pitch",
    blocks: [
      { id: "problem", label: "Проблема", placeholder: "Какую боль закрываем" },
      { id: "idea", label: "Идея", placeholder: "Суть предложения в одном абзаце" },
      { id: "effect", label: "Эффект", placeholder: "Что изменится, если согласимся" },
      { id: "next", label: "Следующий шаг", placeholder: "Конкретная просьба к залу" },
    ],
  },
  {
    title: "Отчёт руководителю",
    art: "report",
    blocks: [
      { id: "fact", label: "Факт", placeholder: "Что произошло, без оценки" },
      { id: "why", label: "Причина", placeholder: "Почему так вышло" },
      { id: "risk", label: "Риск", placeholder: "Что будет, если не трогать" },
      { id: "ask", label: "Просьба", placeholder: "Какое решение нужно от руководителя" },
    ],
  },
  {
    title: "Выступление на встрече",
    art: "meeting",
    blocks: [
      { id: "hook", label: "Зацепка", placeholder: "С чего начать, чтобы слушали" },
      { id: "thesis", label: "Тезис", placeholder: "Главная мысль выступления" },
      { id: "proof", label: "Доказательство", placeholder: "Факт, пример или цифра" },
      { id: "call", label: "Призыв", placeholder: "Что делать дальше" },
    ],
  },
  {
    title: "Знакомство с аудиторией",
    art: "intro",
    blocks: [
      { id: "who", label: "Кто я", placeholder: "Роль и чем занимаетесь" },
      { id: "why", label: "Зачем здесь", placeholder: "Зачем выступили сегодня" },
      { id: "offer", label: "Чем полезен", placeholder: "Что можете дать залу" },
      { id: "ask", label: "Вопрос залу", placeholder: "Чем закончить, чтобы пошёл диалог" },
    ],
  },
];

export const SPEECH_SITUATIONS = SPEECH_STRUCTURES.map(({ title }) => title);
/**
 * Putting another outline first changes both the default source and the fallback of `structureOf`.
 */
export const FIRST_SITUATION = SPEECH_STRUCTURES[0].title;

export const structureOf = (situation: string) =>
  SPEECH_STRUCTURES.find(({ title }) => title === situation) ?? SPEECH_STRUCTURES[0];

export const structureBlocksOf = (situation: string) => structureOf(situation).blocks;

/**
 * Builds a new record each time, so `splitBlocks` can fill it in. The first outline gives empty
 * texts for yesterday, today, blocker and ask.
 */
export const emptyBlocks = (situation: string): Record<string, string> =>
  Object.fromEntries(structureBlocksOf(situation).map(({ id }) => [id, ""]));
