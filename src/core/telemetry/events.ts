/*
 * Sieves analytics events by name and by detail. Names are checked against one list, from which
 * their type is derived too. Details first pass a general sieve that looks at the shape of names
 * and values and caps their number; where an event has rules of its own, a second sieve then keeps
 * just the texts that those allow. An event without rules gets the general sieve alone.
 */
import { clamp } from "../util/clamp";

/**
 * Which events may leave the device, and with which details. Counts, choices and ids only: nothing
 * that a person wrote or said can get through, whatever a screen hands over.
 */

export interface AnalyticsEvent {
  action: AnalyticsEventName;
  metadata: EventMetadata;
}

/**
 * Flat by design of the sieve: nested objects, lists and null have no place in it.
 */
export type EventMetadata = Record<string, boolean | number | string>;
/**
 * Taken from the list, so a new event is added there and nowhere else. A rule for a name that
 * isn't listed fails to compile.
 */
export type AnalyticsEventName = (typeof ANALYTICS_EVENTS)[number];

/**
 * Without `as const` the names would widen to plain strings, and the type made from them would
 * accept any text.
 */
const ANALYTICS_EVENTS = [
  "section_view",

  // First run and onboarding
  "onboarding_boot_ready",
  "onboarding_welcome_viewed",
  "onboarding_welcome_cta_click",
  "onboarding_intro_opened",
  "onboarding_intro_finished",
  "onboarding_intro_abandoned",
  "onboarding_quiz_step",
  "onboarding_quiz_complete",
  "onboarding_trajectory_continue",
  "onboarding_first_practice_start",
  "first_attempt_start",
  "first_attempt_complete",
  "home_cta_click",
  "first_run_step",

  // Trainers
  "trainer_home_card_click",
  "trainer_open",
  "trainer_intro_open",
  "trainer_intro_complete",
  "trainer_mode_change",
  "trainer_category_change",
  "trainer_settings_change",
  "trainer_spin",
  "trainer_prep_start",
  "trainer_prep_skip",
  "trainer_prep_complete",
  "trainer_research_start",
  "trainer_research_ready",
  "trainer_research_complete",
  "trainer_speak_start",
  "trainer_speak_complete",
  "trainer_speak_abort",
  "trainer_share_topic",
  "trainer_share_result",
  "trainer_share_outside",
  "trainer_outside_checklist_open",
  "trainer_text_open",
  "trainer_text_analysis",
  "trainer_text_rehearse_start",
  "trainer_text_complete",
  "trainer_again",
  "trainer_exit",
  "analysis_rated",
  "teleprompter_follow_rated",
  "diction_attempt",
  "diction_level_unlock",
  "diction_card_read",
  "diction_card_skip",
  "diction_record_start",
  "diction_round_done",

  // The rest of the app
  "first_minute_view",
  "first_minute_start",
  "ai_result_view",
  "second_attempt_start",
  "second_attempt_result",
  "share_open",
  "share_sent",
  "quota_gate_view",
  "weekly_report_open",
  "home_tile_click",
  "home_block_view",
  "hub_tile_open",
  "hub_recommendation_click",
  "hub_history_open",
  "time_to_first_practice",
  "week_goal_set",
  "program_build",
  "program_day_complete",
  "retell_result",
  "voice_warmup_result",
  "home_today_why_open",
  "screen_wake_lock",
  "first_week_tomorrow_view",
  "challenge_friend_share",
  "challenge_friend_open",
  "home_shortcut_view",
  "home_shortcut_tap",
  "home_shortcut_close",
  "home_shortcut_added",
  "share_story_tap",
  "share_story_result",
  "news_channel_view",
  "news_channel_click",
  "news_channel_dismiss",
  "invite_section_open",
  "invite_share_tap",
  "invite_share_sent",
  "invite_rules_open",
  "invite_soon_open",
  "app_open",
  "wall_view",
  "moment_view",
  "moment_action",
  "voice_mic_hint_shown",
  "voice_mic_hint_recheck",
  "firstrun_wow_step",
  "wait_game",
  "app_resume",
] as const;

/** A text either is one of a list or matches a pattern. */
type ParamRule = readonly string[] | RegExp;

/**
 * At most 32 characters, small Latin letters first. The targets of app openings are tested against
 * it before they are tracked, so narrowing it changes those as well.
 */
export const SHORT_ID = /^[a-z][a-z0-9_]{0,31}$/;
/**
 * Like a short id, but up to 64 characters and with colons between its parts.
 */
const PATH_ID = /^[a-z][a-z0-9_:]{0,63}$/;
/**
 * Capitals and hyphens count here, and a digit may come first.
 */
const TOPIC_ID = /^[\w-]{1,55}$/;
/**
 * Tests a text: a count has to be handed over as "3", since the number 3 is dropped by an event's
 * rules.
 */
const UP_TO_THREE = /^[0-3]$/;
/**
 * Nine digits reach 999999999 ms, which is about eleven and a half days.
 */
const MILLISECONDS = /^\d{1,9}$/;

/**
 * A flag is sent as the text "true" or left out. The boolean true passes the general sieve but not
 * an event's rules.
 */
