/*
 * Runs the minute of synonyms from the draw to the result, one panel for each state of the run.
 * The run holds the letter, the word, the held take and the result in its store, and the component
 * picks a panel from them, in an order that matters where several conditions hold at once. A
 * helper hook connects the run to the recorder, to the quota counter, to the recovery of a queued
 * take and to the network. The result view reads the same store, so marking a word redraws it
 * without passing through the parent.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import {
  ERUDITION_SCENARIO_ID,
  SYNONYMS_MINUTE_SECONDS,
} from "../../api/trainers/trainer-constants";
import { useNewDay } from "../../core/news";
import { useStore } from "../../core/store";
import { useWhenOnline } from "../../core/util/use-when-online";
import { ResultSlotFrame, SynonymResultSlot } from "../../results/slots";
import { Button } from "../../ui/kit/Button";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { useTrainerResultV2 } from "../../ui/switches/trainer-looks";
import { QuotaGatePanel } from "../framework/QuotaGatePanel";
import { useRecordCountdown } from "../framework/round/use-record-countdown";
import type { EruditionSynonymsGameProps } from "./game-props";
import { GameTrouble } from "./parts/GameTrouble";
import { useGameRun } from "./parts/use-game-run";
import { ClassicMinuteResult } from "./synonyms/ClassicMinuteResult";
import { ClassicMinuteRecord, EruditionSynonymsRecord } from "./synonyms/MinuteRecord";
import { MinuteTask } from "./synonyms/MinuteTask";
import { viewMinute } from "./synonyms/minute-view";
import { useQueuedTakeRecovery } from "./synonyms/queued-take";
import { createSynonymsRun, type SynonymsRun } from "./synonyms/synonyms-run";
import { EruditionUsageLine, eruditionQuotaLine } from "./usage-line";
import { synonymsFor } from "./word-bank";
import "./parts/game.css";

const COUNTING = "Считаем, сколько слов вы назвали…";

/** A minute to name synonyms of one word on one letter. */
export function EruditionSynonymsGame(props: EruditionSynonymsGameProps) {
  const { accessToken, onBack, v11 = false, duel } = props;
  const { run, recorder } = useSynonymsRun(props);
  const state = useStore(run.state);
  const counter = useStore(run.counter);
  const usage = eruditionQuotaLine(counter);
  const { phase, letter, entry, result, message, held } = state;
  const leftSec = useRecordCountdown(recorder.recording, SYNONYMS_MINUTE_SECONDS);

  // The usage object may be a new one on each render, so the effect depends on its label alone and
  // the parent hears of it once for each new text. The effect event still reads the latest usage
  // and callback. Were the whole object a dependency, a parent that stores the line could be told
  // again on each render it causes.
  const tellUsage = useEffectEvent(() => usage && props.onQuotaLine?.(usage));
  const usageLabel = usage?.label;
  useEffect(() => {
    if (usageLabel) tellUsage();
  }, [usageLabel]);
  // Start and finish take each other's place.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each phase
  useLayoutEffect(guardSecondPress, [phase]);

  const toModes = (
    <Button full variant="ghost" onClick={onBack}>
      {duel ? "Назад" : "К режимам"}
    </Button>
  );

  // This stands before the check for the day's limit: a minute that is being recorded stays on the
  // screen even if the state says by then that the day is over.
  if (phase === "record" && letter && entry) {
    const minute = {
      word: entry.word,
      letter,
      listed: synonymsFor(entry, letter).length,
      leftSec,
      isRecording: recorder.recording,
      // Stopping the recorder is all that an early finish does here. The promise is left alone, as
      // the panel changes with the phase and not with its outcome.
      onFinish: () => void recorder.stop(),
    };
    return v11 ? (
      <EruditionSynonymsRecord {...minute} usage={usage} />
    ) : (
      <ClassicMinuteRecord {...minute} />
    );
  }
  // From here on the limit outranks the other phases, so the gate also takes the place of a result
  // or an error for as long as isDayOver holds.
  if (state.isDayOver) {
    return <QuotaGatePanel quotaKey="speech" kind="day_limit" counter={counter} onWait={onBack} />;
  }
  if (phase === "analyzing") {
    // A pending take is one that waits in the coach's queue, and the wait is told so through
    // queued.
    const wait = {
      trainer: "erudition",
      durationSec: state.seconds,
      queued: state.pending !== null,
    } as const;
    return (
      <ResultSlotFrame label={COUNTING} wait={wait}>
        <p className="sv-game-wait" role="status">
          {COUNTING}
        </p>
      </ResultSlotFrame>
    );
  }
  if (phase === "result" && result && letter && entry) {
    return <MinuteResultView {...{ accessToken, run, onBack }} />;
  }
  // Nothing could be scored, so the one way on is a new recording; sending the same take again
  // isn't offered. Without a message, this phase falls through to the task at the end.
  if (phase === "unscored" && message) {
    return (
      <GameTrouble soft message={message}>
        <Button full size="lg" onClick={run.recordAnew}>
          Сыграть ещё раз
        </Button>
        {toModes}
      </GameTrouble>
    );
  }
  if (phase === "error" && message) {
    // With a held take, tryAgain sends that take, and a second button lets the person record anew
    // instead. Without one there is nothing to send, so only the first button is shown, under
    // another label.
    return (
      <GameTrouble message={message}>
        <Button full size="lg" onClick={run.tryAgain}>
          {held ? "Отправить ещё раз" : "Попробовать снова"}
        </Button>
        {held && (
          <Button full variant="secondary" onClick={run.recordAnew}>
            Записать заново
          </Button>
        )}
        {toModes}
      </GameTrouble>
    );
  }
  // What is left is the time before the recording, along with phases that lack the data their
  // panel needs. A duel has set the letter and the word, so they can't be drawn again there.
  return (
    <>
      {v11 && <EruditionUsageLine line={usage} />}
      <MinuteTask run={run} state={state} canRedraw={!duel} />
    </>
  );
}

