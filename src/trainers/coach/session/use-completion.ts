/*
 * Closes a training and keeps what remains of it. When the stage becomes done, the outcome is
 * stored, reported and tracked under a fresh round id, which a later rating uses to find the same
 * round. The favorite works apart from that: it saves or removes the current rewrite and notes the
 * result in the run.
 */
import { useEffect, useEffectEvent } from "react";
import { patchTrainerRoundRating, reportTrainerRound } from "../../../api/trainers/rounds";
import { overallScore } from "../../../api/trainers/trainer-constants";
import { hapticNotify } from "../../../core/bridge/haptics";
import { enqueueBehaviorEvent, track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { playGoodSound } from "../../../ui/sound/cues";
import { removeSpeechFavorite, saveSpeechFavorite } from "../../framework/speech-favorites";
import { saveTextCoachResult } from "../results-store";
import { REHEARSAL_SEC } from "./run";
import type { CoachReading } from "./use-reading";
import type { CoachSetup } from "./use-setup";

const FAVORITE_COPY = {
  saved: "Сохранено. Найдёте в «Профиль → Избранное → Мои речи».",
  removed: "Удалено из избранного.",
  failed: "Не получилось сохранить речь. Текст остаётся на экране.",
};

/** What is kept of a training: its outcome, reported once, its rating, and the text as a saved speech. */
export function useCompletion(setup: CoachSetup, reading: CoachReading) {
  const { props, family, store, run, scenario } = setup;
  const { accessToken } = props;

  const complete = useEffectEvent(() => {
    // The round id doubles as the mark that this training was reported. It is set before the rest,
    // so coming back to the done stage reports nothing twice.
    if (store.get().clientRoundId) return;
    const clientRoundId = randomUuid();
    store.dispatch({ type: "set", change: { clientRoundId } });
    playGoodSound(setup.hasSound);
    hapticNotify("success");

    const { inputMode, analysis } = run;
    // This guards only the result in the history; the round below is reported either way. Without
    // an analysis the score comes from the structure signals, 25 points each: three signals give
    // 75.
    if (run.saveToHistory) {
      saveTextCoachResult(accessToken, {
        scenarioId: scenario.id,
        scenarioTitle: scenario.title,
        mode: inputMode,
        draft: run.answer,
        rewrite: run.rewrite,
        activeWords: run.words,
        analysis,
        score: analysis
          ? overallScore(analysis.scores)
          : reading.rewriteStats.structureSignals * 25,
        completedAt: new Date().toISOString(),
      });
    }
    void reportTrainerRound(accessToken, {
      topicId: scenario.id,
      topicTitle: scenario.title,
      mode: inputMode,
      speakElapsedSec:
        inputMode === "voice" ? (run.take?.seconds ?? 0) : REHEARSAL_SEC - run.rehearseLeftSec,
      clientRoundId,
    });
    enqueueBehaviorEvent("trainer_text_complete", {
      scenarioId: scenario.id,
      inputMode,
      analysisSource: run.source,
      ...reading.delta,
    });
    // Without a comparison there is no delta, and no result of a second attempt is tracked. A
    // delta of 0 still counts.
    const delta = reading.comparison?.delta;
    if (delta !== undefined) track("second_attempt_result", { trainer: family.serverKey, delta });
  });
  useEffect(() => {
    if (run.stage === "done") complete();
  }, [run.stage]);

  // Before the round has an id, the rating stays in the run and isn't sent.
  function rate(selfRating: number) {
    store.dispatch({ type: "set", change: { selfRating } });
    const { clientRoundId } = store.get();
    if (clientRoundId) void patchTrainerRoundRating(accessToken, { clientRoundId, selfRating });
  }

  // Compares the text, not a flag: an edit after saving makes this false, and the next toggle
  // saves again instead of removing.
  const isFavorite = run.favorite?.savedText === run.rewrite;

  /** One id for the whole training: saved again after an edit, the text takes its own place. */
  function toggleSpeechFavorite() {
    const { id = randomUuid(), savedText = null } = run.favorite ?? {};
    const text = run.rewrite;
    const savedAt = new Date().toISOString();
    const hasWorked = isFavorite
      ? removeSpeechFavorite(accessToken, id)
      : saveSpeechFavorite(accessToken, { id, title: scenario.title, text, savedAt });
    if (hasWorked) setup.tapFeedback();
    else hapticNotify("error");

    const toggled = isFavorite
      ? { savedText: null, notice: FAVORITE_COPY.removed }
      : { savedText: text, notice: FAVORITE_COPY.saved };
    // After a failure the earlier savedText is kept, so isFavorite doesn't change and the next
    // press tries the same thing again, under the same id.
    const outcome = hasWorked ? toggled : { savedText, notice: FAVORITE_COPY.failed };
    store.dispatch({ type: "set", change: { favorite: { id, ...outcome } } });
  }

  return { rate, isFavorite, toggleSpeechFavorite };
}
