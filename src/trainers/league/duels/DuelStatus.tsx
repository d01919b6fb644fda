/*
 * Shows a duel while no round is being played, and offers at most one main step. DuelStatus first
 * decides whether the person has a part in it yet: an open duel without an attempt is a challenge
 * or one not started, and the rest goes to OwnDuel. There, Progress explains the wait or the end
 * in words while nextStep picks the matching button. Both ask canStartRound with the same `now`,
 * so the text and the button change together as the clock ticks.
 */
import type { ReactNode } from "react";
import { DEFAULT_NICKNAME } from "../../../api/trainers/league-nickname";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { shareLink } from "../../../ui/share/share-channels";
import { DuelResult } from "./DuelResult";
import { DuelSafety } from "./DuelSafety";
import type { AnyDuelView } from "./duel-api";
import {
  DUEL_COPY,
  DUEL_GAME_RULES,
  duelOpponentName,
  duelRefusalText,
  formatDuelScore,
  formatTimeLeft,
  isBotDuel,
  isFriendDuel,
} from "./duel-copy";
import { canStartRound, secondsToStart } from "./round-time";
import "./DuelStatus.css";

export interface DuelStatusProps {
  token: string;
  duel: AnyDuelView;
  /**
   * The server's time at this render. The parent has to keep rendering with a fresh value, or the
   * time left stands still.
   */
  now: number;
  busy: boolean;
  notice: string | null;
  bar: ReactNode;
  onAccept: () => void;
  onResume: () => void;
  onRematch: () => void;
  onClose: () => void;
  onFindOpponent?: () => void;
  onOpenDuel: (id: string) => void;
  onToast: (text: string) => void;
}

export function DuelRulesList({ game }: { game: string }) {
  // An unknown game has no entry, and the component then draws nothing.
  const rules = DUEL_GAME_RULES[game]?.rules;
  return (
    rules && (
      <ol className="sv-card sv-duel-rules">
        {rules.map((rule) => (
          <li key={rule}>
            <span>
              <BoundText text={rule} />
            </span>
          </li>
        ))}
      </ol>
    )
  );
}

/**
 * The paragraph stays in the page even when empty, because screen readers announce a change inside
 * a status region more reliably than a region that appears with its text.
 */
export const DuelNotice = ({ text }: { text: string | null }) => (
  <p className="sv-duel-notice" role="status">
    {text && <BoundText text={text} />}
  </p>
);

/** How a duel stands while nobody plays, and what one can do next. */
export function DuelStatus(props: DuelStatusProps) {
  const { duel } = props;
  // Closed duels come here even without an attempt, for instance a challenge that expired before
  // it was accepted.
  if (duel.status !== "open" || duel.attempt) return <OwnDuel {...props} />;
  return isFriendDuel(duel) ? <Challenge {...props} /> : <NotStarted {...props} />;
}

const NotStarted = ({ duel, bar, notice }: DuelStatusProps) => (
  <DetailFrame bar={bar} eyebrow={duelOpponentName(duel)} title={DUEL_COPY.opponentReady}>
    <p>{DUEL_COPY.notStarted}</p>
    <DuelNotice text={notice} />
  </DetailFrame>
);

/** A friend has sent it. */
function Challenge({ duel, now, busy, notice, bar, onAccept }: DuelStatusProps) {
  const { accept } = duel;
  // Has a value only when the server says no and gives a reason. If `accept` is missing the button
  // stays, and the server decides when it is pressed.
  const refusal = accept?.ok === false && accept.refusal;
  return (
    <DetailFrame
      bar={bar}
      eyebrow={formatTimeLeft(duel.expiresAt, now)}
      title={DUEL_COPY.invitedBy(duelOpponentName(duel) ?? DEFAULT_NICKNAME)}
      action={
        !refusal && (
          <Button size="lg" full loading={busy} onClick={onAccept}>
            {DUEL_COPY.accept}
          </Button>
        )
      }
    >
      <DuelRulesList game={duel.game} />
      <p className="sv-small">
        <BoundText text={DUEL_COPY.startLead} />
      </p>
      {refusal && <p>{duelRefusalText(refusal)}</p>}
      <DuelNotice text={notice} />
    </DetailFrame>
  );
}

function OwnDuel(props: DuelStatusProps) {
  const { token, duel, now, notice, bar } = props;
  const { attempt, round, status, you, opponent } = duel;
  const name = duelOpponentName(duel) ?? DEFAULT_NICKNAME;
  // Only these two games have a length known from the round: a story of six turns gives 6. For the
  // others the score is shown without a total.
  const total =
    round?.game === "story"
      ? round.turns.length
      : round?.game === "device"
        ? round.items.length
        : undefined;
  // The status alone is not enough, as DuelResult would show a missing result as a defeat.
  const isFinished = status === "finished" && duel.result;
  // The attempt was issued but never sent, and the time to begin it has run out. A null attempt is
  // not a missed one.
  const isMissed = attempt !== null && !attempt.submitted && !canStartRound(duel, now);
  // Needs a real opponent and a viewer who is one of the two sides; there is nobody to hide or
  // report when the opponent is a bot.
  const hasSafety = opponent && !isBotDuel(duel) && you.side;
  return (
    <DetailFrame bar={bar} action={nextStep(props)}>
      {isBotDuel(duel) && <p className="sv-eyebrow">{duelOpponentName(duel)}</p>}
      {isFinished ? (
        <DuelResult duel={duel} name={name} total={total} />
      ) : (
        <Card tone="raised" className="sv-duel-own">
          <p className="sv-eyebrow">{DUEL_COPY.yourScore}</p>
          <strong>
            {attempt?.submitted ? formatDuelScore(duel.game, attempt.score, total) : "—"}
          </strong>
          {isMissed && status === "open" && <Line text={DUEL_COPY.timeOver} />}
          <Progress duel={duel} now={now} name={name} />
        </Card>
      )}
      <DuelNotice text={notice} />
      {hasSafety && <DuelSafety token={token} duelId={duel.id} />}
    </DetailFrame>
  );
}

