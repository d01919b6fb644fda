/*
 * Holds the catalogue of speaking tasks and derives from it the lists, labels, covers and target
 * texts that the coach uses. Titles and vocabulary are looked up by id, while prompts and outcomes
 * are written here. The derived constants are computed as the module loads, so the base and
 * extended lists must stand above them.
 */
import { SITUATION_TITLES } from "../../api/trainers/situation-titles";
import { SELF_INTRO_SCENARIO_ID, type SituationKey } from "../../api/trainers/trainer-constants";
import { lookupTable } from "../../core/util/lookup-table";
import TRAINING_WORDS from "./training-words.json";

interface VocabularyWord {
  word: string;
  meaning: string;
  example: string;
}

export interface TextCoachScenario {
  id: string;
  title: string;
  /** The task as people read it. */
  prompt: string;
  /** The steps of a good answer, joined by arrows. */
  outcome: string;
  vocabulary: readonly VocabularyWord[];
}

/**
 * The id is typed as a key of SITUATION_TITLES, so a misspelt one fails to compile instead of
 * producing an empty title.
 */
const scenario = (
  id: keyof typeof SITUATION_TITLES,
  prompt: string,
  outcome: string,
): TextCoachScenario => ({
  id,
  title: SITUATION_TITLES[id],
  prompt,
  outcome,
  vocabulary: TRAINING_WORDS[id],
});

/**
 * Kept as a named constant because it is used on its own as well as within the base list.
 */
export const SELF_INTRO_SCENARIO = scenario(
  SELF_INTRO_SCENARIO_ID,
  "Представьтесь: чем занимаетесь, кому и чем полезны. Приведите один пример и скажите, что хотите предложить собеседнику.",
  "Кому и чем я полезен → пример → следующий шаг",
);

const TEXT_COACH_SCENARIOS: readonly TextCoachScenario[] = [
  scenario(
    "salary-negotiation",
    "Объясните руководителю, почему готовы к новой роли или пересмотру дохода.",
    "Позиция → доказательство → конкретный следующий шаг",
  ),
  scenario(
    "job-interview",
    "Расскажите о себе так, чтобы опыт был связан с задачами будущей роли.",
    "Контекст → сильный пример → польза для новой роли",
  ),
  scenario(
    "presentation-opening",
    "Откройте выступление так, чтобы аудитория сразу поняла тему и зачем слушать дальше.",
    "Тезис → значимость → маршрут выступления",
  ),
  scenario(
    "difficult-question",
    "Ответьте на неудобный вопрос спокойно, прямо и без защитной реакции.",
    "Признать вопрос → обозначить позицию → предложить действие",
  ),
  scenario(
    "new-contact",
    "Представьтесь человеку, с которым хотите продолжить профессиональное общение.",
    "Кто вы → точка пересечения → естественный следующий контакт",
  ),
  SELF_INTRO_SCENARIO,
];

const EXTENDED_TEXT_COACH_SCENARIOS: readonly TextCoachScenario[] = [
  scenario(
    "disagree-with-manager",
    "Объясните руководителю, с чем именно вы не согласны, предложите альтернативу и следующий шаг.",
    "С чем не согласны → альтернатива → следующий шаг",
  ),
  scenario(
    "deadline-request",
    "Попросите перенести срок: назовите причину, новый срок и то, что будет готово раньше.",
    "Причина → новый срок → что будет готово раньше",
  ),
];

/**
 * The base list has six entries and the extended one adds two, so true gives eight, base first.
 * False returns the base array itself, not a copy.
 */
export const textCoachScenarios = (withExtended: boolean): readonly TextCoachScenario[] =>
  withExtended ? [...TEXT_COACH_SCENARIOS, ...EXTENDED_TEXT_COACH_SCENARIOS] : TEXT_COACH_SCENARIOS;

/**
 * Starts from the extended list and drops the self-introduction: eight entries become seven.
 */
export const PERSUASION_SCENARIOS = textCoachScenarios(true).filter(
  ({ id }) => id !== SELF_INTRO_SCENARIO_ID,
);

/** Among the base scenarios only. */
export const findTextCoachScenario = (id: string) =>
  TEXT_COACH_SCENARIOS.find((entry) => entry.id === id) ?? null;

/**
 * The satisfies check requires an emoji for each SituationKey, so a new key can't be added without
 * one.
 */
const SITUATION_EMOJI = lookupTable<string>({
  "salary-negotiation": "📈",
  "job-interview": "💼",
  "presentation-opening": "🎤",
  "difficult-question": "❓",
  "new-contact": "🤝",
  "disagree-with-manager": "🧭",
  "deadline-request": "📅",
} satisfies Record<SituationKey, string>);

/**
 * Built from the persuasion list, so self-introduction has no entry here. For example,
 * "new-contact" maps to "/trainers/situations/new-contact.webp".
 */
export const SITUATION_COVERS = lookupTable<string>(
  Object.fromEntries(PERSUASION_SCENARIOS.map(({ id }) => [id, `/trainers/situations/${id}.webp`])),
);

/**
 * An id without an emoji, such as that of the self-introduction, yields the bare title with no
 * leading space.
 */
export function scenarioLabel({ id, title }: Pick<TextCoachScenario, "id" | "title">): string {
  const emoji = SITUATION_EMOJI[id];
  return emoji ? `${emoji} ${title}` : title;
}

const MAX_OUTCOME_CHARS = 500;

/** What the coach holds an answer against; it takes neither an empty text nor a longer one. */
export function scenarioTargetOutcome({
  outcome,
  prompt,
  title,
}: Pick<TextCoachScenario, "outcome" | "prompt" | "title">): string {
  // Trimming comes before each fallback, so an outcome of spaces gives way to the prompt, then to
  // the title. The last literal guarantees text even if all three are blank, and the cut leaves at
  // most 500 characters.
  const text = outcome.trim() || prompt.trim() || title.trim() || "Разбор речи";
  return text.slice(0, MAX_OUTCOME_CHARS);
}
