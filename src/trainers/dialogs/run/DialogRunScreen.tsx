/*
 * Holds one talk from its first line to its end. The turn sender keeps the state of sending and
 * reads the newest props through a ref; new runs and memory belong to the parent and come back as
 * props. The run's status then decides what stands under the conversation: the composer, the
 * ending with the way to the result, or a notice. A safety stop replaces the whole screen.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { DialogRun } from "../../../api/schemas/dialogs";
import type { ManipulationTactic } from "../../../api/schemas/manipulation-tactic";
import { useStore } from "../../../core/store";
import { onPageLeft } from "../../../core/util/on-page-left";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { Button } from "../../../ui/kit/Button";
import { useLossQuestion } from "../../../ui/kit/use-loss-question";
import { appSurface } from "../../../ui/sheet/scroll-lock";
import { DIALOGS_COPY } from "../dialogs-copy";
import { conversationLines } from "../model/conversation";
import { type DialogMemory, turnCounterOf } from "../model/memory";
import {
  CharacterFace,
  DialogNotice,
  DialogScalesBar,
  DialogViewHeader,
  type DialogViewProps,
} from "../pieces";
import { Composer } from "./Composer";
import { Conversation } from "./Conversation";
import { SafetyStopView } from "./SafetyStopView";
import { createTurnSender, type TurnHost } from "./turn-sender";
import { pauseCurrentVoiceLine } from "./voice-line";
import "../../../ui/frames/Frame.css";
import "./DialogRunScreen.css";

const COPY = DIALOGS_COPY.hybrid;

interface DialogRunScreenProps extends DialogViewProps {
  token: string;
  run: DialogRun;
  hooks: Readonly<Record<string, ManipulationTactic>>;
  onRun: (run: DialogRun) => void;
  onAnalysis: () => void;
  onOpenHook: (card: ManipulationTactic) => void;
  /** Spoken answers, a voice for the character, hints and a counter. */
  hybrid?: {
    memory: DialogMemory;
    /**
     * Names the run as well, so the parent can tell which talk the memory belongs to.
     */
    onMemory: (runId: string, memory: DialogMemory) => void;
    onRestart: () => void;
  };
}

/** The talk itself. Each run has a screen of its own. */
export function DialogRunScreen(props: DialogRunScreenProps) {
  const { token, run, hooks, onRun, onAnalysis, onOpenHook, hybrid, ...ways } = props;
  // The sender expects onMemory in both modes; in the plain one it gets a function that does
  // nothing.
  const sender = useTurnSender({
    token,
    run,
    memory: hybrid?.memory,
    onRun,
    onMemory: hybrid?.onMemory ?? (() => {}),
  });
  const turn = useStore(sender);
  // Leaving asks first only when a spoken answer failed to go out and is still pending. Typed
  // text, or an answer still on its way without an error, doesn't hold anybody back.
  const { leave, question } = useLossQuestion({
    isHeld: turn.error !== null && turn.pending?.voice !== undefined,
    onBack: ways.onBack,
    title: "Удалить ответ?",
    text: "Он ещё не отправлен, и эта запись пропадёт.",
  });
  // The header, the notices and the safety view take their way out from here. With the plain
  // onBack from ways a press would skip the question and drop the recording.
  const back = { ...ways, onBack: leave };
  // A voice could go on unheeded in two ways: the page is left while the screen stays mounted, or
  // the screen goes while the page stays. Each needs its own pause.
  useEffect(() => {
    const stopWatching = onPageLeft(pauseCurrentVoiceLine);
    return () => {
      stopWatching();
      pauseCurrentVoiceLine();
    };
  }, []);

  const { name, role } = run.character;
  const memory = hybrid?.memory;
  // A talk that was broken off still shows what was said last.
  const isCutOff = memory?.closed && run.status === "abandoned" && run.node;
  // Only this copy says "active". The run itself stays abandoned, so the branches below still show
  // the notice and not the composer.
  const lines = conversationLines(isCutOff ? { ...run, status: "active" } : run);
  const holdCount = memory?.holds.length ?? 0;
  // Joins all that can add something at the end: the last line, a held answer, a change of stage,
  // the help being opened or closed. Typing changes none of them, so it doesn't scroll.
  useScrollToEnd(`${lines.at(-1)?.key} ${holdCount} ${turn.stage} ${turn.isHelpOpen}`);

  // Stays below every hook call, as React needs the same hooks on each render even when the status
  // changes.
  if (run.status === "safety_stop") {
    return (
      <SafetyStopView run={run} resuming={turn.isResuming} onResume={sender.resume} {...back} />
    );
  }
  // Of the two notices, the first needs a reason in memory.closed and offers a fresh start; any
  // other talk that is neither active nor finished gets the second, with just the way to the list.
  return (
    <section className="sv-frame sv-talk-run" data-hue="persuasion">
      <DialogViewHeader
        eyebrow={run.title}
        title={name}
        lead={role}
        face={<CharacterFace name={name} isLarge />}
        note={memory && <TurnCounterLine run={run} memory={memory} />}
        {...back}
      />
      <DialogScalesBar scales={run.scales} />
      <Conversation
        run={run}
        lines={lines}
        memory={memory}
        hooks={hooks}
        autoplayKey={turn.autoplayKey}
        isThinking={turn.stage === "sending"}
        onOpenHook={onOpenHook}
      />
      {run.status === "active" ? (
        <Composer run={run} memory={memory} hooks={hooks} sender={sender} />
      ) : run.status === "finished" ? (
        <PinnedAction className="sv-frame__action sv-talk-run__end">
          <Ending run={run} memory={memory} />
          <Button full size="lg" onClick={onAnalysis}>
            {hybrid ? COPY.toResult : DIALOGS_COPY.dialog.analysis}
          </Button>
        </PinnedAction>
      ) : hybrid?.memory.closed && run.status === "abandoned" ? (
        <DialogNotice
          text={hybrid.memory.closed === "turn_limit" ? COPY.closedTurns : COPY.closedOffTopic}
          actionLabel={COPY.again}
          onAction={hybrid.onRestart}
          secondaryLabel={DIALOGS_COPY.dialog.toList}
          onSecondary={back.onBack}
        />
      ) : (
        <DialogNotice
          text={DIALOGS_COPY.dialog.closed}
          secondaryLabel={DIALOGS_COPY.dialog.toList}
          onSecondary={back.onBack}
        />
      )}
      {question}
    </section>
  );
}

