/*
 * Lays a talk out as a list: the person's answers with their verdicts, the character's lines, and
 * the outcome. Each line has a key that ties the rest to it: which voice starts by itself, where
 * answers that didn't count are put, and where the notice about extra turns goes. Without memory
 * the character's lines are plain bubbles. With it each one passes through spokenLine, which picks
 * the wording and the audio for the player.
 */
import type { DialogRun } from "../../../api/schemas/dialogs";
import type { ManipulationTactic } from "../../../api/schemas/manipulation-tactic";
import { hapticSelection } from "../../../core/bridge/haptics";
import { BoundText } from "../../../ui/kit/BoundText";
import { useBrandArt } from "../../../ui/switches/switches";
import { DIALOGS_COPY } from "../dialogs-copy";
import { type ConversationLine, outcomeKey } from "../model/conversation";
import { currentLineKey, type DialogHold, type DialogMemory } from "../model/memory";
import { VoiceLinePlayer } from "./VoiceLinePlayer";
import { hybridLineAudio, recordedLineAudio, type VoiceLineAudio } from "./voice-line";
import "../../../ui/patterns/Chat.css";

const COPY = DIALOGS_COPY.dialog;

interface ConversationProps {
  run: DialogRun;
  lines: readonly ConversationLine[];
  /** Only in the hybrid mode, where the character is heard. */
  memory?: DialogMemory;
  /**
   * Cards by hook code; a hook without one can't be opened.
   */
  hooks: Readonly<Record<string, ManipulationTactic>>;
  /**
   * The key of the line or hold whose voice starts by itself; null when none should.
   */
  autoplayKey: string | null;
  isThinking: boolean;
  onOpenHook: (card: ManipulationTactic) => void;
}

export function Conversation(props: ConversationProps) {
  const { run, lines, memory, hooks, autoplayKey, isThinking, onOpenHook } = props;
  // Compared by identity below, so the tip stands under the newest answer and leaves the older
  // ones when another is given.
  const lastAnswer = lines.findLast(({ kind }) => kind === "person");

  /** What the character says, as a bubble or as a voice. */
  const speak = (key: string, text: string) => {
    if (!memory) return <p className="sv-bubble">{text}</p>;
    // The key picks the entry in memory; the text given here is the last resort when no other
    // wording is found.
    const spoken = spokenLine(run, memory, key, text);
    return <VoiceLinePlayer key={key} id={key} autoPlay={autoplayKey === key} {...spoken} />;
  };

  return (
    <ol className="sv-chat sv-talk-run__lines" aria-live="polite">
      {lines.map((line) => {
        // With low confidence the strategy's title is worded as a near match rather than stated
        // outright.
        if (line.kind === "person") {
          return (
            <li key={line.key} className="is-own">
              <p className="sv-bubble is-own">{line.said}</p>
              <p className="sv-talk-run__verdict">
                <span className="sv-chip">
                  {line.lowConfidence ? COPY.near(line.strategyTitle) : line.strategyTitle}
                </span>{" "}
                <BoundText text={line.verdict} />
              </p>
              {memory && line === lastAnswer && <NextTime run={run} hooks={hooks} />}
            </li>
          );
        }
        if (line.kind === "outcome") {
          return (
            <li key={line.key}>
              <Remark text={line.remark} />
              {speak(line.key, line.finalLine)}
              <p className="sv-talk-run__outcome">
                {COPY.outcome}: <b>{line.title}</b>
              </p>
            </li>
          );
        }
        // What remains is a line of the character. Answers that didn't count are not among the
        // lines, as they come from memory, so they are hung under the line whose key matches their
        // afterKey, in the order memory has them.
        return (
          <li key={line.key}>
            <Remark text={line.remark} />
            {speak(line.key, line.line)}
            {line.hook && (
              <Hook title={line.hook.title} card={hooks[line.hook.code]} onOpen={onOpenHook} />
            )}
            {memory?.holds.map(
              (hold, index) =>
                hold.afterKey === line.key && (
                  <HoldLines
                    // biome-ignore lint/suspicious/noArrayIndexKey: two in a row have the same key, and none moves
                    key={index}
                    id={`${hold.key}-${index}`}
                    hold={hold}
                    name={run.character.name}
                    autoPlay={autoplayKey === hold.key}
                  />
                ),
            )}
            {memory?.secretAt === line.key && <SecretTurnsNotice memory={memory} />}
          </li>
        );
      })}
      {isThinking && (
        <li className="sv-typing" role="status">
          {COPY.thinking}
          <span className="sv-dots" aria-hidden="true">
            <i />
            <i />
            <i />
          </span>
        </li>
      )}
    </ol>
  );
}

