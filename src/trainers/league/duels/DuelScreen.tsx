/*
 * Shows one duel from start to end, choosing the view by the stage of a DuelRun: a round in play,
 * a skeleton, the standing of the duel, or a waiting frame. useDuelRun creates the run once, opens
 * it in an effect and disposes of it after the last unmount. The views only call methods of the
 * run, and its store brings the new state back here. The run keeps the target it was made with, so
 * another duel needs a new instance of the screen.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { serverNow } from "../../../core/server-time";
import { sessionGeneration } from "../../../core/session/scope";
import { useStore } from "../../../core/store";
import { useClock } from "../../../core/util/use-clock";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { FrameLayer } from "../../../ui/frames/FrameLayer";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { ConfirmDialog } from "../../../ui/kit/ConfirmDialog";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import {
  acquireMicStream,
  micCaptureSupported,
  releaseMicSession,
} from "../../../voice/mic/mic-session";
import { DuelNotice, DuelRulesList, DuelStatus } from "./DuelStatus";
import { type AnyDuelView, isDuelGame } from "./duel-api";
import { BOT_LABELS, DUEL_COPY, duelGameTitle } from "./duel-copy";
import { createDuelRun, type DuelRun, type DuelRunState, type DuelTarget } from "./duel-run";
import { DuelRound } from "./rounds/DuelRound";

export interface DuelScreenProps {
  token: string;
  target: DuelTarget;
  /** A duel that has just begun elsewhere, with its microphone open. */
  startedDuel?: AnyDuelView;
  onClose: () => void;
  /** Absent while the server finds no opponents. */
  onFindOpponent?: () => void;
  onOpenDuel: (id: string) => void;
  onToast: (text: string) => void;
}

/** One duel over the whole app. A new target is a new screen: give it a key. */
export function DuelScreen(props: DuelScreenProps) {
  const { token, target, onClose, onFindOpponent, onOpenDuel, onToast } = props;
  // Read once, so a change of the preference does not switch the sound in the middle of a duel.
  const [soundEnabled] = useState(() => readTrainerPrefs().soundEnabled);
  /** Which round the person is about to leave. */
  const [leaving, setLeaving] = useState<number | null>(null);
  const run = useDuelRun(props);
  const state = useStore(run.state);
  const { stage, duel } = state;

  // During play, closing the frame only asks. The dialog compares the round stored in `leaving`
  // with the present one, so a question asked in round 1 does not reappear over round 2.
  const isPlaying = stage === "play";
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(stage === "loading");
  // Before the duel is loaded the title can use the game named in the target. A target with just
  // an id has none, and "synonyms" fills in until the answer comes.
  const game = duel?.game ?? ("game" in target ? target.game : "synonyms");
  return (
    <>
      <FrameLayer
        title={duelGameTitle(game, duel?.gameTitle ?? "")}
        leave="close"
        onLeave={isPlaying ? () => setLeaving(state.round) : onClose}
        swipes={!isPlaying && stage !== "sending"}
      >
        {(bar) =>
          isPlaying && duel?.round ? (
            <DuelRound
              key={state.round}
              token={token}
              round={duel.round}
              run={run}
              bar={bar}
              head={duel.opponent?.kind === "bot" && <p>{BOT_LABELS[duel.opponent.level]}</p>}
              soundEnabled={soundEnabled}
            />
          ) : showsSkeleton ? (
            <DetailFrame bar={bar} onAnimationStart={onSkeletonStart}>
              <ScreenSkeleton label={DUEL_COPY.loading} shape="card" title={false} />
            </DetailFrame>
          ) : stage === "view" && duel ? (
            <OpenDuel
              {...{ token, run, state, duel, bar, onClose, onFindOpponent, onOpenDuel, onToast }}
            />
          ) : (
            <Waiting run={run} state={state} game={game} bar={bar} />
          )
        }
      </FrameLayer>
      <ConfirmDialog
        open={isPlaying && leaving === state.round}
        title={DUEL_COPY.leaveTitle}
        confirmLabel={DUEL_COPY.leave}
        cancelLabel={DUEL_COPY.stay}
        onConfirm={onClose}
        onCancel={() => setLeaving(null)}
      />
    </>
  );
}