const YES = ["true"];
const DICTION_MODES = ["tongue_twisters", "simple_sounds", "complex_sounds", "complex_texts"];
const DICTION_TEMPOS = ["slow", "normal", "fast"];
const NEWS_PLACES = { source: ["home_invite", "notification_settings", "profile"] };
const SHORTCUT_PLACES = { place: ["home", "profile"] };
/**
 * Serves both the outcome and the guess, so the two can be compared word for word.
 */
const CHANGES = ["better", "same", "worse"];

/**
 * A step that isn't listed here loses its `step` detail, while the event itself keeps its other
 * details.
 */
const FIRST_RUN_STEPS = [
  "shown",
  "hello",
  "speak",
  "recording_started",
  "recording_finished",
  "phrase_skipped",
  "result",
  "role",
  "path",
  "messages",
  "reminders",
  "later",
  "done",
  "quiz_improve",
  "quiz_week",
  "quiz_skip_all",
  "trainer_day1",
  "return_day2",
];

/**
 * These belong to `firstrun_wow_step`; the list above belongs to `first_run_step`. Some names
 * stand in both, so a new step goes into the list of the event that sends it.
 */
const TWO_TAKE_STEPS = [
  "launch",
  "welcome",
  "permit",
  "rec_start",
  "rec_done",
  "rec_cancel",
  "rec_silence",
  "rec_queued",
  "analysis",
  "reward",
  "result",
  "q1",
  "q2",
  "q3",
  "path",
  "save",
  "messages",
  "home",
  "welcome_cta_visible",
  "welcome_leave",
  "name",
  "q_goal",
  "howto",
  "situation",
  "intro",
  "text_start",
  "text_done",
  "variants",
  "rec2_start",
  "rec2_done",
  "text2_start",
  "text2_done",
  "self_guess",
  "compare",
  "rec3_start",
  "rec3_done",
  "text3_start",
  "text3_done",
];

/** An event with rules carries these details and no others, all of them as texts. */
const EVENT_PARAM_RULES: { [Name in AnalyticsEventName]?: Record<string, ParamRule> } = {
  analysis_rated: { answer: ["helpful", "not_helpful"], trainer: SHORT_ID },
  teleprompter_follow_rated: {
    answer: ["kept_up", "not_really"],
    device: ["iphone", "ipad"],
    lagged: YES,
    ran_ahead: YES,
    lost_place: YES,
    not_heard: YES,
  },
  news_channel_view: NEWS_PLACES,
  news_channel_click: NEWS_PLACES,
  news_channel_dismiss: NEWS_PLACES,
  program_build: { source: SHORT_ID, focus: PATH_ID },
  program_day_complete: { day: /^([1-9]|1[0-4])$/, kind: ["steps", "repeat"] },
  diction_attempt: {
    mode: DICTION_MODES,
    tempo: DICTION_TEMPOS,
    rating: ["clean", "stumble", "blurred"],
    source: ["read", "record"],
  },
  diction_level_unlock: { mode: DICTION_MODES, level: DICTION_TEMPOS },
  diction_card_read: {
    mode: DICTION_MODES,
    tempo: DICTION_TEMPOS,
    format: ["whole", "parts"],
    reps: /^1?\d$/,
  },
  diction_card_skip: { mode: DICTION_MODES, stage: ["card", "rate", "recorded"] },
  diction_record_start: { mode: DICTION_MODES, tempo: DICTION_TEMPOS },
  diction_round_done: {
    mode: DICTION_MODES,
    read: UP_TO_THREE,
    recorded: UP_TO_THREE,
    rated: UP_TO_THREE,
  },
  first_run_step: {
    step: FIRST_RUN_STEPS,
    entry: ["start", "resume", "reoffer"],
    platform: ["telegram", "ios"],
    look: ["v9", "v11"],
    hello: ["skip", "plain"],
    skipped_at: ["hello", "speak", "analyzing"],
    quiz: ["on", "off"],
  },
  firstrun_wow_step: {
    step: TWO_TAKE_STEPS,
    platform: ["telegram", "ios"],
    flow: ["t10", "wow"],
    attempt: ["2", "3"],
    delta: /^-?\d{1,3}$/,
    outcome: CHANGES,
    guess: CHANGES,
    variant: ["direct", "strengthFirst", "withExample"],
    variants_source: ["ai", "improved", "template"],
    problems: /^[1-7]$/,
    situation: ["job", "talk", "deal", "boss", "new", "self"],
    week_days: ["3", "5", "7"],
    ms_from_start: MILLISECONDS,
    reason: ["back", "close", "hidden", "mic_error", "silence", "too_short", "network"],
    rec_sec: /^\d{1,3}$/,
    via: ["main_button", "page"],
    ms: MILLISECONDS,
    ms_on_screen: MILLISECONDS,
  },
  challenge_friend_share: { topicId: TOPIC_ID },
  challenge_friend_open: { source: ["challenge", "topic"], topicId: TOPIC_ID },
  home_shortcut_view: SHORTCUT_PLACES,
  home_shortcut_tap: SHORTCUT_PLACES,
  home_shortcut_close: { place: ["home"] },
  home_shortcut_added: { place: ["home", "profile", "other"] },
  share_story_result: { result: ["opened", "failed"] },
  invite_section_open: {
    from: ["profile"],
    counted: UP_TO_THREE,
    platform: ["telegram", "native"],
  },
  invite_share_tap: { method: ["share_url", "native_sheet"] },
  invite_share_sent: { method: ["share_url", "native_sheet"], result: ["shared", "copied"] },
  app_open: {
    entry: [
      "direct",
      "bot_tracked",
      "bot_link",
      "site",
      "lead",
      "friend",
      "push",
      "week_sanvel",
      "other",
    ],
    target: SHORT_ID,
    platform: ["telegram", "native"],
  },
  wall_view: { wall: ["quota_gate"], key: SHORT_ID, strength: ["hard_cap", "day_limit"] },
  voice_mic_hint_shown: {
    step: ["resonance", "range"],
    reason: ["denied", "silent", "busy", "unsupported"],
  },
  voice_mic_hint_recheck: {
    step: ["resonance", "range"],
    result: ["granted", "denied", "busy"],
  },
  screen_wake_lock: {
    status: ["active", "refused", "unsupported"],
    via: ["auto", "gesture"],
    platform: ["telegram", "web", "native"],
    device: ["ios", "android", "desktop", "unknown"],
  },
};

