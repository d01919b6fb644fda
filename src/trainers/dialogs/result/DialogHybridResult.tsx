/*
 * Shows the result of a talk, from waiting for its analysis to the scored page. The outer
 * component loads the analysis and builds the header; the inner view then derives the voice
 * report, the total score and the early end, and hands them to the cards. The analysis supplies
 * what was said, while the memory supplies the voice answers, the hidden part and the feedback
 * already sent. The score is worked out on each render and not stored, and the only state kept
 * here is which fold is open. Replaying, going on and feedback leave through callbacks.
 */
import { type ReactNode, useId, useState } from "react";
import type { DialogAnalysis, DialogRun } from "../../../api/schemas/dialogs";
import { hapticSelection } from "../../../core/bridge/haptics";
import { ScoreRing } from "../../../results/frame/ScoreRing";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import type { IconName } from "../../../ui/icons/icon-name";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { DIALOGS_COPY } from "../dialogs-copy";
import type { EarlyEnd } from "../dialogs-session";
import type { DialogMemory } from "../model/memory";
import {
  contentScore,
  type HybridScore,
  hybridScore,
  resultMiss,
  resultWins,
  type VoiceDeliveryReport,
  voiceDelivery,
} from "../model/score";
import { DialogViewHeader, type DialogViewProps } from "../pieces";
import { AnalysisWait } from "./AnalysisWait";
import { FeedbackCard } from "./FeedbackCard";
import { Motive, SkillScores, TurnRecords } from "./turn-records";
import { useDialogAnalysis } from "./use-dialog-analysis";
import "../../../ui/patterns/Countdown.css";
import "../../../ui/patterns/Notice.css";
import "./result.css";

const COPY = DIALOGS_COPY.hybrid.result;

interface DialogHybridResultProps extends DialogViewProps {
  token: string;
  run: DialogRun;
  /**
   * Kept on the client beside the run. It fills in what the analysis doesn't hold, so it has to
   * belong to the same run.
   */
  memory: DialogMemory;
  /** A run is about to begin. */
  busy: boolean;
  /**
   * Gets the node to replay from, not the turn number that the button shows.
   */
  onReplay: (nodeId: string) => void;
  /**
   * Gets the total shown on the ring, and null for early if the talk wasn't cut short.
   */
  onNext: (score: number, early: EarlyEnd | null) => void;
  /** The person's own score has arrived. */
  onFeedback: (score: number) => void;
}

/** What became of a talk that could be held aloud. */
export function DialogHybridResult(props: DialogHybridResultProps) {
  const { token, run, showInlineBack, onBack } = props;
  // Everything but the analysis goes on to AnalysisWait as its props, so a field added to the
  // hook's state reaches it too.
  const { analysis, ...wait } = useDialogAnalysis(token, run.runId);
  // Built once for both branches, so the title and the way back stay the same when the analysis
  // arrives.
  const head = (
    <DialogViewHeader
      eyebrow={run.title}
      title={COPY.title}
      showInlineBack={showInlineBack}
      onBack={onBack}
    />
  );
  if (analysis) return <HybridResultView {...props} analysis={analysis} head={head} />;
  return (
    <DetailFrame hue="persuasion">
      {head}
      <AnalysisWait {...wait} onBack={onBack} />
    </DetailFrame>
  );
}

interface HybridResultViewProps extends DialogHybridResultProps {
  analysis: DialogAnalysis;
  head: ReactNode;
}

function HybridResultView(props: HybridResultViewProps) {
  const { analysis, memory, head, busy, onReplay, onNext } = props;
  // Null when the voice answers don't give a report. The null is passed on to hybridScore and to
  // the voice card, and each has its own way of showing it.
  const delivery = voiceDelivery(memory.voice);
  const score = hybridScore(contentScore(analysis), delivery);
  // Used twice: the score card explains it here, and onNext takes it to the following step.
  const early = earlyEndOf(analysis, memory);
  // An empty list drops the whole card, title included.
  const wins = resultWins(analysis);
  return (
    <DetailFrame
      hue="persuasion"
      action={
        <Button full size="lg" onClick={() => onNext(score.total, early)}>
          {COPY.next}
        </Button>
      }
    >
      {head}
      <HybridScoreCard score={score} outcomeTitle={analysis.outcome.title} early={early} />
      {wins.length > 0 && (
        <section className="sv-card sv-moments">
          <MomentsTitle isGood text={COPY.wins} />
          <ul>
            {wins.map(({ turn, verdict, quote }) => (
              <li key={turn}>
                <BoundText text={verdict} />
                {quote && <q>{quote}</q>}
              </li>
            ))}
          </ul>
        </section>
      )}
      <Turnabout analysis={analysis} busy={busy} onReplay={onReplay} />
      <HybridVoiceCard delivery={delivery} voiceAnswers={memory.voice.length} />
      {memory.secretAt && (
        <p className="sv-notice is-hue">
          <img
            src="/dialogs/secret-unlocked.webp"
            alt=""
            width={32}
            height={32}
            draggable={false}
          />
          <span>{COPY.secret}</span>
        </p>
      )}
      <Folds analysis={analysis} busy={busy} onReplay={onReplay} />
      <FeedbackCard
        token={props.token}
        runId={analysis.runId}
        sent={memory.feedback}
        onSent={props.onFeedback}
      />
    </DetailFrame>
  );
}

