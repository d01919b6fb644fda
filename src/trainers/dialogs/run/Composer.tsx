/*
 * Builds the form under a talk, where the next answer is typed, picked or spoken. Memory decides
 * the mode: with it there are a microphone and a limited number of hints, without it a list of
 * prepared answers. The text, the sending stage and whether the help is open live in the sender's
 * store. Composer reads them from there and sends typing, toggling and submitting back, so a new
 * value shows only after the sender has taken it.
 */
import { type FormEvent, type ReactNode, useId, useState } from "react";
import type { DialogNode, DialogRun } from "../../../api/schemas/dialogs";
import type { ManipulationTactic } from "../../../api/schemas/manipulation-tactic";
import { DIALOG_ANSWER_MAX } from "../../../api/text-limits";
import { hapticSelection } from "../../../core/bridge/haptics";
import { useStore } from "../../../core/store";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { GrowingField } from "../../../ui/kit/GrowingField";
import { formatDuration } from "../../../voice/mic/audio";
import { DIALOGS_COPY } from "../dialogs-copy";
import type { DialogErrorKind } from "../model/failures";
import { type DialogMemory, HINTS_PER_RUN, hintsLeft, turnCounterOf } from "../model/memory";
import { RESENDABLE, type TurnSender, type TurnState } from "./turn-sender";
import { useVoiceAnswerRecorder, type VoiceTake } from "./use-voice-answer-recorder";
import { pauseCurrentVoiceLine } from "./voice-line";
import "../../../ui/patterns/Composer.css";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Recording.css";

const COPY = DIALOGS_COPY.dialog;
const HYBRID = DIALOGS_COPY.hybrid;

interface ComposerProps {
  run: DialogRun;
  /** Only in the hybrid mode. */
  memory?: DialogMemory;
  /**
   * Cards by hook code. A hook whose code has no card still shows its title in the hint.
   */
  hooks: Readonly<Record<string, ManipulationTactic>>;
  /**
   * Its type and toggleHelp are passed on bare as handlers, so they must work without being called
   * on the object.
   */
  sender: TurnSender;
}

/** Where the next answer is written or spoken. */
export function Composer({ run, memory, hooks, sender }: ComposerProps) {
  const state = useStore(sender);
  const { text, stage, isHelpOpen } = state;
  // The slow stage doesn't count as sending: the field, the send button and the microphone are
  // then open again, beside the offer to resend.
  const isSending = stage === "sending";
  const { node } = run;

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    void sender.send();
  }

  // Built here and handed over as elements, because both modes place them in a row of their own. A
  // recording takes the field off the page, but the text isn't lost, since the sender holds it.
  const field = (
    <GrowingField
      className="sv-input"
      aria-label={COPY.placeholder}
      placeholder={COPY.placeholder}
      maxLength={DIALOG_ANSWER_MAX}
      autoComplete="off"
      disabled={isSending}
      value={text}
      onChange={({ target }) => sender.type(target.value)}
    />
  );
  // Blanks alone don't count as an answer, so the button stays off for them.
  const sendButton = (
    <button
      type="submit"
      className="sv-send"
      aria-label={COPY.send}
      disabled={isSending || !text.trim()}
    >
      <Icon name="send" />
    </button>
  );

  // Without a node there is nothing to help with, so the help and the button that opens it both
  // drop out, even if isHelpOpen is still set.
  return (
    <form className="sv-composer sv-talk-composer" onSubmit={submit}>
      <SendingNote state={state} onResend={() => void sender.send({ isResend: true })} />
      {node &&
        isHelpOpen &&
        (memory ? (
          <HintCard
            node={node}
            card={node.hook ? hooks[node.hook.code] : undefined}
            used={memory.hintTurns.length}
            onClose={sender.toggleHelp}
          />
        ) : (
          <PreparedAnswers node={node} onPick={sender.type} />
        ))}
      <div className="sv-talk-composer__turn">
        <span>{turnText(run, memory)}</span>
        {node &&
          (memory ? (
            <HintButton
              memory={memory}
              answerNumber={turnCounterOf(run, memory).turn}
              open={isHelpOpen}
              onToggle={sender.toggleHelp}
            />
          ) : (
            <button type="button" aria-expanded={isHelpOpen} onClick={sender.toggleHelp}>
              {isHelpOpen ? COPY.hideOptions : COPY.options}
            </button>
          ))}
      </div>
      {memory ? (
        <VoiceComposerRow
          disabled={isSending}
          field={field}
          sendButton={sendButton}
          onVoice={(voice) => void sender.send({ voice })}
        />
      ) : (
        <div className="sv-composer-row">
          {field}
          {sendButton}
        </div>
      )}
    </form>
  );
}