const Line = ({ text }: { text: string }) => (
  <p>
    <BoundText text={text} />
  </p>
);

/** What the duel waits for, or why it has ended without a result. */
function Progress({ duel, now, name }: { duel: AnyDuelView; now: number; name: string }) {
  const { status, attempt, opponentAttempt, you } = duel;
  if (status === "cancelled") return <Line text={DUEL_COPY.cancelled} />;
  if (status === "expired") return <Line text={expiredText(duel)} />;
  // A finished duel that came without a result gets no explanation, just the card with the
  // person's own score.
  if (status !== "open") return null;

  // Comes before the texts about the opponent: as long as one's own round can be begun, that is
  // the more urgent news.
  if (!attempt?.submitted && canStartRound(duel, now)) {
    return <Line text={DUEL_COPY.resumeNote(secondsToStart(duel, now))} />;
  }
  const left = formatTimeLeft(duel.expiresAt, now);
  // The challenger has played and nobody has taken the link yet, so there is no name to wait for.
  // nextStep shows the share button under the same condition.
  if (isFriendDuel(duel) && you.side === "challenger" && !duel.opponent) {
    return (
      <>
        <h3>{DUEL_COPY.shareTitle}</h3>
        <Line text={left} />
      </>
    );
  }
  // Started but not sent. If the opponent has not begun, or has sent already, the general text
  // about waiting is used.
  const isPlaying = opponentAttempt?.started && !opponentAttempt.submitted;
  const others = isPlaying ? DUEL_COPY.friendPlaying(name) : DUEL_COPY.waitingFor(name);
  return <Line text={`${isBotDuel(duel) ? DUEL_COPY.botCounting : others} · ${left}`} />;
}

function expiredText(duel: AnyDuelView): string {
  // The order matters: the later texts speak of a challenge between friends, and the last two only
  // to the person who sent it.
  if (!isFriendDuel(duel)) return DUEL_COPY.endedWithoutResult;
  if (duel.you.side !== "challenger") return DUEL_COPY.expiredOpponent;
  const { attempt } = duel;
  // Missed in two ways: the round was never sent, or it was sent and the score says
  // "not_finished". Without any attempt this is null, and the challenger gets the other text.
  const isMissed = attempt && (!attempt.submitted || attempt.score?.reason === "not_finished");
  return isMissed ? DUEL_COPY.expiredMissed : DUEL_COPY.expiredChallenger;
}

/** The one button under the card, if there is something to do. */
function nextStep({ duel, now, busy, ...on }: DuelStatusProps): ReactNode {
  const { status, attempt, rematch, you, opponent } = duel;
  if (status === "open") {
    // The same test as in Progress, so the button appears together with the countdown and goes
    // with it.
    if (!attempt?.submitted && canStartRound(duel, now)) {
      return (
        <Button size="lg" full loading={busy} onClick={on.onResume}>
          {DUEL_COPY.resume}
        </Button>
      );
    }
    // After one's own round there is nothing to press unless the link still has to reach a friend.
    // False is returned then, which React draws as nothing.
    const waitsForFriend = isFriendDuel(duel) && you.side === "challenger" && !opponent;
    return waitsForFriend && <ShareButton duel={duel} onToast={on.onToast} />;
  }
  if (status !== "finished" || !duel.result) return null;
  // A duel from the search leads to the next search. While the server finds no opponents the
  // callback is absent, and the same button closes the screen instead.
  if (!isFriendDuel(duel)) {
    return (
      <Button size="lg" full onClick={on.onFindOpponent ?? on.onClose}>
        {on.onFindOpponent ? DUEL_COPY.findOpponent : DUEL_COPY.done}
      </Button>
    );
  }
  if (!rematch) return null;
  const { duelId, ok } = rematch;
  // An existing rematch comes before `ok`: the friend may have asked first, and opening that duel
  // avoids creating a second one.
  if (duelId) {
    return (
      <Button variant="secondary" size="lg" full onClick={() => on.onOpenDuel(duelId)}>
        {DUEL_COPY.openRematch}
      </Button>
    );
  }
  // With neither an id nor permission, `ok` is false and no button is drawn.
  return (
    ok && (
      <Button size="lg" full loading={busy} onClick={on.onRematch}>
        {DUEL_COPY.rematch}
      </Button>
    )
  );
}

function ShareButton({ duel, onToast }: Pick<DuelStatusProps, "duel" | "onToast">) {
  async function share() {
    const text = DUEL_COPY.shareText(duel.gameTitle);
    // Only copying needs a word from the app, since nothing on the screen shows it. Any other
    // outcome of shareLink passes without a toast.
    if ((await shareLink({ url: duel.link, text })) === "copied") onToast(DUEL_COPY.shared);
  }
  return (
    <Button size="lg" full icon="share" onClick={() => void share()}>
      {DUEL_COPY.share}
    </Button>
  );
}
