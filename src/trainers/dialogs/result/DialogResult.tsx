/*
 * Shows how a written talk went: its closing line as soon as an outcome is known, and the analysis
 * below once it arrives. The token and run id go to the analysis hook. Until that yields an
 * analysis, the waiting view gets the rest of the hook's state. Then the main turn, the motive,
 * the skill scores and a folded list of turns take its place. Replays and fresh starts are only
 * reported through callbacks, so the parent decides which run comes next.
 */
import { type ReactNode, useId, useState } from "react";
import type { DialogAnalysis, DialogRun } from "../../../api/schemas/dialogs";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { DIALOGS_COPY } from "../dialogs-copy";
import { DialogViewHeader, type DialogViewProps } from "../pieces";
import { AnalysisWait } from "./AnalysisWait";
import { Motive, SkillScores, TurnRecords } from "./turn-records";
import { useDialogAnalysis } from "./use-dialog-analysis";
import "./result.css";

const COPY = DIALOGS_COPY.result;

interface DialogResultProps extends DialogViewProps {
  token: string;
  run: DialogRun;
  /** A run is about to begin. */
  busy: boolean;
  onReplay: (nodeId: string) => void;
  /** The same talk from its first line. */
  onAgain: () => void;
}

/** What became of a talk that was held in writing. */
export function DialogResult({ token, run, ...props }: DialogResultProps) {
  // All but the analysis goes on to AnalysisWait in one spread: error, declined and retry. A field
  // added to the hook's state reaches that view as a prop too.
  const { analysis, ...wait } = useDialogAnalysis(token, run.runId);
  // The analysis' own outcome wins once it is there; before that the run's keeps the closing line
  // on screen. With neither, the quote is left out. The header's title reads run.outcome alone, so
  // it doesn't change when the analysis comes.
  const outcome = analysis?.outcome ?? run.outcome;
  return (
    <DetailFrame hue="persuasion">
      <DialogViewHeader
        eyebrow={run.title}
        title={run.outcome?.title ?? COPY.main}
        showInlineBack={props.showInlineBack}
        onBack={props.onBack}
      />
      {outcome && <blockquote className="sv-talk-final">{outcome.finalLine}</blockquote>}
      {analysis ? (
        <Analysis analysis={analysis} {...props} />
      ) : (
        <AnalysisWait {...wait} onBack={props.onBack} />
      )}
    </DetailFrame>
  );
}

/**
 * The token and run stay behind in DialogResult, so this part works from a loaded analysis and has
 * no null to check.
 */
type AnalysisProps = Omit<DialogResultProps, "token" | "run"> & { analysis: DialogAnalysis };

function Analysis({ analysis, busy, onReplay, onAgain, onBack }: AnalysisProps) {
  // A turn can be replayed only if replayFrom holds its nodeId; TurnRecords goes by the same rule,
  // so the two places agree about one turn.
  const { mainNow, replayFrom } = analysis;
  // Folded at first. The turns are not merely hidden but left out of the page until the button is
  // pressed.
  const [showsTurns, showTurns] = useState(false);
  return (
    <div className="sv-talk-analysis sv-rise">
      <Section
        tone="main"
        title={
          <p className="sv-eyebrow">
            {COPY.main} · {COPY.turn(mainNow.turn)}
          </p>
        }
      >
        {mainNow.said && (
          <p className="sv-talk-said">
            <small>{COPY.said}</small>«{mainNow.said}»
          </p>
        )}
        <p className="sv-talk-stronger">
          <small>{COPY.stronger}</small>
          <BoundText text={`«${mainNow.stronger}»`} />
        </p>
        <p>{mainNow.why}</p>
        {replayFrom.includes(mainNow.nodeId) && (
          <Button full variant="secondary" loading={busy} onClick={() => onReplay(mainNow.nodeId)}>
            {COPY.replayThis}
          </Button>
        )}
      </Section>
      <Section title={<h2 className="sv-heading">{COPY.truth}</h2>}>
        <Motive motive={analysis.motive} />
      </Section>
      <Section title={<h2 className="sv-heading">{COPY.scores}</h2>}>
        <SkillScores scores={analysis.scores} />
      </Section>
      <Card>
        <button
          type="button"
          className="sv-talk-analysis__turns"
          aria-expanded={showsTurns}
          onClick={() => showTurns(!showsTurns)}
        >
          {COPY.turns}
          <Chevron to="down" />
        </button>
        {showsTurns && <TurnRecords analysis={analysis} busy={busy} onReplay={onReplay} />}
      </Card>
      <div>
        <Button full variant="secondary" loading={busy} onClick={onAgain}>
          {COPY.again}
        </Button>
        <Button full variant="ghost" onClick={onBack}>
          {COPY.toList}
        </Button>
      </div>
    </div>
  );
}

interface SectionProps {
  title: ReactNode;
  tone?: "main";
  children: ReactNode;
}

/**
 * The title comes in as an element because the first section has a paragraph there and the others
 * an h2. The div around it carries the id, so the region is named by whatever text the title
 * holds.
 */
function Section({ title, tone, children }: SectionProps) {
  // Several sections are on the page at once; with a shared id they would all be named by the
  // first title.
  const id = useId();
  return (
    <section aria-labelledby={id}>
      <Card tone={tone} className="sv-talk-card">
        <div id={id}>{title}</div>
        {children}
      </Card>
    </section>
  );
}