function useDuelRun({ token, target, startedDuel, onClose, onToast }: DuelScreenProps): DuelRun {
  // Tells the person why before closing, and uses the callbacks of the latest render although the
  // run was built in the first.
  const onUnavailable = useEffectEvent(() => {
    onToast(DUEL_COPY.unavailable);
    onClose();
  });
  const [{ run, life }] = useState(() => {
    // Mutable and outside React state on purpose: changing it must not render, and the closures of
    // the run have to see the new value at once.
    const life = { isOver: false, generation: sessionGeneration(), onUnavailable: () => {} };
    // False after leaving and after a change of account, so the run can drop answers that arrive
    // too late.
    const current = () => !life.isOver && life.generation === sessionGeneration();
    const run = createDuelRun(target, {
      token,
      current,
      releaseMicrophone: releaseMicSession,
      // Goes through `life` because the run exists before the effect has put the real handler
      // there.
      onUnavailable: () => life.onUnavailable(),
      // Reports each outcome as a word instead of throwing, so the run can tell a refusal of
      // consent from a missing or forbidden microphone.
      async openMicrophone() {
        // Consent comes before the microphone, so somebody who declines never sees the browser's
        // request. Leaving during the question counts as declined.
        if (!(await aiConsentBeforeStart(token, "durable")) || !current()) return "declined";
        if (!micCaptureSupported()) return "unsupported";
        return acquireMicStream().then(
          () => "open",
          () => "denied",
        );
      },
    });
    return { run, life };
  });

  // The handler is set first, since opening may find the duel unavailable and has to be able to
  // say so.
  const open = useEffectEvent(() => {
    life.onUnavailable = () => onUnavailable();
    // A duel begun by the search is taken over as it is, without fetching it. Any other target is
    // opened through the run.
    if (startedDuel) run.begin(startedDuel);
    else void run.open();
  });
  useEffect(() => {
    // Undoes the cleanup of an earlier mount, before `open` asks the run to do anything.
    life.isOver = false;
    open();
    return () => {
      // Makes `current` false at once, while disposal waits for the microtask. A remount in
      // between sets it back to false, and the same run goes on.
      life.isOver = true;
      // React may mount the same screen again at once.
      queueMicrotask(() => life.isOver && run.dispose());
    };
  }, [run, life]);
  return run;
}

interface PartProps {
  run: DuelRun;
  state: DuelRunState;
  bar: React.ReactNode;
}

const MINUTES_TICK_MS = 30_000;
/** For so long a round can still be begun: that is told in seconds. */
const SECONDS_TICK_MS = 1000;

function OpenDuel({
  run,
  state,
  duel,
  ...status
}: PartProps &
  Pick<DuelScreenProps, "token" | "onClose" | "onFindOpponent" | "onOpenDuel" | "onToast"> & {
    duel: AnyDuelView;
  }) {
  // True only for an attempt that was issued and not sent. Without an attempt the comparison is
  // with undefined and gives false, so the slow tick is enough.
  const isToBePlayed = duel.status === "open" && duel.attempt?.submitted === false;
  // Causes a render at each tick, and serverNow() is read anew in that render. Half a minute suits
  // the time left of a whole duel, but a countdown in seconds would jump.
  useClock(isToBePlayed ? SECONDS_TICK_MS : MINUTES_TICK_MS);
  return (
    <DuelStatus
      {...status}
      duel={duel}
      now={serverNow()}
      busy={state.busy}
      notice={state.notice}
      onAccept={() => void run.accept()}
      onResume={() => void run.resume()}
      onRematch={() => void run.rematch()}
    />
  );
}

function Waiting({ run, state, game, bar }: PartProps & { game: string }) {
  const { stage, duel, busy, notice, day } = state;
  if (stage === "intro") {
    // An unknown quota does not block the start: with `day` null the button stays usable. With 3
    // used of 3 it is disabled and the reason is shown below.
    const isDayOver = day !== null && day.used >= day.perDay;
    return (
      <DetailFrame
        bar={bar}
        action={
          <Button
            size="lg"
            full
            loading={busy}
            disabled={!isDuelGame(game) || isDayOver}
            onClick={() => void run.create(game)}
          >
            {DUEL_COPY.start}
          </Button>
        }
      >
        <DuelRulesList game={game} />
        <p className="sv-small">
          <BoundText text={DUEL_COPY.startLead} />
        </p>
        {isDayOver && <p>{DUEL_COPY.limitReached}</p>}
        <DuelNotice text={notice} />
      </DetailFrame>
    );
  }
  // Offers no button, and DuelScreen turns off the swipe in this stage, so an answer on its way is
  // not left by accident.
  if (stage === "sending") {
    const art = <img src="/trainers/reel/mascot-ready.webp" alt="" />;
    return <WaitFrame bar={bar} art={art} title={DUEL_COPY.counting} role="status" />;
  }
  if (stage === "sendFailed") {
    // The device game sends chosen answers and has a text of its own. If the duel is missing, the
    // general text is used.
    const text = duel?.game === "device" ? DUEL_COPY.sendFailedAnswers : DUEL_COPY.sendFailed;
    return (
      <WaitFrame
        bar={bar}
        failed
        title={text}
        action={
          <Button size="lg" full onClick={() => void run.sendAgain()}>
            {DUEL_COPY.sendAgain}
          </Button>
        }
      />
    );
  }
  // What no branch above has taken ends here, with a button that loads the duel again.
  return (
    <WaitFrame
      bar={bar}
      failed
      title={DUEL_COPY.loadFailed}
      action={
        <Button variant="secondary" size="lg" full onClick={() => void run.load()}>
          {DUEL_COPY.retry}
        </Button>
      }
    />
  );
}
