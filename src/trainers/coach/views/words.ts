/*
 * Picks Russian noun forms by count; only `wordsRu` includes the number itself.
 */
import { pluralRu, wordsNoun } from "../../../core/plural-ru";

export const softenersWord = (count: number) =>
  pluralRu(count, "смягчитель", "смягчителя", "смягчителей");

export const wordsRu = (count: number) => `${count} ${wordsNoun(count)}`;
