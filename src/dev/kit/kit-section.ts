import type { ReactNode } from "react";

/** The chapters of the page, in their order. */
export const KIT_GROUPS = [
  "Основа",
  "Ввод",
  "Сообщения",
  "Разговор и голос",
  "Тренажёры",
  "Баллы и рост",
  "Поверх экрана",
] as const;

export interface KitSection {
  group: (typeof KIT_GROUPS)[number];
  title: string;
  /** Takes the whole width of a wide window. */
  wide?: boolean;
  content: ReactNode;
}
