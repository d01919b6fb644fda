/*
 * Holds the choices of the quiz with their texts and pictures, and joins each situation's details
 * to its key and title. Keys and titles of situations come from the shared vocabulary, while the
 * details are kept here. The lists are built as the module loads, and `t10Situation` serves both
 * the goal tiles and the lookup of a chosen situation.
 */
import {
  T10_SITUATION_KEYS,
  T10_SITUATION_TITLES,
  type T10SituationKey,
} from "../../../api/onboarding/first-run-vocabulary";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import type { ImproveKey, RoleKey } from "../../shared/answers";

/**
 * The type rejects an unknown role but doesn't notice one that is left out, so a new role has to
 * be added here by hand.
 */
export const T10_ROLES: readonly RoleKey[] = [
  "specialist",
  "manager",
  "founder",
  "sales",
  "student",
  "speaker",
  "other",
];

/**
 * The order here is the order of the tiles. The numbers on picked tiles come from the order of
 * picking instead.
 */
export const T10_PROBLEMS: readonly { key: ImproveKey; title: string }[] = [
  { key: "spontaneity", title: "Теряюсь, если спрашивают внезапно" },
  { key: "structure", title: "Мысль уходит в сторону" },
  { key: "confidence", title: "Голос тихий, меня перебивают" },
  { key: "fillers", title: "Много «э-э» и «ну»" },
  { key: "diction", title: "Тороплюсь, глотаю звуки" },
  { key: "persuasion", title: "Трудно убедить" },
  { key: "vocabulary", title: "Не нахожу нужных слов" },
];
/**
 * Follows the list above, so a problem added there is included without another edit.
 */
export const T10_PROBLEM_KEYS = T10_PROBLEMS.map(({ key }) => key);

/**
 * Kept apart from the titles. As a `Record` over `ImproveKey` it must have a picture for each key,
 * or the type check fails.
 */
export const T10_PROBLEM_ART: Record<ImproveKey, string> = {
  spontaneity: "/trainers/situations/difficult-question.webp",
  structure: "/trainers/intro/mood-doubt.webp",
  confidence: "/states/not-heard.webp",
  fillers: "/states/voice-short.webp",
  diction: "/trainers/intro/mood-hurry.webp",
  persuasion: "/trainers/intro/mood-tough.webp",
  vocabulary: "/trainers/intro/mood-silent.webp",
};

/**
 * One situation with everything needed to show it: `t10Situation` puts it together from the
 * vocabulary title and the details below.
 */
export interface T10SituationOption {
  key: T10SituationKey;
  title: string;
  /**
   * The picture on the goal question's tile; `sceneArt` is a separate, larger-format file for the
   * same situation.
   */
  tileArt: string;
  sceneArt: string;
  /** The situation, told. */
  situ: string;
  /** What is asked. */
  line: string;
  task: string;
  /** How to begin speaking of one's work. */
  use: string;
}

/**
 * The key and the title are left out because `t10Situation` adds them, which keeps the vocabulary
 * the one source of titles. A key added to the vocabulary's type must get an entry here before
 * this compiles. Texts that mention seconds take the number from the shared limit, so they follow
 * it when it changes.
 */
const SITUATIONS: Record<T10SituationKey, Omit<T10SituationOption, "key" | "title">> = {
  job: {
    tileArt: "/trainers/situations/job-interview.webp",
    sceneArt: "/communications/mascot-v2/analysis_before_meeting.jpg",
    situ: `Собеседование. Вас просят: «Расскажите о себе». У вас ${FIRST_RUN_PHRASE_MAX_SEC} секунд.`,
    line: "«Расскажите о себе»",
    task: "Представьтесь, как на собеседовании",
    use: "Я работаю… / веду…",
  },
  talk: {
    tileArt: "/trainers/situations/presentation-opening.webp",
    sceneArt: "/communications/mascot-v2/practice_reminder_stage.jpg",
    situ: "Вы вышли к залу. Прежде чем начать — пара слов о себе.",
    line: "Пара слов о себе — залу",
    task: "Представьтесь залу перед выступлением",
    use: "Я занимаюсь…",
  },
  deal: {
    tileArt: "/trainers/situations/salary-negotiation.webp",
    sceneArt: "/communications/mascot-v2/practice_reminder_persuasion.jpg",
    situ: "Первая встреча с клиентом. Он спрашивает: «Кто вы и чем можете помочь?»",
    line: "«Кто вы и чем можете помочь?»",
    task: "Представьтесь новому клиенту",
    use: "Я помогаю… / Я отвечаю за…",
  },
  boss: {
    tileArt: "/trainers/situations/disagree-with-manager.webp",
    sceneArt: "/communications/mascot-v2/practice_reminder_structure.jpg",
    situ: "Новый руководитель знакомится с командой. Ваша очередь.",
    line: "Ваша очередь представиться",
    task: "Представьтесь новому руководителю",
    use: "В команде я отвечаю за…",
  },
  new: {
    tileArt: "/trainers/situations/new-contact.webp",
    sceneArt: "/communications/mascot-v2/comeback_welcome.jpg",
    situ: "Встреча, где вы никого не знаете. К вам подходят: «А вы чем занимаетесь?»",
    line: "«А вы чем занимаетесь?»",
    task: "Представьтесь на встрече, где никого не знаете",
    use: "Я работаю…",
  },
  self: {
    tileArt: "/trainers/intro/mood-friendly.webp",
    sceneArt: "/communications/mascot-v2/analysis_mirror.jpg",
    situ: "Представьтесь так, как хотели бы звучать всегда.",
    line: "Как вы хотите звучать",
    task: `Расскажите о себе за ${FIRST_RUN_PHRASE_MAX_SEC} секунд`,
    use: "Я занимаюсь…",
  },
};

/** Who has chosen none speaks for themselves. */
export function t10Situation(chosen: T10SituationKey | null): T10SituationOption {
  // Null becomes "self", whose texts fit no particular occasion, so the result is complete for
  // someone who skipped the question.
  const key = chosen ?? "self";
  // For "job" this gives that key, its vocabulary title and the interview texts. The details have
  // no key or title by type, so spreading them last can't overwrite either.
  return { key, title: T10_SITUATION_TITLES[key], ...SITUATIONS[key] };
}

/**
 * Must stay below `SITUATIONS`, which it reads as the module loads. `map` also passes an index,
 * which the one-parameter function ignores.
 */
export const T10_SITUATIONS = T10_SITUATION_KEYS.map(t10Situation);