/**
 * The reason in the analysis goes before the one in memory, which serves when the analysis has
 * none. Without either the result is null. The turn is that of the last analysed one, so turns
 * ending in 4 give 4, and an empty list gives 0.
 */
function earlyEndOf({ earlyEnd, turns }: DialogAnalysis, memory: DialogMemory): EarlyEnd | null {
  const reason = earlyEnd ?? memory.earlyEnd;
  return reason && { reason, turn: turns.at(-1)?.turn ?? 0 };
}

interface HybridScoreCardProps {
  score: HybridScore;
  outcomeTitle: string;
  early: EarlyEnd | null;
}

/**
 * A null delivery means there was no voice to score, so words take the place of the bar: a bar at
 * 0 would read as a bad result. The note about the text basis depends on the score's own basis
 * field, not on that null.
 */
function HybridScoreCard({ score, outcomeTitle, early }: HybridScoreCardProps) {
  const { total, content, delivery, basis } = score;
  return (
    <section className="sv-debrief" aria-label={`${COPY.title}: ${total} ${COPY.of}`}>
      <ScoreRing score={total} animate unit={COPY.of} />
      <div>
        <p className="sv-debrief__outcome">
          {COPY.outcomeLabel} <b>{outcomeTitle.toLowerCase()}</b>
        </p>
        <dl>
          <ScoreBar label={COPY.said} value={content} />
          {delivery === null ? (
            <div>
              <dt>{COPY.sounded}</dt>
              <dd className="is-text">{COPY.byText}</dd>
            </div>
          ) : (
            <ScoreBar label={COPY.sounded} value={delivery} />
          )}
        </dl>
      </div>
      {early && (
        <p className="sv-small">
          <BoundText text={COPY.earlyEnd(early.reason, early.turn)} />
        </p>
      )}
      {basis === "text" && (
        <p className="sv-small">
          <BoundText text={COPY.byTextNote} />
        </p>
      )}
    </section>
  );
}

/**
 * The number is both printed and used as a width, so it has to be on a scale of 100: 72 sets --v
 * to 72%. The cast is there because React's style type doesn't know custom properties.
 */
const ScoreBar = ({ label, value }: { label: string; value: number }) => (
  <div>
    <dt>{label}</dt>
    <dd>
      <span className="sv-countdown" style={{ "--v": `${value}%` } as React.CSSProperties} />
      {value}
    </dd>
  </div>
);

/**
 * The icon is hidden from screen readers, so the text has to carry the meaning by itself.
 */
const MomentsTitle = ({ isGood = false, text }: { isGood?: boolean; text: string }) => (
  <h2 className={isGood ? "is-good" : undefined}>
    <span aria-hidden="true">
      <Icon name={isGood ? "check" : "close"} size={12} />
    </span>
    {text}
  </h2>
);

/** The weak phrase in the shade, and the stronger one in the light. */
function Turnabout({
  analysis,
  busy,
  onReplay,
}: Pick<HybridResultViewProps, "analysis" | "busy" | "onReplay">) {
  // The replay button appears only if replayFrom lists the node of the main moment; otherwise the
  // advice stands without it.
  const { mainNow, replayFrom, turns } = analysis;
  const miss = resultMiss(analysis);
  // Looked up by turn number and not by position. If no turn matches, the strategy is undefined
  // and the answer is treated as not firm.
  const isFirm = turns.find(({ turn }) => turn === miss.turn)?.answer.strategy === "firm";
  // A firm answer gets its own heading, and the verdict is left out beside it. In other cases the
  // verdict follows the turn after a colon, and an empty one leaves no stray colon.
  const verdict = miss.verdict && !isFirm ? `: ${miss.verdict}` : "";
  return (
    <div className="sv-turnabout">
      <section className="sv-moments">
        <MomentsTitle text={isFirm ? COPY.missFirm : COPY.miss} />
        <ul>
          <li>
            <BoundText text={COPY.missTurn(miss.turn) + verdict} />
            {miss.said && <q>{miss.said}</q>}
          </li>
        </ul>
      </section>
      <section className="sv-card sv-card-main sv-talk-card">
        <img
          className="sv-goes-next"
          src="/trainers/reel/mascot-ready.webp"
          alt=""
          width={64}
          height={64}
          draggable={false}
        />
        <h2 className="sv-eyebrow">{COPY.main}</h2>
        <p className="sv-talk-stronger">
          <small>{DIALOGS_COPY.result.stronger}</small>
          <BoundText text={`«${mainNow.stronger}»`} />
        </p>
        <p>{mainNow.why}</p>
        {replayFrom.includes(mainNow.nodeId) && (
          <Button full variant="secondary" loading={busy} onClick={() => onReplay(mainNow.nodeId)}>
            {COPY.replay(mainNow.turn)}
          </Button>
        )}
      </section>
    </div>
  );
}

