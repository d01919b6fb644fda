import { lowerFirst, upperFirst } from "../../core/first-letter";

/** One step of a speech: what to say now, and a hint how. */
export interface RoundStep {
  title: string;
  hint: string | null;
}

export const IMPROMPTU_STEPS: readonly RoundStep[] = [
  { title: "Мысль", hint: "главное — в первой фразе" },
  { title: "Почему", hint: "одна причина" },
  { title: "Пример", hint: "случай: где и что было" },
  { title: "Вывод", hint: "вернитесь к мысли" },
];

export const SELF_INTRO_STEPS: readonly (RoundStep & { hint: string })[] = [
  { title: "Кто я", hint: "Имя и роль одной фразой" },
  { title: "Чем полезен", hint: "Какую задачу решаю для собеседника" },
  { title: "Доказательство", hint: "Случай, цифра или результат" },
  { title: "Что дальше", hint: "Чего жду от разговора" },
];

/** For lines where the hint follows its title after a colon. */
export const SELF_INTRO_STEPS_INLINE: readonly RoundStep[] = SELF_INTRO_STEPS.map(
  ({ title, hint }) => ({ title, hint: lowerFirst(hint) }),
);

/** "позиция → пример → призыв" */
export const parseArrowSteps = (structure: string | null | undefined): RoundStep[] =>
  (structure ?? "")
    .split("→")
    .map((part) => part.trim())
    .filter((part) => part !== "")
    .map((part) => ({ title: upperFirst(part), hint: null }));
