/*
 * Draws the end of a duel: a title from the result, two steps with the scores, and the answers of
 * the round when the server sent them. DuelResult picks the winner and passes the person's own
 * score on twice, to the step and to RoundAnswers. RoundAnswers chooses a layout by game and marks
 * each answer from the score's `detail`. That field has no fixed shape, so small helpers check it
 * before use, and a missing or odd value shows as no mark instead of throwing.
 */
import type { DuelAttemptScore, DuelRound } from "../../../api/schemas/duels";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import type { AnyDuelView } from "./duel-api";
import {
  DEVICE_COPY,
  DUEL_COPY,
  duelOpponentName,
  duelScoreParts,
  formatDuelScore,
  isBotDuel,
  TONGUE_COPY,
} from "./duel-copy";
import "../../../ui/patterns/Duel.css";
import "./DuelResult.css";

interface DuelResultProps {
  duel: AnyDuelView;
  name: string;
  /** Turns or lines of the round, where it has a fixed number. */
  total?: number;
}

/** Who won, both scores on their steps, and the round with its answers. */
export function DuelResult({ duel, name, total }: DuelResultProps) {
  // Expects a duel that has a result. With null both fields are undefined, and the code below
  // would read that as a loss, so the caller has to check first, as OwnDuel does.
  const { outcome, youWon } = duel.result ?? {};
  const own = duel.attempt?.score;
  const isTie = outcome === "tie";
  const lost = isBotDuel(duel) ? DUEL_COPY.lostToBot : DUEL_COPY.lost(name);
  // The tie is asked first: `youWon` is not true in a tie, and the title would otherwise announce
  // a defeat.
  const title = isTie ? DUEL_COPY.tie : youWon ? DUEL_COPY.won : lost;
  return (
    <>
      <h2 className="sv-podium-title">
        <BoundText text={title} />
      </h2>
      <div className="sv-duel sv-podium">
        <Step
          name={DUEL_COPY.you}
          game={duel.game}
          score={own}
          total={total}
          isFirst={!!youWon}
          isOwn
        />
        <Step
          name={duelOpponentName(duel) ?? name}
          game={duel.game}
          score={duel.opponentAttempt?.score}
          total={total}
          isFirst={!isTie && !youWon}
        />
      </div>
      {duel.round && <RoundAnswers round={duel.round} score={own} />}
    </>
  );
}

interface StepProps {
  name: string;
  game: string;
  /**
   * Null, absent and `counted: false` are treated alike: the step shows 0.
   */
  score?: DuelAttemptScore | null;
  total?: number;
  isFirst: boolean;
  isOwn?: boolean;
}

function Step({ name, game, score, total, isFirst, isOwn }: StepProps) {
  // A counted score gives a number and its unit. Otherwise there is only "0" and `unit` stays
  // undefined, so the small text falls back to formatDuelScore. A leading "0 · " is cut from that
  // text, because the zero already stands in bold: "0 · reason" becomes "reason".
  const [number, unit] = score?.counted ? duelScoreParts(game, score.score, total) : ["0"];
  return (
    <div className={isFirst ? "is-winner" : undefined}>
      {isOwn && (
        <img
          src={`/trainers/reel/mascot-${isFirst ? "cheer" : "ready"}.webp`}
          alt=""
          width={112}
          height={112}
        />
      )}
      <small className="sv-podium__name">{name}</small>
      <b>{number}</b> <small>{unit ?? formatDuelScore(game, score).replace(/^0 · /, "")}</small>
    </div>
  );
}

function RoundAnswers({ round, score }: { round: DuelRound; score?: DuelAttemptScore | null }) {
  // Without a score the answers are still listed, and every mark reads as not achieved.
  const detail = score?.detail ?? {};
  switch (round.game) {
    // The word list may be absent while the heading is still known, so only the list is
    // conditional.
    case "synonyms":
      return (
        <section className="sv-card sv-duel-words">
          <h3>
            <BoundText text={DUEL_COPY.synonymsRound(round.word, round.letter)} />
          </h3>
          {round.synonyms && (
            <ul aria-label={DUEL_COPY.listTitle}>
              {round.synonyms.map((word) => {
                // `matched` comes from the person's own score, so the ticks show which words of
                // the full list they found.
                const isHit = includes(detail.matched, word);
                return (
                  <li key={word} className={isHit ? "is-hit" : undefined}>
                    {isHit && <Icon name="check" size={16} />}
                    {word}
                  </li>
                );
              })}
            </ul>
          )}
        </section>
      );
    case "device":
      return (
        <ol className="sv-card sv-duel-keys">
          {round.items.map(({ key, line, options, answer }, index) => {
            // Undefined if no option carries the id in `answer`; the line then appears without its
            // solution.
            const right = options.find(({ id }) => id === answer);
            return (
              <li key={key}>
                <span>
                  <BoundText text={line} />
                </span>
                {right && <b className="sv-duel-keys__answer">{DEVICE_COPY.answer(right.title)}</b>}
                <Mark
                  isOn={isTrueAt(detail.answers, index)}
                  names={[DEVICE_COPY.right, DEVICE_COPY.wrong]}
                />
              </li>
            );
          })}
        </ol>
      );
    // Marks are matched by position: the turn at index 2 takes `detail.turns[2]`, so both lists
    // have to keep the same order.
    case "story":
      return (
        <ol className="sv-card sv-duel-keys">
          {round.turns.map(({ letter, fragment }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: turns have no other name
            <li key={index}>
              {`${letter} · ${fragment}`}
              <Mark
                isOn={isTrueAt(detail.turns, index)}
                names={[DUEL_COPY.counted, DUEL_COPY.notCounted]}
              />
            </li>
          ))}
        </ol>
      );
    case "tongue": {
      // Both numbers must be present. With just one of them the sentence would have a hole, so it
      // is left out.
      const { matched, expected } = detail;
      return (
        <section className="sv-card sv-duel-words">
          <h3>
            <BoundText text={round.text} />
          </h3>
          {typeof matched === "number" && typeof expected === "number" && (
            <p>{TONGUE_COPY.matched(matched, expected)}</p>
          )}
        </section>
      );
    }
  }
}

/**
 * Strict equality, with no trimming or change of case: the server's two lists have to spell a word
 * in the same way to give a hit.
 */
const includes = (list: unknown, word: string) =>
  Array.isArray(list) && list.some((one) => one === word);
/**
 * An index past the end gives undefined, which is not true, so a round broken off after two
 * answers shows the rest as missed.
 */
const isTrueAt = (list: unknown, index: number) => Array.isArray(list) && list[index] === true;

/**
 * The sign is hidden from screen readers and the words are hidden from sight, so each reader gets
 * the outcome once. The first name is for a hit and the second for a miss.
 */
const Mark = ({ isOn, names: [on, off] }: { isOn: boolean; names: [string, string] }) => (
  <>
    <i className={classNames("sv-duel-tick", !isOn && "is-none")} aria-hidden="true">
      {isOn ? <Icon name="check" size={16} /> : "—"}
    </i>
    <span className="sv-sr-only">{isOn ? on : off}</span>
  </>
);
