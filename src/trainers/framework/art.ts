/*
 * Turns ids from the catalogues into picture paths for the library, the reels and the topics.
 * Tables translate an id into a file name, and small path builders put the folder and extension
 * around it. The library side returns finished paths and falls back to a general cover, while
 * `ENTRY_REEL_ART` returns bare names or null, which the caller has to check before using
 * `reelCoverPath`. For diction, the paths also depend on a switch that is read at each call.
 */
import type { DictionMode } from "../../api/schemas/diction";
import type { SituationKey } from "../../api/trainers/trainer-constants";
import { dictionV6Config } from "../../ui/switches/switches";
import { PERSUASION_CHARACTERS } from "./catalog/persuasion";

/*
 * Where the pictures of entries and intros lie. A cover has one name and several sizes: small in a
 * reel's cell, larger in the library, largest above a topic.
 */

const coverIn = (folder: string) => (name: string) => `/trainers/${folder}/${name}.webp`;

export const libraryCoverPath = coverIn("library");
export const reelCoverPath = coverIn("reel");
export const topicCoverPath = coverIn("topic");

/**
 * Swaps the folder only at the start of a path: `/trainers/library/x.webp` becomes
 * `/trainers/reel/x.webp`, and any other path is returned unchanged.
 */
const movedTo = (folder: string) => (path: string) =>
  path.replace(/^\/trainers\/library\//, `/trainers/${folder}/`);

/** The same cover in the other size. Pictures from elsewhere have only one. */
export const libraryToReelPath = movedTo("reel");
export const libraryToTopicPath = movedTo("topic");

/**
 * Scenes are `.jpg` files outside the trainers' folders, so `libraryToReelPath` and
 * `libraryToTopicPath` leave them as they are.
 */
const scenePath = (name: string) => `/communications/mascot-v2/${name}.jpg`;

/** The mascot at the lever. */
export const LEVER_MASCOT_ART = {
  ready: reelCoverPath("mascot-ready"),
  pull: reelCoverPath("mascot-pull"),
  cheer: reelCoverPath("mascot-cheer"),
} as const;

/** The newer diction cards brought new pictures of the modes. */
export function dictionModeCoverPath(mode: string): string {
  // Ids use underscores and these files hyphens: `tongue_twisters` gives
  // `cover-diction-tongue-twisters`.
  const name = mode.replaceAll("_", "-");
  return dictionV6Config()
    ? `/diction/modes-v3/diction-mode-${name}.webp`
    : libraryCoverPath(`cover-diction-${name}`);
}

/**
 * The shorter file names of the newer reel covers. `satisfies` checks the ids, but doesn't demand
 * that the list is complete.
 */
const DICTION_REEL_NAMES = new Map<string, string>([
  ["tongue_twisters", "tongue"],
  ["simple_sounds", "simple"],
  ["complex_sounds", "complex"],
  ["complex_texts", "texts"],
] satisfies [DictionMode, string][]);

export function dictionReelCover(mode: string): string {
  // Without the newer cards the library cover is moved to the reel folder. The newer covers lie
  // under `/diction/`, where that move has no effect, so their reel names are built below:
  // `tongue_twisters` gives `cover-diction-tongue`.
  if (!dictionV6Config()) return libraryToReelPath(dictionModeCoverPath(mode));
  const name = DICTION_REEL_NAMES.get(mode) ?? mode.replaceAll("_", "-");
  return reelCoverPath(`cover-diction-${name}`);
}

/** Open ones first; otherwise they stay in their order. */
export const unlockedFirst = <Item extends { locked?: boolean }>(
  items: readonly Item[],
): Item[] => [...items.filter((item) => !item.locked), ...items.filter((item) => item.locked)];

/**
 * Partial, so a lookup may be undefined and the type checker asks for a fallback at each use.
 */
type Names = Partial<Record<string, string>>;

/**
 * Serves the library and the reel alike, and also tells `speechScene` which roles exist.
 */
const SPEECH_ROLES: Names = {
  captain: "role-captain",
  pilot: "role-pilot",
  anchor: "role-tv-host",
  founder: "role-founder",
  professor: "role-professor",
  lawyer: "role-lawyer",
  guide: "role-guide",
  commentator: "role-commentator",
  chef: "role-chef",
  rescue: "role-rescue",
};

/**
 * Also the base of `REEL_SELF_SITUATION`, so a change here reaches the reel except for the two ids
 * replaced there.
 */
const LIBRARY_SELF_INTRO: Names = {
  "company-intro": "cover-self-introduction",
  "client-call": "cover-self-client-call",
  "mentor-meeting": "cover-self-mentor-meeting",
  interview: "cover-self-interview",
  "new-manager": "cover-self-new-manager",
  "before-talk": "cover-persuasion-speaking",
  pitch: "cover-self-pitch",
  "career-change": "cover-impromptu-career",
  networking: "cover-self-networking",
  "podcast-guest": "cover-learn-rhetoric",
};

/**
 * `satisfies` makes a new `SituationKey` without a cover a type error, which `Names` alone would
 * let through.
 */
const LIBRARY_PERSUASION: Names = {
  "salary-negotiation": "cover-persuasion-salary-negotiation",
  "job-interview": "cover-persuasion-interview",
  "presentation-opening": "cover-persuasion-speaking",
  "difficult-question": "cover-persuasion-difficult-question",
  "new-contact": "cover-persuasion-team",
  "disagree-with-manager": "cover-persuasion-close",
  "deadline-request": "cover-impromptu-business",
} satisfies Record<SituationKey, string>;

const LIBRARY_IMPROMPTU: Names = {
  general: "cover-impromptu-general",
  work: "cover-impromptu-career",
  subjects: "cover-impromptu-objects",
  personality: "cover-impromptu-personality",
  history: "cover-impromptu-history",
  media: "cover-impromptu-culture",
  growth: "cover-impromptu-growth",
  tech: "cover-impromptu-technology",
  beauty: "cover-impromptu-health",
  business: "cover-impromptu-business",
  cognition: "cover-learn-thinking",
  evidence: "cover-learn-psychology",
  econ: "cover-learn-economics",
  edu: "cover-learn-education",
  ai_media: "cover-learn-ai",
  society_sys: "cover-learn-society",
  science: "cover-learn-science",
  rhetoric: "cover-learn-rhetoric",
  paradoxes: "cover-learn-paradoxes",
};

/**
 * Names for `scenePath`, not for a cover, which is why they keep their underscores.
 */
const LIBRARY_DICTION: Names = {
  tongue_twisters: "diction_tongue_twister",
  simple_sounds: "diction_clear_endings",
  complex_sounds: "diction_fillers",
  complex_texts: "diction_warmup",
} satisfies Record<DictionMode, string>;

/**
 * Moods with a library picture of their own; `ENTRY_LIBRARY_ART.mood` shows "friendly" for the
 * others.
 */
const LIBRARY_MOODS = ["friendly", "hurry", "doubt", "tough"];

/** Takes turns through the names. */
const inTurn =
  (...names: [string, ...string[]]) =>
  (position: number) =>
    scenePath(names[position % names.length] ?? names[0]);

/** The covers of library groups. */
export const ENTRY_LIBRARY_ART = {
  selfIntro: (id: string) => libraryCoverPath(LIBRARY_SELF_INTRO[id] ?? "cover-self-introduction"),
  persuasion: (id: string) =>
    libraryCoverPath(LIBRARY_PERSUASION[id] ?? "cover-persuasion-manager"),
  impromptu: (id: string) => libraryCoverPath(LIBRARY_IMPROMPTU[id] ?? "cover-impromptu-general"),
  speechRole: (id: string) => libraryCoverPath(SPEECH_ROLES[id] ?? "role-tv-host"),
  mood: (id: string) => libraryCoverPath(`mood-${LIBRARY_MOODS.includes(id) ? id : "friendly"}`),
  diction: (mode: string) => scenePath(LIBRARY_DICTION[mode] ?? "diction_warmup"),
  /** By level, from 1 on. */
  retell: (level: number) =>
    inTurn("materials_checklist", "materials_reading", "course_homework")(level - 1),
  /** By the group's position, from 0 on. */
  voice: inTurn("practice_reminder_voice", "diction_warmup", "practice_reminder_stage"),
  /** By the word's position, from 0 on. */
  erudition: inTurn("impromptu_topic", "materials_new", "impromptu_story"),
};

/**
 * The replacements have to follow the spread, or the library's names would win. In the library
 * these two ids borrow covers of other subjects.
 */
const REEL_SELF_SITUATION: Names = {
  ...LIBRARY_SELF_INTRO,
  "career-change": "cover-self-career-change",
  "podcast-guest": "cover-self-podcast-guest",
};

const REEL_PERSUASION_SITUATION: Names = {
  ...LIBRARY_PERSUASION,
  "disagree-with-manager": "cover-persuasion-manager",
  "deadline-request": "cover-persuasion-deadline-request",
};

/**
 * Keys are in lower case, because `eruditionWord` lowers the word before looking it up.
 */
const ERUDITION_WORDS: Names = {
  большой: "big",
  быстрый: "fast",
  умный: "smart",
  красивый: "beautiful",
  смешной: "funny",
  злой: "angry",
  грустный: "sad",
  сильный: "strong",
  говорить: "speak",
  идти: "walk",
  думать: "think",
  бояться: "fear",
};

/** Names of the pictures in reel cells, for `reelCoverPath`; null where there is none. */
export const ENTRY_REEL_ART = {
  selfSituation: (id: string) => REEL_SELF_SITUATION[id] ?? null,
  // Not checked against any list, so a new listener needs its own `listener-` picture in the reel
  // folder.
  listener: (id: string) => `listener-${id}`,
  persuasionSituation: (id: string) => REEL_PERSUASION_SITUATION[id] ?? null,
  // The catalogue decides, not a list of files: a character added there gets a name at once, and
  // the picture has to be there too.
  mood: (id: string) =>
    PERSUASION_CHARACTERS.some((character) => character.id === id) ? `mood-${id}` : null,
  speechRole: (id: string) => SPEECH_ROLES[id] ?? null,
  // The table only confirms the role; the name is built from the id. "anchor" and 3 give
  // `scene-anchor-3`, though that role's cover is `role-tv-host`. The scene number isn't checked.
  speechScene: (role: string, scene: number) =>
    SPEECH_ROLES[role] ? `scene-${role}-${scene}` : null,
  // Levels count from 1 here; anything but 1, 2 or 3 has no cover.
  retellLevel: (level: number) =>
    [1, 2, 3].includes(level) ? `cover-retell-level-${level}` : null,
  eruditionWord(word: string) {
    const name = ERUDITION_WORDS[word.toLowerCase()];
    return name ? `cover-erudition-${name}` : null;
  },
};
