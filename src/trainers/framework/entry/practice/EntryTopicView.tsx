/*
 * Lays out the page of one chosen task: its bar, picture, texts, control and pinned action. It
 * keeps no state of its own; the topic, notice and action come from the owner, and leaving goes
 * through `onBack`. On mounting it registers that way back and moves focus to the heading.
 */
import { type ReactNode, useEffect, useRef } from "react";
import type { TrainerKey } from "../../../../core/trainer-key";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { PinnedAction } from "../../../../ui/frames/PinnedAction";
import { BoundText } from "../../../../ui/kit/BoundText";
import { useBackCloses } from "../../../../ui/state/use-back-closes";
import type { TrainerHue } from "../../../../ui/trainer-hue";
import { EntryBar } from "../parts/EntryBar";
import type { EntryTopic } from "../props";
import { useEntryHeight } from "../use-entry-height";
import "./EntryTopicView.css";

interface EntryTopicViewProps {
  /** The trainer's. */
  title: string;
  hue: TrainerHue;
  trainer: TrainerKey;
  topic: EntryTopic;
  /** Work is under way, and the page's own way back waits for it. */
  isBusy: boolean;
  notice: ReactNode;
  action: ReactNode;
  onBack: () => void;
}

/** One task that was chosen, and nothing beside it. */
export function EntryTopicView({
  title,
  hue,
  trainer,
  topic,
  isBusy,
  notice,
  action,
  onBack,
}: EntryTopicViewProps) {
  const section = useRef<HTMLElement>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  // The topic's title goes along with the section, whose minimum height is set from the result.
  const height = useEntryHeight(section, topic.title);
  // `isBusy` reaches only the bar's button. An owner that must not leave during work has to
  // decline in `onBack` itself.
  useBackCloses(onBack);
  // Runs once per mount, so screen readers start at the new page's title. The heading takes focus
  // from code only because of its `tabIndex` of -1.
  useEffect(() => heading.current?.focus({ preventScroll: true }), []);

  // An undefined `note` removes the line under the action, while an empty one keeps it with a
  // non-breaking space. That holds the line's height and keeps the status element in place for a
  // later text.
  return (
    <section
      ref={section}
      className="sv-entry sv-entry-topic"
      data-hue={hue}
      data-trainer-entry={trainer}
      style={{ minHeight: height }}
    >
      <EntryBar title={`${title} · Практика`} isBackDisabled={isBusy} onBack={onBack} />
      {topic.art && (
        <img
          className="sv-entry-topic__art"
          src={resolveArtFallback(topic.art)}
          alt=""
          width={240}
          height={150}
          draggable={false}
        />
      )}
      {topic.kicker && <p className="sv-eyebrow">{topic.kicker}</p>}
      <h1 ref={heading} className="sv-title" tabIndex={-1}>
        <BoundText text={topic.title} />
      </h1>
      {topic.line && <p className="sv-lead">{topic.line}</p>}
      {topic.control}
      <span className="sv-entry-topic__filler" />
      {notice}
      <PinnedAction>{action}</PinnedAction>
      {topic.note !== undefined && (
        <p className="sv-small sv-entry-topic__note" role="status">
          {topic.note || "\u00a0"}
        </p>
      )}
    </section>
  );
}
