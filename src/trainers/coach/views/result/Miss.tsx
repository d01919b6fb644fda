/*
 * Draws the result for a take with no audible voice or an answer off the task. `run.isNotHeard`
 * decides between them, and with it the reason, the rows and the slot's key. The input mode
 * decides how the user tries again.
 */
import { isPresent } from "../../../../results/frame/props";
import { CoachMissResultSlot } from "../../../../results/slots";
import type { Coach } from "../../session/use-coach";
import type { CoachProps } from "../view-props";
import { wordsRu } from "../words";
import { rateRow, speechRow } from "./blocks";
import { prepRow } from "./NewVersion";

/** A take that nobody heard, or an answer to another question. */
export function Miss({ coach }: CoachProps) {
  const { run, family, steps } = coach;
  const kind = run.isNotHeard ? "not-heard" : "off-topic";
  // `||` and not `??`, because a reason that is blank after trimming must also give way to the
  // general sentence.
  const reason = run.isNotHeard
    ? "В записи почти не слышно голоса, поэтому разобрать её не получилось."
    : run.analysis?.relevance.reason.trim() || "В ответе нет того, о чём просит задание.";

  function writeAgain() {
    coach.tapFeedback();
    steps.backToAnswer();
  }
  const again =
    run.inputMode === "text"
      ? { label: "Написать заново", onClick: writeAgain }
      : { label: "Записать снова", onClick: steps.recordAfterMiss };

  return (
    <CoachMissResultSlot
      key={`${kind}:${run.sessionId}`}
      hue={family.hue}
      kind={kind}
      reason={reason}
      rows={run.isNotHeard ? [] : offTopicRows(coach)}
      primary={{ ...again, haptic: false }}
    />
  );
}

/**
 * Parts that don't apply come out as `false` and are dropped by `isPresent`: a blank answer has no
 * speech row, and a written one no text for a second recording.
 */
function offTopicRows(coach: Coach) {
  const { answer, inputMode } = coach.run;
  const isVoice = inputMode === "voice";
  const length = `${isVoice ? "распознано" : "в ответе"}: ${wordsRu(coach.reading.answerStats.wordCount)}`;
  return [
    answer.trim() !== "" && speechRow(coach, length),
    isVoice && prepRow(coach),
    rateRow(coach),
  ].filter(isPresent);
}
