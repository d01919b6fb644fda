/*
 * Plays a timed story challenge one cue at a time. Each server reply is read in `post`, which
 * turns it into the next stage: another cue, an error that remembers its step, a dead end or a
 * finished attempt. While a cue is shown, an interval asks the stopwatch kept in the stage how
 * much time is left. The button and the timeout both end in `answer`, and the ref `answered` lets
 * just one of them through for a cue.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { stopwatch } from "../../../core/api/wall-clock";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { FailureText } from "../../../ui/kit/FailureText";
import {
  type ChallengeStorySetup,
  markChallengeAttemptSent,
} from "../../../ui/state/levels/challenge";
import { MiniRing } from "../../framework/head/MiniRing";
import { type ChallengeStoryState, postStoryStep, type StoryAction } from "../challenges-api";
import { CloseRun, RUN_COPY, type RunProps, RunSheet } from "./RunSheet";

/**
 * The ticks only refresh the ring and notice the end. The time itself comes from the stopwatch, so
 * a tick that comes late doesn't stretch the cue.
 */
const TICK_MS = 200;

type Step = { action: StoryAction; index: number };
type Stage =
  | { step: "idle" | "busy" | "gone" }
  | { step: "run"; cue: NonNullable<ChallengeStoryState["cue"]>; leftSec(): number }
  | { step: "error"; retry: Step };

/** A phrase for each letter and its words, before the time of the cue runs out. */
export function StoryRun({
  launch,
  accessToken,
  story,
}: RunProps & { story: ChallengeStorySetup }) {
  const [stage, setStage] = useState<Stage>({ step: "idle" });
  const [leftSec, setLeftSec] = useState(story.turnSec);
  const [isHidden, setHidden] = useState(false);
  /** A cue gets one answer, also when the time runs out under the finger. */
  const answered = useRef(-1);

  async function post(next: Step) {
    setStage({ step: "busy" });
    const end = await settleInSession(accessToken, () =>
      postStoryStep(accessToken, launch.attemptId, next.action, next.index),
    );
    // Without a result no stage is set, so the button stays busy and disabled.
    if (!end) return;
    const state = end.stage === "ready" ? end.data : "failed";
    if (state === "gone") return setStage({ step: "gone" });
    // The whole step is kept, so another try repeats the same action and index instead of
    // beginning the story again.
    if (state === "failed") return setStage({ step: "error", retry: next });
    if (state.done || !state.cue) {
      hapticNotify("success");
      return markChallengeAttemptSent(launch.attemptId);
    }
    // The shorter limit counts: a turn of 20 seconds with 7 left gives 7, and a null `leftSec`
    // gives the full 20.
    const windowSec = Math.min(state.turnSec, state.leftSec ?? state.turnSec);
    // Cue indexes start at 0, so -1 matches none of them. Without this, a cue that comes back with
    // the index answered last couldn't be answered.
    answered.current = -1;
    setLeftSec(windowSec);
    // Started after the reply is here, so the time the request took isn't taken off the cue.
    const passedMs = stopwatch();
    setStage({ step: "run", cue: state.cue, leftSec: () => windowSec - passedMs() / 1000 });
  }

  function answer(action: StoryAction) {
    // The ref changes at once, while `stage` stays "run" until the next render. A tap and a
    // timeout in between would otherwise post the same cue twice.
    if (stage.step !== "run" || answered.current === stage.cue.index) return;
    answered.current = stage.cue.index;
    if (action === "said") hapticImpact("light");
    void post({ action, index: stage.cue.index });
  }

  // As an effect event it sees the latest stage without being a dependency, so the interval isn't
  // set up again by each redraw of the ring.
  const miss = useEffectEvent(() => answer("missed"));
  // A closed sheet has no clock: the interval stops, and no "missed" is posted for somebody who
  // left. The function is made once for each cue, so a new cue restarts the effect.
  const clock = stage.step === "run" && !isHidden ? stage.leftSec : null;
  useEffect(() => {
    if (!clock) return undefined;
    const timer = setInterval(() => {
      const left = clock();
      if (left > 0) return setLeftSec(left);
      // Stopped before the miss is reported, so the next tick can't report it again.
      clearInterval(timer);
      miss();
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [clock]);

  const cue = stage.step === "run" ? stage.cue : null;
  const wide = { variant: "gold", full: true, size: "lg", haptic: false } as const;

  function button() {
    switch (stage.step) {
      case "idle":
        return (
          <Button {...wide} onClick={() => void post({ action: "begin", index: 0 })}>
            Начать
          </Button>
        );
      case "busy":
        return (
          <Button {...wide} disabled>
            Готовим подсказки
          </Button>
        );
      case "run":
        return (
          <Button {...wide} onClick={() => answer("said")}>
            Сказал
          </Button>
        );
      case "error":
        return (
          <Button {...wide} onClick={() => void post(stage.retry)}>
            Попробовать ещё раз
          </Button>
        );
      case "gone":
        return <CloseRun launch={launch} />;
    }
  }

  return (
    <RunSheet
      launch={launch}
      title={cue ? `Подсказка ${cue.index + 1} из ${story.count}` : "Небылица"}
      step={stage.step}
      onClose={() => setHidden(true)}
      footer={button()}
    >
      {cue ? (
        <>
          <MiniRing
            remaining={leftSec}
            total={story.turnSec}
            label="сек"
            ariaLabel={`${Math.ceil(leftSec)} с`}
            tone="record"
          />
          <div className="sv-run__cue" data-run-cue={cue.index + 1}>
            <small className="sv-eyebrow">Буква</small>
            <b>{cue.letter}</b>
            <p className="sv-heading">{cue.fragment}</p>
          </div>
        </>
      ) : (
        <div className="sv-run__text is-card">
          <p>
            <BoundText text="Скажите вслух одну фразу: она начинается на эту букву и включает эти слова." />
          </p>
        </div>
      )}
      {stage.step === "error" && (
        <p role="alert" className="sv-run__trouble">
          <FailureText text="Не получилось. Проверьте интернет." />
        </p>
      )}
      {stage.step === "gone" && <p role="alert">{RUN_COPY.gone}</p>}
    </RunSheet>
  );
}
