import { useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { enqueueBehaviorEvent } from "../../../core/telemetry/queue";
import { clamp } from "../../../core/util/clamp";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import type { DictionCardOutcome } from "../diction-round";
import { type SpokenCard, useCardExample } from "./use-card-example";
import { type CardTake, markTakeStarted, useCardTake } from "./use-card-take";
import { type RatedCard, useSelfRating } from "./use-self-rating";

export type TakeStage = "card" | "reading" | "rate" | "recording" | "recorded" | "rated";

type Flow = "idle" | "reading" | "rate" | "take";

/** "Готово" takes the place of "Прочитать вслух", and a double tap must not press both. */
const LEAST_READING_MS = 350;
/** The analytics count no further. */
const MOST_REPETITIONS = 19;

export interface ReadTakeOptions extends RatedCard, SpokenCard {
  /** Free practice: nothing is rated, stored or reported. */
  free?: boolean;
  /** The rating of a card that was only read aloud is stored too. */
  storeRead?: boolean;
  onStage?: (stage: TakeStage) => void;
  /** Null: the card is untouched again. */
  onOutcome?: (outcome: DictionCardOutcome | null) => void;
}

export type ReadTake = ReturnType<typeof useReadTake>;

/** The two ways through a card: read it aloud and rate that, or record it, listen and rate the take. */
export function useReadTake(options: ReadTakeOptions) {
  const { card, tempo = "normal", free, storeRead = false, showsParts, onOutcome } = options;
  const take = useCardTake(options, "record");
  const example = useCardExample(take, options);
  const readRating = useSelfRating(options, { source: "read", isStored: storeRead });
  const [flow, setFlow] = useState<Flow>("idle");
  const [count, setCount] = useState(0);
  const readingSince = useRef(0);

  const isTake = flow === "take";
  const rating = isTake ? take.rating : readRating;
  const { result } = rating;
  const stage = stageOf(flow, take, result !== null);
  const target = clamp(card.dictionRepetitions ?? 1, 1, MOST_REPETITIONS);

  const tell = useEffectEvent(() => {
    guardSecondPress();
    options.onStage?.(stage);
    if (stage !== "rate" && stage !== "recorded" && stage !== "rated") return;
    const source = isTake ? "record" : "read";
    onOutcome?.({ source, rating: result?.rating ?? null, stored: result?.stored ?? false });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each stage
  useLayoutEffect(() => tell(), [stage]);

  function begin(next: Flow) {
    example.silence();
    readRating.reset();
    setCount(0);
    setFlow(next);
  }

  return {
    stage,
    take,
    example,
    isTake,
    /** How the take or the reading was rated, whichever is on show. */
    rating,
    repetitions: {
      count,
      target,
      add() {
        hapticSelection();
        setCount((count + 1) % (target + 1));
      },
    },
    read() {
      hapticSelection();
      readingSince.current = Date.now();
      begin("reading");
    },
    finishReading() {
      if (Date.now() - readingSince.current < LEAST_READING_MS) return;
      hapticSelection();
      setFlow(free ? "idle" : "rate");
      if (free) return;
      const format = showsParts ? "parts" : "whole";
      const reps = String(count);
      enqueueBehaviorEvent("diction_card_read", { mode: card.mode, tempo, format, reps });
    },
    record() {
      markTakeStarted();
      if (!free) enqueueBehaviorEvent("diction_record_start", { mode: card.mode, tempo });
      begin("take");
      take.startTake();
    },
    again() {
      hapticSelection();
      if (!result?.stored) onOutcome?.(null);
      begin("idle");
    },
  };
}

function stageOf(flow: Flow, { recorder, trouble }: CardTake, isRated: boolean): TakeStage {
  if (flow === "idle") return "card";
  if (flow === "reading") return "reading";
  if (isRated) return "rated";
  if (flow === "rate") return "rate";
  if (recorder.blob) return "recorded";
  return trouble && !recorder.recording ? "card" : "recording";
}
