/*
 * Shows the next challenge of one trainer in a sheet, with the way to begin an attempt or give a
 * pending one back. The loaded status is overlaid with the last refusal, and the result picks the
 * footer buttons, the shield and the state line. Both actions run through settleInSession and
 * touch no further state when it brings nothing back. A start without a refusal closes the sheet;
 * any other outcome becomes either a notice or a new status. Below that, the whole path is drawn
 * as a strip of small shields.
 */
import { useEffect, useRef, useState } from "react";
import type { ChallengeStatus } from "../../../api/trainers/level-keys";
import { settleInSession } from "../../../core/session/hold-session";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { beginAttempt, giveBackAttempt } from "../attempt";
import {
  CHALLENGE_COPY,
  challengeLevelName,
  challengeStatusLine,
  challengeTitle,
  progressText,
  takesLine,
} from "../challenge-copy";
import type { ChallengePathItem, ChallengeRefusal, TrainerChallengeView } from "../challenges-api";
import { ownVoiceRun } from "../own-voice-runs";
import { ChallengePips, ChallengeShield, shieldState } from "../pictures";
import "../../../ui/kit/Card.css";
import "./ChallengeSheet.css";

interface ChallengeSheetProps {
  open: boolean;
  view: TrainerChallengeView;
  /** The next challenge. */
  item: ChallengePathItem;
  accessToken: string;
  onClose: () => void;
}

/**
 * These two refusals say nothing about the challenge's status, so they are told in words; the
 * other kinds change the status instead.
 */
const NOTICES = { failed: CHALLENGE_COPY.startError, no_content: CHALLENGE_COPY.noContent };

/** A refusal knows better than the view that was loaded before it. */
function statusAfter(refusal: ChallengeRefusal | null, status: ChallengeStatus): ChallengeStatus {
  // Neither a failed start nor missing content moves the challenge, so the loaded status stands.
  if (!refusal || refusal.kind === "failed" || refusal.kind === "no_content") return status;
  // ChallengeStatus has no "done", so a trainer with nothing left to pass is shown as "tomorrow".
  // The remaining kinds carry the same names as the statuses.
  return refusal.kind === "done" ? "tomorrow" : refusal.kind;
}

