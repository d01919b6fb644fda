import { ERUDITION_WORDS, MORE_SYNONYM_WORDS } from "../../src/api/trainers/synonym-words";
import { scoreSynonyms } from "../../src/trainers/erudition/synonym-score";

/** Counts the synonyms in that many different words, for every task there is. Gives the dearest, in milliseconds. */
export function scoreMinute(wordCount: number): number {
  const bank = [...ERUDITION_WORDS, ...MORE_SYNONYM_WORDS];
  const listed = bank.flatMap(({ byLetter }) => Object.values(byLetter).flat());
  const transcript = [...new Set(listed)].slice(0, wordCount).join(", ");
  let dearest = 0;
  for (const { word, byLetter } of bank) {
    for (const synonyms of Object.values(byLetter)) {
      const start = performance.now();
      const { hits, extras } = scoreSynonyms({ word, synonyms, transcript });
      dearest = Math.max(dearest, performance.now() - start);
      if (hits + extras.length === 0) throw new Error("Nothing was heard.");
    }
  }
  return dearest;
}
