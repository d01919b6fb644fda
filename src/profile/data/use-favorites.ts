import { useReducer, useState } from "react";
import type { WordOfDay } from "../../api/home/home";
import { listKnowledgeFavorites, listWordOfDayFavorites } from "../../api/late";
import type { KnowledgeFavorite } from "../../api/learn/knowledge";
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
  const reason = wave && `${wave} ${attempt}`;

  useLoad(
    token,
    reason,
    () =>
      Promise.all([
        listKnowledgeFavorites(token).catch(() => null),
        listWordOfDayFavorites(token).catch(() => null),
      ]),
    (end) => {
      const [newKnowledge, newWords] = end.stage === "ready" ? end.data : [];
      if (newKnowledge) setKnowledge(newKnowledge);
      if (newWords) setWords(newWords);
      setFailed({ knowledge: !newKnowledge, words: !newWords });
      setSettled(reason ?? undefined);
    },
  );
  useWhenOnline(failed.knowledge || failed.words, retry);
  useLoad(
    token,
    comeBack,
    () => listWordOfDayFavorites(token),
    (end) => {
      if (end.stage !== "ready") return;
      setWords(end.data);
      setFailed((before) => ({ ...before, words: false }));
    },
  );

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
