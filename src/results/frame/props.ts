import type { ReactNode, Ref } from "react";
import type { EntryActionIconName } from "../../ui/icons/entry-action-icon-name";
import type { IconName } from "../../ui/icons/icon-name";
import type { TrainerHue } from "../../ui/trainer-hue";
import type { FocusFeedback } from "../../voice/feedback/focus-feedback";

/** The place in someone's recording where a quote was said. */
export interface ListenMoment {
  recording: Blob;
  /** In tenths of a second. */
  moment: { startSec: number; endSec: number };
}

export interface ResultAction {
  /** Over its label in the row of ways, where it has no icon of its own. */
  glyph?: IconName;
  label: string;
  onClick: () => void;
  disabled?: boolean;
  /** A light tap of the phone on press, unless false. */
  haptic?: boolean;
  /** Shown by the classic layout only. */
  icon?: EntryActionIconName;
}

/** The layered icons that a row can wear. */
export const RESULT_ROW_ICONS = [
  "numbers",
  "facts",
  "speech",
  "compare",
  "details",
  "examples",
  "prep",
  "rate",
  "share",
  "save",
  "expert",
  "listen",
  "path",
  "guest",
] as const;

export type ResultRowIconName = (typeof RESULT_ROW_ICONS)[number];

/** The rows of a result from top to bottom. */
export const RESULT_ROW_SLOTS = [
  "numbers",
  "speech",
  "compare",
  "details",
  "examples",
  "prep",
  "feel",
  "level",
  "rate",
  "share",
  "save",
  "listen",
  "day",
  "path",
  "guest",
  "expert",
] as const;

export type ResultRowSlot = (typeof RESULT_ROW_SLOTS)[number];

/** What a row wears that names no icon. The level row shows the level's emblem instead. */
export const RESULT_SLOT_ICONS: Record<Exclude<ResultRowSlot, "level">, ResultRowIconName> = {
  numbers: "numbers",
  speech: "speech",
  compare: "compare",
  details: "details",
  examples: "examples",
  prep: "prep",
  feel: "listen",
  rate: "rate",
  share: "share",
  save: "save",
  listen: "listen",
  day: "listen",
  path: "path",
  guest: "guest",
  expert: "expert",
};

interface ResultRowBase {
  slot: ResultRowSlot;
  /** The slot when absent. */
  id?: string;
  icon?: ResultRowIconName;
  title: string;
  summary?: string;
}

/** Opens in place. */
export interface ExpandableRowSpec extends ResultRowBase {
  body: ReactNode;
  onAction?: undefined;
  inline?: undefined;
}

/** Does something at a press. */
export interface ActionRowSpec extends ResultRowBase {
  onAction: () => void;
  /** Also lights the icon. */
  pressed?: boolean;
  disabled?: boolean;
  body?: undefined;
  inline?: undefined;
}

/** Shows its content all the time. */
export interface InlineRowSpec extends ResultRowBase {
  inline: ReactNode;
  body?: undefined;
  onAction?: undefined;
}

export type ResultRowSpec = ExpandableRowSpec | ActionRowSpec | InlineRowSpec;

/** Lists may hold what `condition && entry` leaves behind. */
type Absent = false | null | undefined;
export const isPresent = <Entry extends object>(entry: Entry | Absent): entry is Entry =>
  Boolean(entry);

export interface ResultFrameProps {
  /** There is no result yet: the hero takes the height, and the links are one row of ways under it. */
  pending?: boolean;
  hue: TrainerHue;
  /** What screen readers call the result. */
  label?: string;
  heading?: string;
  /** The hero shows the heading itself. */
  headingInHero?: boolean;
  headingRef?: Ref<HTMLElement>;
  hero?: ReactNode;
  /** Stands right under the hero. */
  children?: ReactNode;
  focus?: FocusFeedback | null;
  /** Replaces the focus block. */
  focusNode?: ReactNode;
  /** Follows the main point; unified layout only. */
  ask?: ReactNode;
  after?: ReactNode;
  aside?: ReactNode;
  primary?: ResultAction | null;
  /** Replaces the primary button. */
  mainActionContent?: ReactNode;
  /** Stands under the primary action. */
  hint?: string;
  links?: readonly (ResultAction | Absent)[];
  footer?: ReactNode;
  details?: ReactNode;
  detailsLabel?: string;
  /** Asks for the unified layout, even when empty. */
  rows?: readonly (ResultRowSpec | Absent)[];
  /** Normally a `ResultLevelSlot`. */
  level?: ReactNode;
  /** Plays the good sound once. */
  sound?: boolean;
  /** Focuses the heading and scrolls the result to the top once. */
  autoFocus?: boolean;
  animate?: boolean;
  /** How long the analysis took. */
  analysisMs?: number | null;
  /** Offers to read how analyses are reviewed. */
  quality?: boolean;
  listen?: ListenMoment | null;
  /** Overall score of a fresh result, which opens with the analysis-ready moment. */
  momentScore?: number | null;
}