function useTurnSender(host: TurnHost) {
  // The sender is made once but lives through many renders. It gets a function that reads this
  // ref, as a host passed directly would leave it with the run and callbacks of the first render.
  const latest = useRef(host);
  // Has no dependency list, so it runs after each render. It must stay above the two effects
  // below: effects run in the order they are declared, so restore and follow then find the newest
  // host.
  useLayoutEffect(() => {
    latest.current = host;
  });
  const [sender] = useState(() => createTurnSender(() => latest.current));
  // Runs on mount, ahead of follow, which runs then too and again whenever run.turn changes.
  useLayoutEffect(() => sender.restore(), [sender]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the talk may go on by itself
  useLayoutEffect(() => sender.follow(), [sender, host.run.turn]);
  return sender;
}

/** The newest line stands over the composer. */
function useScrollToEnd(contents: string) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever is new comes at the end
  useLayoutEffect(() => {
    // May be absent, in which case nothing scrolls.
    const surface = appSurface();
    // Read anew at each scroll, so a change of the motion setting counts from the next line on.
    // Without motion the view jumps to the end.
    const isStill = document.documentElement.dataset.motion === "off";
    surface?.scrollTo({ top: surface.scrollHeight, behavior: isStill ? "auto" : "smooth" });
  }, [contents]);
}

/** How it ended, and why so soon. */
function Ending({ run, memory }: { run: DialogRun; memory?: DialogMemory }) {
  // The plain mode has no memory, so there only the button to the analysis is shown.
  if (!memory || !run.outcome) return null;
  // Names both the picture's file and the text, so a new kind of early end needs an image too.
  // When it isn't set, just the outcome's title remains.
  const { earlyEnd } = memory;
  return (
    <div className="sv-talk-run__ending">
      {earlyEnd && (
        <img
          src={`/trainers/v6/dialog-${earlyEnd}.webp`}
          alt=""
          width={72}
          height={72}
          draggable={false}
        />
      )}
      <p>
        <b>{COPY.ended(run.outcome.title)}</b>
        {earlyEnd && <span>{COPY.endedEarly(earlyEnd, run.character.name)}</span>}
      </p>
    </div>
  );
}

/** Where one is, and how much is left. */
function TurnCounterLine({ run, memory }: { run: DialogRun; memory: DialogMemory }) {
  // In the extra turns their own mark takes the place of the note about the last one, even on the
  // very last. A secret of false is turned into undefined because React would write it out as
  // data-secret="false", and the attribute would then be there in ordinary turns too.
  const { turn, max, secret, last } = turnCounterOf(run, memory);
  return (
    <p className="sv-talk-run__counter" data-secret={secret || undefined}>
      {COPY.turn(turn, max)}
      {secret ? <em> {COPY.extra}</em> : last && run.status === "active" && ` · ${COPY.last}`}
    </p>
  );
}
