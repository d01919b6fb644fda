/*
 * Remembers which text was picked and shows that one, with tabs when there is a choice. The text
 * is keyed by its id, so another tab mounts it afresh, and nothing that the old one remembered is
 * carried over.
 */
import { type ReactNode, useId, useState } from "react";
import { Card } from "../../../ui/kit/Card";
import { ClampedText } from "./ClampedText";
import { SegmentTabs } from "./SegmentTabs";

interface TextCardProps {
  title: string;
  texts: readonly { id: string; label: string; body: ReactNode }[];
  animate: boolean;
}

/** A text under its title; of several, one at a time. */
export function TextCard({ title, texts, animate }: TextCardProps) {
  const panelId = useId();
  // Null until a tab is picked, which also keeps the first showing from being animated.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // If the picked text leaves the list, the first one takes its place.
  const shown = texts.find(({ id }) => id === chosenId) ?? texts[0];
  if (!shown) return null;

  // Without tabs the panel loses its role, and the title names the text instead.
  const hasTabs = texts.length > 1;
  return (
    <Card className="sv-retry__card">
      <h2 className="sv-heading">{title}</h2>
      {hasTabs && (
        <SegmentTabs
          items={texts}
          value={shown.id}
          onChange={setChosenId}
          label={title}
          panelId={panelId}
        />
      )}
      <div id={panelId} {...(hasTabs && { role: "tabpanel", "aria-label": shown.label })}>
        <ClampedText
          key={shown.id}
          label={hasTabs ? shown.label : title}
          animate={animate && chosenId !== null}
        >
          {shown.body}
        </ClampedText>
      </div>
    </Card>
  );
}
