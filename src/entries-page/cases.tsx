/*
 * Lists the states in which the two entries can be looked at, each with a title and a function
 * that draws it. `Partial` makes a lookup by name possibly undefined, so an unknown name has to be
 * handled.
 */
import type { ReactNode } from "react";
import type { UsageCounter } from "../api/usage";
import { ImpromptuEntry } from "./ImpromptuEntry";
import { SelfIntroEntry } from "./SelfIntroEntry";

/** No draws are left today. */
export const SPENT: UsageCounter = {
  used: 3,
  limit: 3,
  remaining: 0,
  allowed: false,
  reason: "free_limit",
  period: "day",
};

/** With "/classic" after its name, a case shows the classic entry. */
export const ENTRY_CASES: Partial<Record<string, { title: string; draw: () => ReactNode }>> = {
  "self-intro": { title: "Рычаг", draw: () => <SelfIntroEntry /> },
  "self-intro-practice": {
    title: "Каталог",
    draw: () => <SelfIntroEntry start="practice" />,
  },
  "self-intro-topic": {
    title: "Выбранная тема",
    draw: () => <SelfIntroEntry start="practice" chosen={["Питч проекта", "Инвестор"]} />,
  },
  impromptu: { title: "Свои окна", draw: () => <ImpromptuEntry /> },
  "impromptu-spent": {
    title: "На\u00a0сегодня всё",
    // The counter's fields must agree: 3 used of 3 leaves 0, so `allowed` is false.
    draw: () => <ImpromptuEntry counter={SPENT} />,
  },
};
