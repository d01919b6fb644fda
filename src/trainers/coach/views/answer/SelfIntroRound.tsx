/*
 * Runs a self-presentation attempt on a single stage, spoken or written, first or second.
 * recorderStatus condenses microphone, take and error into one view; the stage draws it, and
 * Actions picks the buttons from its state. Written words go to the run through steps.edit, and
 * both kinds of answer are sent by the same analysis.submitForAnalysis.
 */
import { useMemo } from "react";
import { COACH_ANSWER_MIN_WORDS } from "../../../../api/text-limits";
import { classifyMicError, recorderStatus } from "../../../../results/recorder-status";
import { stepHintTag } from "../../../../results/SecondAttempt";
import { Button } from "../../../../ui/kit/Button";
import type { RecordDialState } from "../../../../voice/speaking/RecordDial";
import { FinishButton } from "../../../framework/round/FinishButton";
import { SelfIntroB10Stage } from "../../../framework/self-intro/SelfIntroB10Stage";
import { SEND_LABELS } from "../../session/failure";
import type { Coach } from "../../session/use-coach";
import { SecondAttemptKeeps, TextField } from "../pieces";
import { Trouble } from "../status-lines";
import type { CoachProps } from "../view-props";
import { AnswerWords } from "./AnswerForm";
import { Repeat } from "./SessionTop";

/**
 * Writing is open in a first draft only: a second attempt or a repeat is compared with something
 * spoken or written before, and the mode is not offered afresh there.
 */
const mayWrite = ({ props, run }: Coach) =>
  Boolean(props.allowTextInput) && run.stage === "draft" && run.origin?.kind !== "repeat";

/** Self-presentation on its own stage, spoken or written. */
export function SelfIntroRound({ coach }: CoachProps) {
  const { run, picks, scenario, reading, take, steps } = coach;
  // Narrowed to the self kind, because only that choice is read here for its situation and
  // listener; otherwise the scenario's prompt is the task.
  const choice = picks.choice?.kind === "self" ? picks.choice : null;
  const isSecond = run.stage === "rehearse";
  const { hints } = reading;
  // Maps a step's title to its tag, which is how the stage finds the tag for a step. If two hints
  // share a title, the later one wins. The stage receives the map on the second attempt only.
  const tags = useMemo(
    () => Object.fromEntries(hints.map((hint) => [hint.title, stepHintTag(hint)])),
    [hints],
  );
  // A take counts as present only with the microphone idle, so an old one does not show as done
  // while its replacement is starting or running. A microphone error is told through this view,
  // which is why Trouble is left out when there is one.
  const view = recorderStatus({
    recording: run.mic === "recording",
    starting: run.mic === "starting",
    hasBlob: run.take !== null && run.mic === "idle",
    secondTake: isSecond,
    error: classifyMicError(run.micError),
    textAllowed: mayWrite(coach),
  });
  const first = choice ? `Задание · ${choice.situation.title}` : "Задание";
  const support = run.origin?.kind === "repeat" && <Repeat coach={coach} />;

  return (
    <SelfIntroB10Stage
      view={view}
      eyebrow={isSecond ? "Попытка 2 · то же задание" : first}
      task={choice?.situation.task ?? scenario.prompt}
      listener={choice?.listener}
      extra={isSecond ? <SecondAttemptKeeps coach={coach} /> : support}
      steps={reading.spokenSteps}
      tags={isSecond ? tags : undefined}
      timerTotal={coach.limitSec}
      elapsedSec={take.elapsedSec}
      speakElapsed={take.elapsedSec}
      text={
        run.inputMode === "text" && (
          <TextField
            label="Ваш ответ"
            rows={7}
            revealsAction
            value={run.answer}
            onChange={(answer) => steps.edit({ answer })}
            foot={
              <>
                <AnswerWords count={reading.answerStats.wordCount} /> · от {COACH_ANSWER_MIN_WORDS}
              </>
            }
          />
        )
      }
      action={<Actions coach={coach} state={view.state} />}
    >
      {!run.micError && <Trouble coach={coach} />}
    </SelfIntroB10Stage>
  );
}

function Actions({ coach, state }: CoachProps & { state: RecordDialState }) {
  const { run, take, analysis, reading, steps } = coach;
  const isText = run.inputMode === "text";
  const record = () => void take.startRecording();

  // Comes first, because a launching take must not offer sending or switching modes. While
  // launching, the finish button is visible but disabled, since there is nothing to finish yet.
  if (state === "recording" || run.isLaunching) {
    return <FinishButton disabled={run.isLaunching} onClick={take.finishTake} />;
  }
  // Someone already in text may go back to voice even where mayWrite is false; the opposite move
  // needs mayWrite.
  const otherMode = (isText || mayWrite(coach)) && (
    <Button
      full
      variant="ghost"
      haptic={false}
      onClick={() => {
        coach.tapFeedback();
        steps.chooseMode(isText ? "voice" : "text");
      }}
    >
      {isText ? "Записать голосом" : "Ответить текстом"}
    </Button>
  );
  // Text mode always lands here, whatever the recorder's state. The word minimum binds written
  // answers alone: were it 20, 19 words would keep the button disabled and 20 would enable it. A
  // finished recording can be sent at once or recorded again.
  if (isText || state === "done") {
    const isShort = isText && reading.answerStats.wordCount < COACH_ANSWER_MIN_WORDS;
    return (
      <>
        <Button full size="lg" disabled={isShort} onClick={analysis.submitForAnalysis}>
          {SEND_LABELS.stage}
        </Button>
        {!isText && (
          <Button full variant="ghost" haptic={false} onClick={record}>
            Записать заново
          </Button>
        )}
        {otherMode}
      </>
    );
  }
  return (
    <>
      <Button full size="lg" haptic={false} loading={run.mic === "starting"} onClick={record}>
        {START_LABELS[state] ?? "Начать запись"}
      </Button>
      {otherMode}
    </>
  );
}

/**
 * Holds just the states whose button differs; the others fall back to "Начать запись".
 */
const START_LABELS: Partial<Record<RecordDialState, string>> = {
  denied: "Разрешить микрофон",
  error: "Записать заново",
};
