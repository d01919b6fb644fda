/*
 * Gathers the favourites for the profile and keeps known lists through failures. Two loads share
 * the same requests and the same take step: the main one, keyed by wave and attempt, decides
 * loading and failed, while the one keyed by comeBack refreshes quietly. Both raise a flag only
 * for the list that is missing, and the return of the line triggers a retry while either flag is
 * set.
 */
import { useReducer, useState } from "react";
import type { WordOfDay } from "../../api/home/home";
import { listKnowledgeFavorites, listWordOfDayFavorites } from "../../api/late";
import type { KnowledgeFavorite } from "../../api/learn/knowledge";
import type { Settled } from "../../core/session/hold-session";
import { useLoad } from "../../core/session/use-load";
import { useWhenOnline } from "../../core/util/use-when-online";
import { readSpeechFavorites } from "../../trainers/framework/speech-favorites";

export type Favorites = ReturnType<typeof useFavorites>;

/** Materials and words from the server, each failing by itself, and the speeches on this device. */
export function useFavorites(token: string, wave: string | null, comeBack: string | null) {
  const [knowledge, setKnowledge] = useState<KnowledgeFavorite[]>([]);
  const [words, setWords] = useState<WordOfDay[]>([]);
  const [failed, setFailed] = useState({ knowledge: false, words: false });
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  const [settled, setSettled] = useState<string>();
  // Each retry changes the string, as from "1 0" to "1 1", which gives useLoad a new reason to
  // run.
  const reason = wave && `${wave} ${attempt}`;

  const load = () =>
    Promise.all([
      listKnowledgeFavorites(token).catch(() => null),
      listWordOfDayFavorites(token).catch(() => null),
    ]);
  // Stores the lists that arrived and reports those that didn't. A failed end gives an empty
  // array, so both count as missing and neither stored list is touched.
  function take(end: Settled<Awaited<ReturnType<typeof load>>>) {
    const [newKnowledge, newWords] = end.stage === "ready" ? end.data : [];
    if (newKnowledge) setKnowledge(newKnowledge);
    if (newWords) setWords(newWords);
    return { knowledge: !newKnowledge, words: !newWords };
  }
  useLoad(token, reason, load, (end) => {
    setFailed(take(end));
    setSettled(reason ?? undefined);
  });
  useWhenOnline(failed.knowledge || failed.words, retry);
  // Hearts are given in other tabs. A list that is known stays when this fails.
  useLoad(token, comeBack, load, (end) => {
    const isMissing = take(end);
    // This load can clear a failure but not raise one. A flag stays true only if it was true
    // before and the list is still missing.
    setFailed((before) => ({
      knowledge: before.knowledge && isMissing.knowledge,
      words: before.words && isMissing.words,
    }));
  });

  // Compared during render, so a new reason counts as loading at once, before any effect has run.
  // With a null wave nothing has settled, and this is true as well.
  const loading = settled !== reason;
  return {
    knowledge,
    words,
    speeches: readSpeechFavorites(token),
    loading,
    failed: !loading && (failed.knowledge || failed.words),
    retry,
  };
}
