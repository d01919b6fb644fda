/*
 * Shows the speaking steps for an impromptu and, in two layouts, for a self-introduction. Each
 * example keeps its own selection, so choosing a step in one leaves the others alone.
 */
import { useState } from "react";
import { b10Art } from "../../../ui/brand/art-sources";
import { IMPROMPTU_STEPS, SELF_INTRO_STEPS } from "../../../voice/speaking/round-steps";
import { type SpeakingStep, SpeakingSteps } from "../../../voice/speaking/SpeakingSteps";
import type { KitSection } from "../kit-section";

/**
 * Uses the title as the id, so titles must differ within one list of steps.
 */
const withIds = (steps: readonly Omit<SpeakingStep, "id">[]): SpeakingStep[] =>
  steps.map((step) => ({ id: step.title, ...step }));

const PICTURES = ["bulb", "question-top", "card-two", "dot"];
/**
 * Indexes past the fourth picture fall back to "dot". The empty alt marks the picture as
 * decoration.
 */
const art = (index: number) => <img {...b10Art(PICTURES[index] ?? "dot")} alt="" />;

function Impromptu() {
  const [selected, select] = useState(2);
  return (
    <div data-hue="impromptu">
      <SpeakingSteps
        steps={withIds(IMPROMPTU_STEPS)}
        spanSec={60}
        selected={selected}
        onSelect={select}
        art={art}
        progress={0.47}
      />
    </div>
  );
}

/**
 * Pictures and progress go only to the focus layout; for chips both are undefined, the same as not
 * passing them.
 */
function SelfIntro({ layout }: { layout: "chips" | "focus" }) {
  const [selected, select] = useState(1);
  return (
    <SpeakingSteps
      steps={withIds(SELF_INTRO_STEPS)}
      spanSec={20}
      selected={selected}
      onSelect={select}
      layout={layout}
      art={layout === "focus" ? art : undefined}
      progress={layout === "focus" ? 0.3 : undefined}
    />
  );
}

export default {
  group: "Разговор и голос",
  title: "Шаги речи",
  content: (
    <>
      <Impromptu />
      <SelfIntro layout="chips" />
      <SelfIntro layout="focus" />
    </>
  ),
} satisfies KitSection;
