/*
 * Holds the words that invite a friend to the same topic.
 */
import { inQuotes } from "../../../core/quotes";

export const CHALLENGE_COPY = {
  action: "Позвать друга",
  text: (title: string) => `Мне выпало ${inQuotes(title)}. Скажешь лучше меня?`,
};