/** The server may have said the line in other words than the scenario has. */
function spokenLine(
  run: DialogRun,
  { lines }: DialogMemory,
  key: string,
  text: string,
): { text: string; audio: VoiceLineAudio | null } {
  // The server's wording for this run comes first. Failing that, the current node or the outcome
  // may supply its line with recorded audio.
  const line = lines[key];
  if (line) return { text: line.text, audio: hybridLineAudio(line) };
  const { node, outcome } = run;
  // The run's node is only the current one, so the key has to match; otherwise an older line would
  // be shown with the words and voice of the newest.
  if (node && key === currentLineKey(run))
    return { text: node.line, audio: recordedLineAudio(node) };
  if (outcome && key === outcomeKey(outcome.id)) {
    return { text: outcome.finalLine, audio: recordedLineAudio(outcome) };
  }
  // An older line that memory doesn't hold keeps its text but has no audio.
  return { text, audio: null };
}

const Remark = ({ text }: { text: string | null }) =>
  text && (
    <p className="sv-talk-run__remark">
      <BoundText text={text} />
    </p>
  );

interface HookProps {
  title: string;
  /** What explains it; without it the hook is only named. */
  card?: ManipulationTactic;
  /**
   * Called only when there is a card, so the receiver needs no check for a missing one.
   */
  onOpen: (card: ManipulationTactic) => void;
}

function Hook({ title, card, onOpen }: HookProps) {
  const text = `${COPY.hook}: ${title}`;
  // Plain text instead of a button, so nothing invites a press that would open nothing.
  if (!card) return <p className="sv-talk-run__hook">{text}</p>;
  return (
    <button
      type="button"
      className="sv-talk-run__hook"
      aria-haspopup="dialog"
      onClick={() => {
        hapticSelection();
        onOpen(card);
      }}
    >
      <span aria-hidden="true">?</span>
      {text}
    </button>
  );
}

/** How the last hook could have been answered. */
function NextTime({ run, hooks }: Pick<ConversationProps, "run" | "hooks">) {
  // Undefined before the first answer, and then there is no tip.
  const last = run.turns.at(-1);
  // Three things must hold: the last turn had a hook, the answer to it wasn't firm, and the hook's
  // code has a card. After a firm answer there is nothing to suggest.
  const card = last?.hook && last.answer.strategy !== "firm" && hooks[last.hook.code];
  if (!card) return null;
  return <p className="sv-talk-run__note">{DIALOGS_COPY.hybrid.nextTime(card.howToAnswer)}</p>;
}

interface HoldLinesProps {
  /** Unique on the page. */
  id: string;
  /**
   * Its redirect may be missing; then only the dimmed answer and the reason are shown.
   */
  hold: DialogHold;
  name: string;
  autoPlay: boolean;
}

/** An answer that didn't count, and how the character comes back to the matter. */
function HoldLines({ id, hold, name, autoPlay }: HoldLinesProps) {
  const { said, reason, redirect } = hold;
  // Any reason but "nonsense" is worded as off topic, so a new reason would get that text until it
  // has one of its own.
  const { nonsense, offTopic } = DIALOGS_COPY.hybrid;
  return (
    <>
      <p className="sv-bubble is-own is-dimmed">{said}</p>
      <p className="sv-talk-run__note is-own">
        {reason === "nonsense" ? nonsense : offTopic(name)}
      </p>
      {redirect && (
        <VoiceLinePlayer
          id={`${id}-redirect`}
          text={redirect.text}
          audio={hybridLineAudio(redirect)}
          autoPlay={autoPlay}
        />
      )}
    </>
  );
}

/** Before the server has said how many there are. */
const USUAL_SECRET_TURNS = 5;

function SecretTurnsNotice({ memory: { counter } }: { memory: DialogMemory }) {
  // Also decides about the title: beside the picture it loses everything up to and including its
  // first space. A title without a space stays whole, since indexOf gives -1 and the slice then
  // starts at 0.
  const hasArt = useBrandArt();
  const { secretTitle, secretText } = DIALOGS_COPY.hybrid;
  // The extra turns are what the limit has grown by: a maxTurns of 12 over a base of 8 gives 4.
  // The floor of 1 keeps the text from announcing none, or fewer than none, when the two are equal
  // or reversed.
  const turns = counter ? Math.max(1, counter.maxTurns - counter.baseMaxTurns) : USUAL_SECRET_TURNS;
  return (
    <div className="sv-notice is-hue sv-talk-run__secret" role="status">
      {hasArt && (
        <img src="/dialogs/secret-unlocked.webp" alt="" width={32} height={32} draggable={false} />
      )}
      <p>
        <b>{hasArt ? secretTitle.slice(secretTitle.indexOf(" ") + 1) : secretTitle}</b>
        <span>
          <BoundText text={secretText(turns)} />
        </span>
      </p>
    </div>
  );
}
