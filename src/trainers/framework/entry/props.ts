import type { ReactNode } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import type { BrandIconId } from "../../../ui/brand/brand-icon-id";
import type { IconName } from "../../../ui/icons/icon-name";

/** A game draws the task at random, practice lets people browse and pick. */
export type TrainerExperience = "game" | "practice";

export interface EntryTrackCell {
  value: string;
  label: string;
  /** 0 to 1, drawn as a bar. */
  progress?: number;
  /** Still loading: a placeholder stands in for the value. */
  pending?: boolean;
}

// The reels that draw a task.

export interface ReelColumn {
  label: string;
  items: readonly string[];
  /** By value of the column before: the items allowed after it. A value without an entry allows all. */
  pairedWith?: Readonly<Record<string, readonly string[]>>;
}

export interface EntryDraw {
  columns: readonly ReelColumn[];
  /** Under this key the entry finds its last values again; empty to forget them. */
  memoryKey: string;
  /** One value per column for the first show. */
  initial?: readonly string[];
  /** Told every set of values that the reels came to rest on. */
  onValues?: (values: string[]) => void;
}

// The library of a trainer's scenarios.

export interface EntryLibraryItem {
  id: string;
  label: string;
  /** 1 when absent. */
  minLevel?: number;
}

export interface EntryLibraryGroup {
  id: string;
  label: string;
  /** Picture path. */
  cover: string;
  /** 1 when absent. */
  minLevel?: number;
  /** Locks the group whatever the level. */
  lockText?: string;
  /** How many items there are when more exist than are listed. */
  count?: number;
  line?: string;
  /** Stands above the group's items. */
  about?: string;
  items: readonly EntryLibraryItem[];
}

export interface EntryLibraryCopy {
  menuLabel?: string;
  /** Null hides the line. */
  menuLine?: string | null;
  /** Name of a mode picture. */
  menuArt?: string;
  menuBrand?: BrandIconId;
  heading?: string;
}

export interface EntryPickResult {
  /** Values for the reels. */
  values?: readonly string[];
  note?: string;
}

export interface EntryLibrary {
  intro: string;
  /** What the progress counts: done items, or groups that were practised. */
  countBy: "items" | "groups";
  /** Joins both ids with " · " when absent. */
  doneKey?: (groupId: string, itemId: string) => string;
  copy?: EntryLibraryCopy;
  groups: readonly EntryLibraryGroup[];
  /** Answers nothing when the pick did not land. */
  onPick: (group: EntryLibraryGroup, item: EntryLibraryItem) => EntryPickResult | undefined;
}

export interface MarkedLibraryItem extends EntryLibraryItem {
  done: boolean;
  locked: boolean;
}

export interface MarkedLibraryGroup extends EntryLibraryGroup {
  items: readonly MarkedLibraryItem[];
  done: number;
  total: number;
  locked: boolean;
  practised: boolean;
}

/** The library with what is done and what is locked. */
export interface EntryLibraryMarks {
  groups: readonly MarkedLibraryGroup[];
  done: number;
  total: number;
  /** False while nothing is known of what was done. */
  known: boolean;
}

// The pieces of an entry.

export interface EntryFact {
  icon: IconName;
  text: string;
}

export interface EntryOption {
  value: string;
  label: string;
  caption?: string;
  /** Picture path. */
  art?: string;
  /** A picture that the trainer draws itself, for a pill ("row") or in a sheet ("list"). */
  artNode?: (form: "row" | "list") => ReactNode;
  locked?: boolean;
  /** Says why when someone presses it. */
  lockText?: string;
  /** Short form, shown all the time. */
  lockLabel?: string;
}

/** One setting of the trainer with its options. */
export interface EntrySegment {
  key: string;
  label: string;
  value: string;
  options: readonly EntryOption[];
  onChange: (value: string) => void;
  /** For locked options without a text of their own. */
  lockText?: string;
}

export interface EntryAction {
  label: string;
  /** Gets the values on the reels, an empty list without reels. */
  onClick: (values: string[]) => void;
  disabled?: boolean;
  /** Can be focused and ignores presses. */
  ariaDisabled?: boolean;
  loading?: boolean;
}

interface EntryQuietLink {
  label: string;
  onClick: () => void;
  disabled?: boolean;
}

/** A row of the sheet behind "Ещё…". */
export interface EntryMoreItem {
  label: string;
  line?: string | null;
  /** Name of a mode picture. */
  art?: string;
  /** Shown instead of `art` where animated icons are on. */
  brand?: BrandIconId;
  onClick: () => void;
}

interface EntryToday {
  label: string;
  body: ReactNode;
  task: ReactNode;
}

// The game experience: a slot machine with a lever.

/** "cover" and "portrait" windows hold pictures, a "tile" only its text. */
type EntryReelKind = "cover" | "portrait" | "tile";

interface EntryReelColumn {
  label: string;
  items: readonly string[];
  /** "cover" when absent. */
  kind?: EntryReelKind;
}

/** Reels that the entry runs by the trainer's rules. */
export interface EntryReel {
  columns: readonly EntryReelColumn[];
  /**
   * A new set of values, given those on show (null on opening); with `first`, one that begins with
   * it. Answers nothing when there is nothing to draw.
   */
  draw: (values: readonly string[] | null, first?: string) => string[] | null | undefined;
  valid: (values: readonly string[]) => boolean;
  /** Offered for the first window. */
  firstOptions: readonly string[];
  /** Offered for a window, given the others. */
  options?: (index: number, values: readonly string[]) => readonly string[];
  /** The set once `value` is in window `index`. Goes with `options`. */
  choose?: (values: readonly string[], index: number, value: string) => string[];
  /** The value itself when absent. */
  label?: (value: string) => string;
  /** Changes whenever the offered values do. */
  poolKey: string;
  memoryKey: string;
  initial?: readonly string[];
  onValues?: (values: string[]) => void;
  /** Picture path. */
  art?: (index: number, value: string) => string | null | undefined;
  /** Title of the pick sheet without `options`. */
  pickTitle?: string;
  /** What screen readers call a window without `options`. */
  windowLabel?: (index: number) => string;
}