/** Gives the run its recorder, the queue of the coach, and the network's return. */
function useSynonymsRun(props: EruditionSynonymsGameProps) {
  const { accessToken } = props;
  const isDuel = props.duel !== undefined;
  const { run, recorder } = useGameRun(createSynonymsRun, props, {
    maxSeconds: SYNONYMS_MINUTE_SECONDS,
  });
  // A duel neither loads the counter nor starts a new day in the run. Outside of one, a changed
  // token loads the counter again.
  useEffect(() => {
    if (!isDuel) void run.loadCounter(accessToken);
  }, [run, accessToken, isDuel]);
  useNewDay(async () => {
    if (!isDuel) await run.beginDay();
  });

  const { pending, goesLater, held, phase } = useStore(run.state);
  // Recovery is on only while a take is pending. Its three outcomes go back to the run, which
  // turns them into a phase, so this hook needs no state of its own.
  useQueuedTakeRecovery({
    accessToken,
    scenarioId: ERUDITION_SCENARIO_ID,
    enabled: pending !== null,
    onReady: run.recovered,
    onFailed: run.recoveryFailed,
    onDeferred: run.recoveryDeferred,
  });

  // All three conditions are needed: tryAgain without a held take wouldn't be a resend, and an
  // error that isn't marked for later shouldn't be repeated just because the network is back.
  useWhenOnline(phase === "error" && goesLater && held !== null, run.tryAgain);

  return { run, recorder };
}

interface MinuteResultViewProps {
  accessToken: string;
  run: SynonymsRun;
  onBack: () => void;
}

/**
 * Takes the run and not a finished result, because the marks change the result while it is on the
 * screen. It subscribes to the store itself to follow them.
 */
function MinuteResultView({ accessToken, run, onBack }: MinuteResultViewProps) {
  const hasResultV2 = useTrainerResultV2();
  const { result, entry, letter } = useStore(run.state);
  const picked = useRef<string>(null);

  // A marked word moves to another group, and the focus goes with it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each mark
  useLayoutEffect(() => {
    // The words are compared in code, so one with a quote or a hyphen needs no escaping, as it
    // would in a selector. On the first showing picked is null and matches no chip, so the focus
    // isn't taken. Scrolling is held back so that the page doesn't jump after the moved word.
    const chips = [...document.querySelectorAll<HTMLElement>("[data-word]")];
    chips.find((chip) => chip.dataset.word === picked.current)?.focus({ preventScroll: true });
  }, [result?.selfReported]);

  // These checks come after the hooks, which have to run in the same order on each render.
  if (!result || !entry || !letter) return null;
  const view = viewMinute(result, entry.word, letter);
  function pick(word: string) {
    // The word is noted before the toggle, since the layout effect that follows the new marks
    // looks it up.
    picked.current = word;
    run.toggleWord(word);
  }
  return hasResultV2 ? (
    <SynonymResultSlot
      {...view}
      accessToken={accessToken}
      notice={null}
      onSelfReport={pick}
      onAgain={run.draw}
      onBack={onBack}
    />
  ) : (
    <ClassicMinuteResult view={view} onPick={pick} onAgain={run.draw} onBack={onBack} />
  );
}
