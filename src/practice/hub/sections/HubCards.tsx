/*
 * Draws what leads from the hub into practice: one large card with the next step, and a list of
 * extra rows. The hub model makes the decisions, and the card goes through its flags in a fixed
 * order: undecided, new, then recommended. The two real cards share one component, so their look
 * and labelling stay the same.
 */
import { useId } from "react";
import { track } from "../../../core/telemetry/queue";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Row, RowArt } from "../../../ui/kit/Row";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import type { HubExtraRow, PracticeHubModel } from "../model/hub-model";
import "../../../ui/kit/Card.css";
import "./HubCards.css";

/**
 * The first minute for somebody new; else the trainer for the weakest criterion. Until it is known who
 * is new, the card's room is kept, so that nothing below moves away from a finger.
 */
export function PracticeHubNextStep({ hub }: { hub: PracticeHubModel }) {
  const { newUser, mayBeNew, nextStep } = hub;
  // Asked before newUser, so nobody sees one card and then another while the answer is still out.
  if (mayBeNew) {
    return (
      <div className="sv-skel" aria-hidden="true">
        <SkeletonBlock height={177} radius={18} />
      </div>
    );
  }
  if (newUser) {
    return (
      <StepCard
        title="Здесь появится ваш прогресс"
        body="Запишите минуту — AI покажет сильные стороны и что улучшить."
        action="Записать минуту"
        onPress={hub.recordMinute}
      />
    );
  }
  // Without a recommendation nothing is drawn and no room is kept.
  return (
    nextStep && (
      <StepCard
        eyebrow="Следующий шаг"
        title={nextStep.title}
        body={nextStep.body}
        action="Открыть тренажёр"
        onPress={() => {
          // The click is recorded before the trainer opens.
          track("hub_recommendation_click", { target: nextStep.trainer });
          hub.openTrainer(nextStep.trainer);
        }}
      />
    )
  );
}

interface StepCardProps {
  eyebrow?: string;
  title: string;
  body: string;
  action: string;
  onPress: () => void;
}

function StepCard({ eyebrow, title, body, action, onPress }: StepCardProps) {
  // A unique id links the section to its heading, so the card's title also names the region.
  const titleId = useId();
  return (
    <section className="sv-card sv-card-inverse sv-hub-step" aria-labelledby={titleId}>
      {eyebrow && <span className="sv-eyebrow">{eyebrow}</span>}
      <h2 id={titleId} className="sv-heading">
        <BoundText text={title} />
      </h2>
      <p>
        <BoundText text={body} />
      </p>
      <Button full variant="gold" onClick={() => onPress()}>
        {action}
      </Button>
    </section>
  );
}

/**
 * Typed by key, so a new kind of row does not compile until it has a picture.
 */
const ROW_ART: Record<HubExtraRow["key"], string> = {
  my: "/practice/rows/own",
  mentor: "/practice/rows/mentor",
  live_talk: "/practice/rows/live-talk",
};

/**
 * An empty list gives false, which React skips, so no empty navigation landmark is left.
 */
export const PracticeHubMoreRows = ({ rows }: { rows: readonly HubExtraRow[] }) =>
  rows.length > 0 && (
    <nav className="sv-rows" aria-label="Ещё практика">
      {rows.map(({ key, label, meta, open }) => (
        <Row
          key={key}
          lead={<RowArt path={ROW_ART[key]} />}
          title={label}
          subtitle={meta}
          onClick={open}
        />
      ))}
    </nav>
  );
