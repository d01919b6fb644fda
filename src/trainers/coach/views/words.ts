import { pluralRu } from "../../../core/plural-ru";

export const wordsRu = (count: number) => `${count} ${pluralRu(count, "слово", "слова", "слов")}`;