interface HybridVoiceCardProps {
  /**
   * Null hides the figures, and voiceAnswers then tells which explanation fits.
   */
  delivery: VoiceDeliveryReport | null;
  voiceAnswers: number;
}

function HybridVoiceCard({ delivery, voiceAnswers }: HybridVoiceCardProps) {
  // Two cases end here: some answers were spoken but gave no report, and their number is named, or
  // none was spoken at all.
  if (!delivery) {
    return (
      <DetailChapter title={COPY.voice}>
        <p className="sv-card">{voiceAnswers > 0 ? COPY.voiceFew(voiceAnswers) : COPY.voiceNone}</p>
      </DetailChapter>
    );
  }
  const { pace, fillers, longPauses } = delivery;
  // Two fillers heard 3 and 2 times read as «ну» ×3, «вот» ×2. With no fillers the join gives an
  // empty string, and the || below replaces it with the copy for none.
  const words = fillers.top.map(({ word, count }) => `«${word}» ×${count}`).join(", ");
  // The pauses use ?? so that a count of 0 is shown as 0, and only missing data reads as unknown.
  // The labels double as React keys and must differ.
  const rows = [
    [COPY.pace, COPY.paceValue(pace.wpm, pace.label)],
    [COPY.fillers, words || COPY.fillersNone],
    [COPY.pauses, longPauses?.count ?? COPY.pausesUnknown],
  ];
  return (
    <DetailChapter title={COPY.voice}>
      <dl className="sv-card sv-talk-voice">
        {rows.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </DetailChapter>
  );
}

type FoldId = "truth" | "skills" | "turns";

/** One is open at a time. */
function Folds({
  analysis,
  busy,
  onReplay,
}: Pick<HybridResultViewProps, "analysis" | "busy" | "onReplay">) {
  // Held above the folds and not inside them, which is how opening one closes another. Null means
  // that all are closed, as at the start.
  const [openFold, setOpenFold] = useState<FoldId | null>(null);
  // Gives a fold its open flag and its handler, to be spread into ResultFold. The id must be the
  // fold's own, or two would open together.
  const fold = (id: FoldId) => ({
    isOpen: openFold === id,
    onToggle() {
      hapticSelection();
      // A tap on the open fold closes it; a tap on another replaces the id, so truth gives way to
      // skills in one step.
      setOpenFold(openFold === id ? null : id);
    },
  });
  const { truth, turns } = DIALOGS_COPY.result;
  return (
    <div className="sv-rows sv-talk-folds">
      <ResultFold icon="user" title={truth} {...fold("truth")}>
        <Motive motive={analysis.motive} />
      </ResultFold>
      <ResultFold icon="target" title={COPY.skills} {...fold("skills")}>
        <SkillScores scores={analysis.scores} />
      </ResultFold>
      <ResultFold icon="message" title={`${turns} · ${analysis.turns.length}`} {...fold("turns")}>
        <TurnRecords analysis={analysis} busy={busy} onReplay={onReplay} />
      </ResultFold>
    </div>
  );
}

interface ResultFoldProps {
  icon: IconName;
  title: string;
  isOpen: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/**
 * The body is mounted only while the fold is open, so any local state inside it is lost on
 * closing. aria-controls is left out for the same reason: when closed, there is no element with
 * that id to point to.
 */
function ResultFold({ icon, title, isOpen, onToggle, children }: ResultFoldProps) {
  // Several folds share the page, so each needs an id of its own.
  const id = useId();
  return (
    <section>
      <button
        type="button"
        className="sv-row sv-row-tappable"
        aria-expanded={isOpen}
        aria-controls={isOpen ? id : undefined}
        onClick={onToggle}
      >
        <span className="sv-row-icon">
          <Icon name={icon} size={19} />
        </span>
        <span className="sv-row-text">
          <b>
            <BoundText text={title} />
          </b>
        </span>
        <span className="sv-row-trailing">
          <Chevron to="down" />
        </span>
      </button>
      {isOpen && (
        <div id={id} className="sv-talk-folds__body">
          {children}
        </div>
      )}
    </section>
  );
}
