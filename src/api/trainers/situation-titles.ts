import type { SituationKey } from "./trainer-constants";

/** What a situation, or the minute about oneself, is called in a sentence. */
export const SITUATION_TITLES: Record<SituationKey | "diagnosis-self-intro", string> = {
  "salary-negotiation": "Разговор о повышении",
  "job-interview": "Ответ на собеседовании",
  "presentation-opening": "Начало выступления",
  "difficult-question": "Сложный вопрос",
  "new-contact": "Новое знакомство",
  "disagree-with-manager": "Несогласие с руководителем",
  "deadline-request": "Просьба о сроках",
  "diagnosis-self-intro": "Минута о себе",
};
