/**
 * How a screen behaves: a "tab" stays mounted once seen, a "pushed" one lies on top and goes back,
 * "flow" screens belong to the daily practice. First-run hosts end themselves.
 */
export type ScreenClass = "tab" | "onboarding" | "first_run" | "pushed" | "flow";

/** Every screen of the app with its class. */
export const SCREEN_CLASSES = {
  home: "tab",
  courses: "tab",
  practice_hub: "tab",
  knowledge: "tab",
  profile: "tab",
  welcome: "onboarding",
  quiz: "onboarding",
  trajectory: "onboarding",
  first_run: "first_run",
  first_run_v9: "first_run",
  first_minute: "pushed",
  program: "pushed",
  trainer: "pushed",
  situation: "pushed",
  speech: "pushed",
  speech_diagnosis: "pushed",
  tongue_deck: "pushed",
  retell: "pushed",
  voice_warmup: "pushed",
  erudition: "pushed",
  dialogs: "pushed",
  ai_mentor: "pushed",
  coach_history: "pushed",
  support: "pushed",
  /** Moves like a pushed screen, though it never stays current. */
  practice: "flow",
  /** Counts as home wherever a tab is meant. */
  complete: "flow",
} as const satisfies Record<string, ScreenClass>;

export type ScreenKey = keyof typeof SCREEN_CLASSES;

/** The tabs from left to right, as screen changes between them move. */
export const TAB_KEYS = ["home", "courses", "practice_hub", "knowledge", "profile"] as const;

export type TabKey = (typeof TAB_KEYS)[number];