function turnText(run: DialogRun, memory?: DialogMemory): string {
  // run.turn is one behind the answer being written: at run.turn 2 the text names turn 3. In the
  // hybrid mode turnCounterOf gives both the number and the limit.
  if (!memory) return COPY.turn(run.turn + 1);
  const { turn, max } = turnCounterOf(run, memory);
  return HYBRID.turn(turn, max);
}

/**
 * A null here is not the same as a missing key. Null keeps the composer silent about that error,
 * while a kind that isn't listed gets the general text for a failure. That is why the lookup asks
 * with "in" and doesn't rely on the value.
 */
const ERROR_NOTES: Partial<Record<DialogErrorKind, string | null>> = {
  offline: COPY.offline,
  retry_turn: COPY.turnLimit,
  retry_day: COPY.dayLimit,
  // The talk itself says so.
  closed: null,
};

interface SendingNoteProps {
  state: TurnState;
  onResend: () => void;
}

/** Why there is no reply yet, and whether the same answer may be sent again. */
function SendingNote({ state, onResend }: SendingNoteProps) {
  const { error, stage, declined, pending } = state;
  // For example, "offline" gives its own text, "closed" gives null, and "failed_retryable", which
  // has no entry, gives COPY.failed.
  const errorNote = error && (error in ERROR_NOTES ? ERROR_NOTES[error] : COPY.failed);
  // A text for an error goes first, so the two notes are never shown together.
  const isSlow = !errorNote && stage === "slow";
  // A slow answer may be sent again as it is. After an error there must still be an answer
  // pending, and the error must be of a kind that RESENDABLE lists.
  const mayResend = isSlow || Boolean(error && pending && RESENDABLE.includes(error));
  const note = errorNote ?? (isSlow ? COPY.slow : null);
  return (
    <>
      {declined && (
        <p className="sv-talk-composer__note" role="status">
          {DIALOGS_COPY.intro.declined}
        </p>
      )}
      {note && (
        <p className="sv-talk-composer__note" role="status">
          <BoundText text={note} />
          {mayResend && (
            <button type="button" className="sv-link" onClick={onResend}>
              {COPY.resend}
            </button>
          )}
        </p>
      )}
    </>
  );
}

interface PreparedAnswersProps {
  node: DialogNode;
  /**
   * Gets the example's text, which replaces whatever is in the field; sending it remains a step of
   * its own.
   */
  onPick: (text: string) => void;
}

/** A press only writes the answer into the field. */
const PreparedAnswers = ({ node, onPick }: PreparedAnswersProps) => (
  <ul className="sv-talk-composer__help">
    {node.answers.map(({ strategy, example }) => (
      <li key={strategy}>
        <button
          type="button"
          className="sv-talk-composer__option"
          onClick={() => {
            hapticSelection();
            onPick(example);
          }}
        >
          <BoundText text={example} />
        </button>
      </li>
    ))}
  </ul>
);

interface HintButtonProps {
  memory: DialogMemory;
  /**
   * The number of the answer now being given, on the same count as the entries of hintTurns.
   */
  answerNumber: number;
  open: boolean;
  onToggle: () => void;
}