/**
 * Counted before an event's own rules are applied, so details that those rules drop later still
 * use up places. `firstrun_wow_step` has more rules than this and can't carry a detail for each of
 * them at once.
 */
const MAX_PARAMS = 12;
/**
 * A letter has to come first, which turns away list indexes and names such as "__proto__".
 */
const PARAM_NAME = /^[a-z]\w{0,31}$/i;
/**
 * Neither a space nor a Cyrillic letter fits, so a sentence fails as a whole instead of being cut.
 * An empty text fails too.
 */
const PARAM_TEXT = /^[\w.:,-]{1,64}$/;
const NUMBER_LIMIT = 1_000_000_000;

/**
 * Typed as a set of unknown values so that `has` takes whatever the caller holds, without a cast.
 */
const eventNames: ReadonlySet<unknown> = new Set(ANALYTICS_EVENTS);

export const isCatalogueEvent = (name: unknown): name is AnalyticsEventName => eventNames.has(name);

/** Keeps the first twelve details that are short, flat and without free text. */
export function sanitizeEventMetadata(params: unknown): EventMetadata {
  // Filled afresh, so the caller's object is never changed.
  const safe: EventMetadata = {};
  if (typeof params !== "object" || params === null || Array.isArray(params)) return safe;

  let kept = 0;
  // The order in which the caller wrote the details decides which ones stay when there are too
  // many.
  for (const [name, value] of Object.entries(params)) {
    if (kept === MAX_PARAMS) break;
    const safeValue = PARAM_NAME.test(name) ? sanitizeValue(value) : undefined;
    // Compared with undefined because false and 0 are details worth keeping. A refused detail
    // takes no place: of thirteen with two bad ones, eleven stay.
    if (safeValue === undefined) continue;
    safe[name] = safeValue;
    kept += 1;
  }
  return safe;
}

function sanitizeValue(value: unknown): boolean | number | string | undefined {
  if (typeof value === "boolean") return value;
  // NaN and the infinities go on to the text branch, become an empty text there and are refused.
  if (typeof value === "number" && Number.isFinite(value)) {
    // Clamped first, then rounded to two decimals: 3.14159 becomes 314.159, then 314, then 3.14.
    return Math.round(clamp(value, -NUMBER_LIMIT, NUMBER_LIMIT) * 100) / 100;
  }
  // Spaces at the ends are forgiven, so " slow " passes as "slow". Null, objects and functions
  // turn into the empty text, which the pattern refuses.
  const text = typeof value === "string" ? value.trim() : "";
  return PARAM_TEXT.test(text) ? text : undefined;
}

/**
 * Takes a name that is already known to be listed; `isCatalogueEvent` narrows an unknown one to
 * that type.
 */
export function filterEventParams(event: AnalyticsEventName, params: unknown): EventMetadata {
  const safe = sanitizeEventMetadata(params);
  const rules = EVENT_PARAM_RULES[event];
  if (!rules) return safe;
  // Goes through the rules and not through the details, so a detail without a rule is left out
  // without a word.
  return Object.fromEntries(
    Object.entries(rules).flatMap(([name, rule]) => {
      // With the rules of `program_day_complete`, day "14" stays, while "15" and the number 14 are
      // dropped. A missing detail is undefined here and drops out the same way.
      const value = safe[name];
      return typeof value === "string" && allows(rule, value) ? [[name, value]] : [];
    }),
  );
}

/**
 * `test` finds a match anywhere in a text, so each pattern needs its ^ and $. A pattern with the g
 * flag would remember its place between calls and give changing answers.
 */
const allows = (rule: ParamRule, text: string) =>
  rule instanceof RegExp ? rule.test(text) : rule.includes(text);
