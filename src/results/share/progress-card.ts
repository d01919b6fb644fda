/*
 * Turns the figures of two attempts into the finished texts of a card, its caption and its link.
 * Rounding and formatting happen here, so whoever shows the card only has to place strings. The
 * trainer decides both the card's hue and the link's start parameter.
 */
import type { CriterionKey } from "../../api/schemas/criteria";
import { shareUrlForStartParam } from "../../ui/share/share-links";
import type { TrainerHue } from "../../ui/trainer-hue";
import { shownScore, TARGET_CRITERIA } from "../../voice/feedback/criteria";
import { formatCompareNumber, formatSignedDelta } from "../../voice/second-attempt/compare";

/** What two attempts have changed, in figures only. */
export interface ProgressShareInput {
  trainer: "first_minute" | "diagnosis" | "persuasion" | "impromptu";
  /** Overall scores. */
  before: number;
  after: number;
  /** The criterion that rose most. */
  criterion: { key: CriterionKey; delta: number } | null;
  fillersPer100: { before: number; after: number } | null;
}

/** The card's texts. None of them comes from what a person said. */
export interface ProgressCard {
  /**
   * Picks the background colours and the mascot.
   */
  hue: TrainerHue;
  brand: string;
  title: string;
  before: string;
  after: string;
  /** "+15", "−15", "0" */
  delta: string;
  detail: string | null;
  footer: string;
}

const TITLE = "Моя речь за две попытки";
const FOOTER = "Тренирую речь в Sanvel";

/** Where a friend comes out who follows the link. */
const TRAINERS = {
  first_minute: { hue: "speech-analysis", startParam: "speech_diagnosis" },
  diagnosis: { hue: "speech-analysis", startParam: "speech_diagnosis" },
  persuasion: { hue: "persuasion", startParam: "situation" },
  impromptu: { hue: "impromptu", startParam: "trainer" },
} as const satisfies Record<ProgressShareInput["trainer"], { hue: TrainerHue; startParam: string }>;

export function buildProgressCard(input: ProgressShareInput): ProgressCard {
  // Rounded before the subtraction, so the change agrees with the two scores beside it. A score
  // that isn't finite counts as 0.
  const [before, after] = [input.before, input.after].map((score) =>
    shownScore(Number.isFinite(score) ? score : 0),
  ) as [number, number];
  // Either part can be null; with both missing, the joined text is empty and detail becomes null.
  const details = [criterionDetail(input.criterion), fillersDetail(input.fillersPer100)];
  return {
    hue: TRAINERS[input.trainer].hue,
    brand: "Sanvel",
    title: TITLE,
    before: String(before),
    after: String(after),
    delta: formatSignedDelta(after - before),
    detail: details.filter(Boolean).join(" · ") || null,
    footer: FOOTER,
  };
}

function criterionDetail(criterion: ProgressShareInput["criterion"]): string | null {
  // A key outside TARGET_CRITERIA finds no label and is left out, like a missing criterion.
  const known = TARGET_CRITERIA.find(({ key }) => key === criterion?.key);
  // Decides on the rounded change: −2.6 is told as −3, and 0.4 not at all.
  const delta = Math.round(criterion?.delta ?? 0);
  return known && delta ? `${known.label} ${formatSignedDelta(delta)}` : null;
}

function fillersDetail(fillers: ProgressShareInput["fillersPer100"]): string | null {
  // One check covers both numbers, since NaN or an infinity in either makes the sum not finite.
  if (!fillers || !Number.isFinite(fillers.before + fillers.after)) return null;
  // A negative count is raised to 0.
  const [before, after] = [fillers.before, fillers.after].map((count) =>
    formatCompareNumber(Math.max(0, count)),
  );
  // The no-break spaces hold both numbers and the arrow together, because wrap splits at plain
  // spaces only.
  return `слова-паразиты: ${before}\u00A0→\u00A0${after} на 100 слов`;
}

/** Goes along with the picture. */
export const progressCaption = ({ before, after }: ProgressCard) =>
  `${TITLE}: ${before} → ${after}. ${FOOTER}.`;

export const progressLink = (trainer: ProgressShareInput["trainer"]) =>
  shareUrlForStartParam(TRAINERS[trainer].startParam);