function HintButton({ memory, answerNumber, open, onToggle }: HintButtonProps) {
  const left = hintsLeft(memory);
  // A hint already taken for this answer can be opened again when none are left. With 0 left and
  // hintTurns holding 2 and 4, the button works at answer 4 and is off at answer 5.
  const isSpent = left === 0 && !memory.hintTurns.includes(answerNumber);
  return (
    <button type="button" aria-expanded={open} disabled={isSpent} onClick={onToggle}>
      {isSpent ? HYBRID.hintNone : HYBRID.hint(left)}
    </button>
  );
}

interface HintCardProps {
  node: DialogNode;
  card?: ManipulationTactic;
  /**
   * How many hints of this run are taken, the entries of hintTurns.
   */
  used: number;
  onClose: () => void;
}

function HintCard({ node, card, used, onClose }: HintCardProps) {
  // Closing the card unmounts it, so the example is hidden again the next time it opens.
  const [showsExample, showExample] = useState(false);
  const headingId = useId();
  // Of the node's answers only the firm one serves as an example. If there is none, neither the
  // quote nor the button for it appears.
  const example = node.answers.find(({ strategy }) => strategy === "firm")?.example;
  return (
    <section className="sv-talk-composer__help sv-talk-hint" aria-labelledby={headingId}>
      <h2 id={headingId}>{HYBRID.hintOf(used, HINTS_PER_RUN)}</h2>
      {node.hook ? (
        <p>
          <b>{node.hook.title}</b>
          {card?.howToAnswer}
        </p>
      ) : (
        <p>{HYBRID.hintReveal}</p>
      )}
      {example &&
        (showsExample ? (
          <q>{example}</q>
        ) : (
          <button
            type="button"
            className="sv-link"
            onClick={() => {
              hapticSelection();
              showExample(true);
            }}
          >
            {HYBRID.hintExample}
          </button>
        ))}
      <p className="sv-small">{HYBRID.hintOwnWords}</p>
      <button type="button" className="sv-link" onClick={onClose}>
        {HYBRID.hintClose}
      </button>
    </section>
  );
}

interface VoiceComposerRowProps {
  disabled: boolean;
  field: ReactNode;
  sendButton: ReactNode;
  onVoice: (take: VoiceTake) => void;
}

/**
 * The lookup below has no fallback, so each fault the recorder can report needs a text here.
 */
const FAULT_NOTES = {
  short: HYBRID.recordShort,
  denied: HYBRID.recordDenied,
  failed: HYBRID.recordFailed,
};

/** The field with a microphone beside it; while somebody speaks, the recording in its place. */
function VoiceComposerRow({ disabled, field, sendButton, onVoice }: VoiceComposerRowProps) {
  const { supported, stage, fault, elapsed, start, stop, cancel } = useVoiceAnswerRecorder({
    onTake: onVoice,
  });
  // Any stage but idle takes the whole row, the text field and send button included. While the
  // recording is still starting it can be cancelled but not finished.
  if (stage !== "idle") {
    return (
      <div className="sv-recording">
        <span className="sv-talk-composer__clock" role="timer">
          {HYBRID.recording(formatDuration(elapsed))}
        </span>
        <button type="button" className="sv-link" onClick={cancel}>
          {HYBRID.recordCancel}
        </button>
        <button
          type="button"
          className="sv-button sv-button-primary sv-button-md"
          disabled={stage === "starting"}
          onClick={stop}
        >
          {HYBRID.recordDone}
        </button>
      </div>
    );
  }
  // A fault is shown only back in the idle row, above the field, so the person can type instead or
  // try the microphone again.
  return (
    <>
      {fault && (
        <p className="sv-talk-composer__note" role="status">
          <BoundText text={FAULT_NOTES[fault]} />
        </p>
      )}
      <div className="sv-composer-row">
        {field}
        {supported && (
          <button
            type="button"
            aria-label={HYBRID.record}
            disabled={disabled}
            onClick={() => {
              hapticSelection();
              // Or the character would be heard in the recording.
              pauseCurrentVoiceLine();
              start();
            }}
          >
            <Icon name="mic" />
          </button>
        )}
        {sendButton}
      </div>
    </>
  );
}
