/*
 * Lays out the screen before a second attempt, from the topic down to the actions that stick to
 * the bottom. Data and handlers come through props, and the optional parts are left out when their
 * prop is missing. Both text cards get lists of one shape, an id, a label and a body, so attempts
 * and examples are handed over alike. The only state is whether motion is allowed and whether the
 * settings are open.
 */
import { type ReactNode, useId, useState } from "react";
import { motionAllowed } from "../../../core/device/motion";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { EnabledMarks } from "../../../voice/marks/resolve";
import { HeadBackButton } from "../../framework/head/HeadButtons";
import { IMPROMPTU_COPY } from "../copy";
import { FirstTakeText } from "./FirstTakeText";
import { type FirstTakeForRetry, retryExamples } from "./kept";
import { TextCard } from "./TextCard";
import "../../../ui/patterns/StickyAction.css";
import "../../framework/head/TrainerHead.css";
import "./Retry.css";

/**
 * Used whole by the start button and in part by `otherTopic`, which can be disabled but has no
 * label or loading state.
 */
interface RetryAction {
  label: string;
  onClick: () => void;
  disabled?: boolean;
  loading?: boolean;
}

interface ImpromptuRetryScreenProps {
  topic: string;
  firstTake: FirstTakeForRetry;
  marks: EnabledMarks;
  /** `retryParamsLine` */
  params: readonly string[];
  /** What the parameters open. */
  settings: ReactNode;
  /**
   * The one required action, and the one whose label comes from the caller; the other buttons take
   * theirs from the copy.
   */
  start: RetryAction;
  /** Draws another topic. */
  otherTopic?: Pick<RetryAction, "onClick" | "disabled"> | null;
  /**
   * Null or left out, it removes the link. The same holds for `onBack`, which takes the whole bar
   * above the title with it.
   */
  onShare?: (() => void) | null;
  onBack?: (() => void) | null;
  help?: ReactNode;
}

/** Before a second attempt: the first one, better ways to say it, and the button that begins. */
export function ImpromptuRetryScreen({
  topic,
  firstTake,
  marks,
  params,
  settings,
  start,
  otherTopic,
  onShare,
  onBack,
  help,
}: ImpromptuRetryScreenProps) {
  // The function runs at mount only, so a change of the motion setting doesn't switch the
  // animation while the screen is open.
  const [animate] = useState(() => motionAllowed());
  // Trimmed before the check below, so a text of nothing but spaces counts as absent and adds no
  // second entry.
  const ownImproved = firstTake.analysis.retry?.ownImproved?.trim();
  // The transcript comes first, the improved wording after it. The card that shows them is drawn
  // only if the transcript has more than whitespace, so the improved wording doesn't appear
  // without the words it improves.
  const attempt = [
    {
      id: "said",
      label: IMPROMPTU_COPY.said,
      body: <FirstTakeText take={firstTake} marks={marks} />,
    },
    ...(ownImproved
      ? [{ id: "improved", label: IMPROMPTU_COPY.improved, body: <Improved text={ownImproved} /> }]
      : []),
  ];
  // The texts have no ids of their own, so their positions serve. Ids count from 0 and labels from
  // 1: the first text has the id "0" and the label of example 1.
  const examples = retryExamples(firstTake).map((text, index) => ({
    id: String(index),
    label: IMPROMPTU_COPY.example(index + 1),
    body: <p className="sv-retry__example">{text}</p>,
  }));

  return (
    <div className="sv-retry" data-hue="impromptu">
      <header className="sv-trainer-head">
        {onBack && (
          <div className="sv-trainer-head__bar">
            <HeadBackButton label={IMPROMPTU_COPY.back} onBack={onBack} />
          </div>
        )}
        <p className="sv-eyebrow">{IMPROMPTU_COPY.eyebrow}</p>
        <div className="sv-trainer-head__headline">
          <h1 className="sv-title">{IMPROMPTU_COPY.title}</h1>
          {help}
        </div>
      </header>
      <div>
        <p className="sv-small">{IMPROMPTU_COPY.topic}</p>
        <p className="sv-heading">
          <BoundText text={topic} />
        </p>
      </div>
      {firstTake.transcript.trim() && (
        <TextCard title={IMPROMPTU_COPY.attempt} texts={attempt} animate={animate} />
      )}
      <TextCard title={IMPROMPTU_COPY.examples} texts={examples} animate={animate} />
      <Settings params={params}>{settings}</Settings>
      <div className="sv-sticky-action sv-retry__actions">
        <Button
          size="lg"
          full
          onClick={start.onClick}
          disabled={start.disabled}
          loading={start.loading}
        >
          {start.label}
        </Button>
        {otherTopic && (
          <Button
            variant="secondary"
            full
            onClick={otherTopic.onClick}
            disabled={otherTopic.disabled}
          >
            {IMPROMPTU_COPY.otherTopic}
          </Button>
        )}
        {onShare && (
          <button type="button" className="sv-link" onClick={onShare}>
            {IMPROMPTU_COPY.share}
          </button>
        )}
      </div>
    </div>
  );
}

/**
 * The note belongs to the body, so the card needs no special case for this entry.
 */
const Improved = ({ text }: { text: string }) => (
  <>
    <p className="sv-retry__example">{text}</p>
    <p className="sv-small">{IMPROMPTU_COPY.improvedNote}</p>
  </>
);

/**
 * The parameters themselves are the button's text. Since bare values don't say what the button
 * opens, `aria-label` puts the name of the settings before them.
 */
function Settings({ params, children }: { params: readonly string[]; children: ReactNode }) {
  const id = useId();
  // Closing only hides the settings. They stay mounted, so state inside them isn't lost, and the
  // element that `aria-controls` points to is there even while closed.
  const [isOpen, setOpen] = useState(false);
  return (
    <div>
      <button
        type="button"
        className="sv-retry__settings"
        aria-expanded={isOpen}
        aria-controls={id}
        aria-label={`${IMPROMPTU_COPY.settings}: ${params.join(", ")}`}
        onClick={() => setOpen(!isOpen)}
      >
        {params.join(" · ")}
        <Chevron to="down" />
      </button>
      <div id={id} hidden={!isOpen}>
        {children}
      </div>
    </div>
  );
}