/** What the challenge asks for, where it stands on the path, and the way into it. */
export function ChallengeSheet({ open, view, item, accessToken, onClose }: ChallengeSheetProps) {
  const { challenge, level } = view;
  const { trainer, next } = challenge;
  const [stage, setStage] = useState<"idle" | "starting" | "giving_back">("idle");
  const [notice, setNotice] = useState<string | null>(null);
  const [refusal, setRefusal] = useState<ChallengeRefusal | null>(null);
  // A ref and not state: the isAwaited callback below outlives the render that made it, and has to
  // read whether the sheet is open at the moment it is called.
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = open;
    return () => {
      isShown.current = false;
    };
  }, [open]);
  // This return has to stay below the hooks, as React needs the same hooks on each render and next
  // can be null for one view and set for another.
  if (!next) return null;

  const status = statusAfter(refusal, next.status);
  // A "pending" refusal may come without an id; then the one from the loaded view is used.
  const refusedId = refusal?.kind === "pending" ? refusal.attemptId : null;
  const pendingId = refusedId ?? next.pendingAttemptId;

  async function begin() {
    setStage("starting");
    setNotice(null);
    // Only a pending attempt is replaced. From "open" this is null even when the view carries an
    // id.
    const replaces = status === "pending" ? pendingId : null;
    const end = await settleInSession(accessToken, () =>
      beginAttempt(accessToken, item, trainer, { replaces, isAwaited: () => isShown.current }),
    );
    if (!end) return;
    // The data of a settled start is a refusal or null; a start that didn't settle counts as
    // "failed".
    const why = end.stage === "ready" ? end.data : { kind: "failed" as const };
    // Null means that the attempt has begun, so the sheet has nothing more to ask.
    if (!why) return onClose();
    setStage("idle");
    // A notice leaves the buttons as they are, so the same press can be tried again. A refusal
    // goes through statusAfter and can swap the whole footer, for example from the start button to
    // the pending pair.
    if (why.kind === "failed" || why.kind === "no_content") setNotice(NOTICES[why.kind]);
    else setRefusal(why);
  }

  async function giveBack() {
    // The request names the attempt by its id, so without one there is nothing to send. The check
    // also narrows the const to a string for the closure below.
    if (!pendingId) return;
    setStage("giving_back");
    setNotice(null);
    const end = await settleInSession(accessToken, () =>
      giveBackAttempt(accessToken, trainer, pendingId),
    );
    if (!end) return;
    setStage("idle");
    // A settled call isn't enough: its data must be truthy too, or the attempt counts as not given
    // back.
    const isDone = end.stage === "ready" && end.data;
    // Dropping the refusal brings back the status and the id of the loaded view. After a failure
    // it is kept, so that the pending buttons stay.
    if (isDone) setRefusal(null);
    setNotice(isDone ? CHALLENGE_COPY.giveBackDone : CHALLENGE_COPY.startError);
  }

  // Days in a row add up by themselves.
  const canBegin = status === "open" && item.mechanic === "takes";
  // The drum wording is for the trainer keyed "trainer" alone, and there only for challenges that
  // ownVoiceRun doesn't know.
  const isSpun = trainer === "trainer" && !ownVoiceRun(item.id);
  const startLabel = isSpun ? CHALLENGE_COPY.spin : CHALLENGE_COPY.begin;
  const isStarting = stage === "starting";
  // Days in a row win over passes in a row when both are there; the small text next to the count
  // makes the same choice by next.streak.
  const progress = next.streak ?? next.inARow;
  // The overlaid status replaces the loaded one, so a refusal with "tomorrow" changes this line
  // though the view still says "open".
  const stateLine = challengeStatusLine({ ...next, status }, level);

  return (
    <Sheet
      open={open}
      title={challengeTitle(item.targetLevel)}
      className="sv-challenge-sheet sv-sheet-festive"
      onClose={onClose}
      footer={
        canBegin ? (
          <Button
            variant="gold"
            full
            size="lg"
            haptic={false}
            disabled={isStarting}
            onClick={begin}
          >
            {isStarting ? CHALLENGE_COPY.starting : startLabel}
          </Button>
        ) : status === "pending" ? (
          <>
            <Button full size="lg" haptic={false} loading={isStarting} onClick={begin}>
              {CHALLENGE_COPY.record}
            </Button>
            <Button
              variant="ghost"
              full
              disabled={isStarting}
              loading={stage === "giving_back"}
              onClick={giveBack}
            >
              {CHALLENGE_COPY.giveBack}
            </Button>
          </>
        ) : (
          <Button variant="secondary" full size="lg" onClick={onClose}>
            {CHALLENGE_COPY.next}
          </Button>
        )
      }
    >
      <div data-hue={TRAINER_HUE[trainer]} data-challenge-sheet={trainer}>
        <header>
          <ChallengeShield state={shieldState(status)} size={88} eager />
          <h3 className="sv-title">
            <BoundText text={item.name} />
          </h3>
          {item.task && (
            <p>
              <BoundText text={item.task} />
            </p>
          )}
          {progress && (
            <p className="sv-challenge-count">
              <b>{progressText(progress)}</b> <ChallengePips progress={progress} />{" "}
              <small>{next.streak ? "дней подряд" : "подряд"}</small>
            </p>
          )}
        </header>
        {item.conditions.length > 0 && (
          <section className="sv-card" aria-label={CHALLENGE_COPY.toPass}>
            <h4 className="sv-eyebrow">{CHALLENGE_COPY.toPass}</h4>
            <ul>
              {item.conditions.map((condition) => (
                <li key={condition}>
                  <BoundText text={condition} />
                </li>
              ))}
            </ul>
            <p className="sv-small">
              {item.mechanic === "streak"
                ? CHALLENGE_COPY.streakLine
                : `${CHALLENGE_COPY.oncePerDay} · ${takesLine(item.takes)}`}
            </p>
          </section>
        )}
        {stateLine && (
          <p className="sv-challenge-sheet__state" data-challenge-state={status}>
            {status === "soon" && <b>{CHALLENGE_COPY.soon}. </b>}
            <BoundText text={stateLine} />
          </p>
        )}
        <p role="status" className="sv-challenge-sheet__state">
          {notice && <BoundText text={notice} />}
        </p>
        <PathStrip items={challenge.challenges} />
      </div>
    </Sheet>
  );
}

/** The trainer's challenges from the first to the last. */
const PathStrip = ({ items }: { items: readonly ChallengePathItem[] }) => (
  <ol className="sv-challenge-path" aria-label="Испытания тренажёра">
    {items.map(({ id, targetLevel, name, path, live }) => {
      const isPassed = path === "passed" || path === "reached";
      // A next challenge that isn't live is drawn as locked, yet keeps aria-current, as it is
      // still the current step.
      const isOpen = path === "next" && live;
      const level = challengeLevelName(targetLevel);
      // The visible level is hidden from screen readers because the hidden text starts with the
      // same level and adds the name and the state.
      return (
        <li key={id} data-path={path} aria-current={path === "next" ? "step" : undefined}>
          <ChallengeShield state={isPassed ? "passed" : isOpen ? "open" : "locked"} size={36} />
          <span aria-hidden="true">{level}</span>
          <span className="sv-sr-only">
            {`${level}: ${name}${isPassed ? ", пройдено" : ""}${live ? "" : ", скоро"}`}
          </span>
        </li>
      );
    })}
  </ol>
);