export interface EntryWindowStrip {
  /** From top to bottom. */
  cells: readonly { label: string; art?: string }[];
  /** Index of the cell to land on. */
  target: number;
  /** 0 stands still. */
  durationMs: number;
  /** Each new token plays once. */
  token: number;
}

/** A window that the trainer runs itself. */
export interface EntryWindow {
  label: string;
  /** Share of the width, 1 when absent. */
  weight?: number;
  node?: ReactNode;
  strip?: EntryWindowStrip;
  /** Makes the window a button that spins it alone. */
  onSpin?: () => void;
  spinDisabled?: boolean;
  /** What "Выбрать…" opens. */
  onPick?: () => void;
}

/** How the machine shows the entry's `draw`. */
export interface EntryFromDraw {
  /** By position of the column. */
  kinds?: readonly EntryReelKind[];
  label?: EntryReel["label"];
  art?: EntryReel["art"];
}

/** One of `reel`, `windows` and `fromDraw` drives the machine. */
export interface EntryGameSpec {
  reel?: EntryReel;
  windows?: readonly EntryWindow[];
  fromDraw?: EntryFromDraw;
  /** Key of the segment that stands left of the reels as a window. */
  pinned?: string;
  /** Placeholder windows; "?" in them when `shown`. */
  pending?: { labels: readonly string[]; shown: boolean; label: string } | null;
  /** The line under the action once the reels have landed; null hides it. */
  landed?: string | null;
  /** Makes that line of the labels on show. */
  landedLine?: (labels: readonly string[]) => string;
  /** False: the line is read aloud only. */
  landedVisible?: boolean;
  /** Words the level's task for the plate on the machine. */
  taskLine?: (task: string) => string;

  // The rest goes with `windows` only.
  spinning?: boolean;
  /** `auto` is true for the pull that the entry makes by itself after opening. */
  onPull?: (auto: boolean) => void;
  pullDisabled?: boolean;
  autoPull?: boolean;
  /** Shows "Крутить ещё". */
  again?: { disabled?: boolean } | null;
}

// The practice experience: a catalog, and a page for what was chosen.

export interface EntryPracticeItem {
  id: string;
  label: string;
  locked?: boolean;
  lockText?: string;
  /** Absent when it isn't known. */
  done?: boolean;
}

/** One card of the catalog. */
export interface EntryPracticeGroup {
  id: string;
  label: string;
  line?: string;
  /** Picture path; a monogram without it. */
  art?: string;
  /** The picture that the topic page shows, loaded as soon as the card is pressed. */
  artLarge?: string;
  badge?: string;
  /** 0 to 1, drawn as a bar. */
  share?: number;
  locked?: boolean;
  lockText?: string;
  /** Follows the lock text. */
  lockHint?: string;
  /** The card is selected first, then confirmed with a button of this name. */
  pick?: { action: string };
  /** Without items a press opens the group itself. */
  items?: readonly EntryPracticeItem[];
}

export interface EntryPracticeSection {
  title?: string;
  groups: readonly EntryPracticeGroup[];
}

export interface EntryTopic {
  /** Picture path. */
  art?: string;
  /** The small line above the title. */
  kicker?: string;
  title: string;
  line?: string;
  control?: ReactNode;
  /** Stands under the action. */
  note?: string;
}

export interface EntryPracticeSpec {
  sections: readonly EntryPracticeSection[];
  /** The item is null for a group without items. */
  onOpen: (groupId: string, itemId: string | null) => void;
  /** While set, its page replaces the entry. */
  topic?: EntryTopic | null;
  onClose: () => void;
  /** Work is under way: the page's own back button waits. */
  busy?: boolean;
}

export interface EntryV3Props {
  experience: TrainerExperience;
  onExperience: (experience: TrainerExperience) => void;
  switchLocked?: boolean;
  game: EntryGameSpec;
  practice: EntryPracticeSpec;
}

/** What a trainer says about itself; the entry decides where it stands and how it looks. */
export interface TrainerEntryProps {
  trainer: TrainerKey;
  accessToken: string;
  /** In place of the trainer's own title and how-to lines. */
  title?: string;
  how?: readonly string[];
  showHelp?: boolean;
  onBack: () => void;
  facts?: readonly EntryFact[];
  /** Above the reels. */
  top?: ReactNode;
  segments?: readonly EntrySegment[];
  draw?: EntryDraw;
  /** After the reels. */
  body?: ReactNode;
  /** Before the action: gates and limits. */
  notice?: ReactNode;
  action?: EntryAction;
  /** Stands under the action. */
  hint?: string | ((values: readonly string[]) => string);
  /** Read aloud politely when it changes. */
  loot?: ReactNode;
  quiet?: readonly EntryQuietLink[];
  more?: readonly EntryMoreItem[];
  moreBody?: ReactNode;
  entryControls?: ReactNode;
  library?: EntryLibrary;
  /** Its change scrolls what was drawn and the action into view again. */
  revealKey?: string;

  /** Shown by the classic entry only. */
  choices?: EntrySegment;
  today?: EntryToday;

  /** Without it a trainer always gets the classic entry. */
  v3?: EntryV3Props;

  // `TrainerEntry` adds these; trainers leave them out.
  track?: readonly EntryTrackCell[];
  libraryMarks?: EntryLibraryMarks;
}
