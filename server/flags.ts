/*
 * Holds two sets of client switches, to be picked by preset name. `newest` is written out by hand,
 * and `classic` is derived from its flag names when the module loads. A flag added to `newest`
 * therefore turns up in `classic` as well, switched off unless ALWAYS_ON names it. The matchmaking
 * rules are read from the duels content instead of being repeated here.
 */
import duels from "./content/duels.json" with { type: "json" };

/** What a server sends to switch the client's features, and the settings that go with some of them. */
export interface Features {
  /**
   * By flag name. Both presets hold only booleans, though the type allows other values. A flag
   * that is off in `newest` is still listed as false, since `classic` takes its names from there.
   */
  flags: Record<string, unknown>;
  /**
   * Settings by name. Many share their name with a flag, but nothing ties the two together:
   * `firstrun_t10_v1` has settings and no flag here, and `smart_route_v1` has settings while its
   * flag is off. A misspelt name is not caught by the types.
   */
  config: Record<string, unknown>;
}

/**
 * A name added here must get its entry in PRESETS too, or the types no longer fit.
 */
export type Preset = "newest" | "classic";

/** What people should meet today. */
const newest: Features = {
  flags: {
    practice_speech_diagnosis: true,
    motion: true,
    haptics: true,
    ui_sounds: true,
    trainer_ui_config: true,
    xp: false,
    motion_v3: true,
    practice_ai_mentor: true,
    situation_text_input: true,
    profile_trajectory: true,
    impromptu_ai: true,
    home_v3: true,
    practice_v3: true,
    practice_v11: true,
    first_minute_ai: true,
    support_chat: true,
    support_ai_v1: true,
    app_survey: true,
    program_v1: true,
    reminder_cap_v1: false,
    retell_v1: true,
    erudition_v1: true,
    erudition_ai_synonyms: true,
    prompter_follow_v1: true,
    prompter_v2: true,
    first_run_v9: true,
    first_run_v11: true,
    first_run_recovery_v1: true,
    trainer_entry_v2: true,
    profile_v3: true,
    trainer_result_v2: true,
    trainer_levels_v1: true,
    level_challenges_v1: true,
    level_path_v2: true,
    voice_silence_hint_v1: true,
    video_resume_v1: true,
    notify_privacy_v1: true,
    trainer_round_v11: true,
    trainer_wait_v11: true,
    trainer_wait_stats_v1: true,
    wait_game_v1: true,
    tgux_170: true,
    analysis_ask_v1: true,
    moment_analysis_ready_v1: true,
    moment_voice_compare_v1: true,
    moment_day_counted_v1: true,
    program_week_v1: false,
    firstrun_polish_v1: true,
    firstrun_quiz_v1: true,
    firstrun_wow_v1: true,
    ios_guest_first_run: false,
    day_screen_v11: true,
    trainer_entry_v11: true,
    practice_content_more_v1: true,
    trainer_entry_v3: true,
    scroll_edge_v1: true,
    trainer_level_gates_v2: true,
    diction_card_picker_v1: true,
    impromptu_one_tap_v1: true,
    impromptu_b10_v1: true,
    impromptu_retry_v2: true,
    impromptu_task_hint_v1: true,
    self_intro_b10_v1: true,
    diction_v6: true,
    motion_moments_v1: true,
    motion_fixes_1015_v1: true,
    motion_ios_webview_v2: true,
    game_intros_v1: true,
    invite_three_v1: true,
    invite_native_v1: true,
    share_story_v1: true,
    challenge_friend_v1: true,
    home_shortcut_v1: false,
    news_theme_day_v1: true,
    intro_story_once_v1: true,
    home_course_slot_v1: true,
    app_survey_triggers_v2: true,
    ios_push_ask_v1: true,
    news_channel_invite_v1: true,
    android_push_v1: true,
    push_service_more_v1: false,
    push_soft_ask_v1: false,
    reminder_week_step_v1: false,
    reminder_first_hour_v1: true,
    first_week_d2_v1: true,
    rituals_v2: true,
    reminder_cadence_v1: false,
    home_v11: true,
    dialogs_v1: true,
    dialogs_hybrid_v1: true,
    live_speech_v1: true,
    live_speech_talk_v1: true,
    ios_push_v1: true,
    device_surfaces_v1: true,
    league_v1: true,
    duels_v1: true,
    duel_matchmaking_v1: true,
    your_year_v1: true,
    league_v11: true,
    result_v3: false,
    results_unified_v1: true,
    second_attempt_coach_v1: true,
    firstrun_record_clarity_v1: true,
    materials_reader_v1: true,
    brand_icons_v1: true,
    brand_art_1015_v1: true,
    course_sections_v1: true,
    haptics_mic_guard_v1: true,
    launch_haptic_v1: true,
    diction_mic_keep_v1: true,
    bot_write_access_v1: true,
    android_site_update_v1: true,
    android_site_parity_v2: true,
    smart_route_v1: false,
  },
  config: {
    first_run_v9: {
      variantBPercent: 0,
    },
    firstrun_t10_v1: {
      percent: 100,
      platforms: ["telegram"],
    },
    firstrun_wow_v1: {
      percent: 100,
      consentInMicSheet: true,
    },
    firstrun_quiz_v1: {
      percent: 100,
    },
    first_run_hello_skip_v1: {
      percent: 100,
    },
    game_intros_v1: {
      trainers: [
        "impromptu",
        "self_presentation",
        "persuasion",
        "retell",
        "diction",
        "voice",
        "erudition",
      ],
    },
    motion_moments_v1: {},
    diction_v6: {
      layout: "a",
      helpInHeader: true,
      readRatingsCount: true,
      fastDistinctCards: false,
    },
    trainer_ui_config: {},
    duel_matchmaking_v1: {
      rules: duels.rules,
    },
    android_site_update_v1: {},
    smart_route_v1: {
      api: [],
      coach: [],
    },
  },
};

/** On in every client, also before a server has said anything. */
const ALWAYS_ON = [
  "practice_speech_diagnosis",
  "motion",
  "haptics",
  "ui_sounds",
  "trainer_ui_config",
];

/** What the client shows when no server switches anything. */
const classic: Features = {
  flags: Object.fromEntries(
    Object.keys(newest.flags)
      .filter((name) => name !== "smart_route_v1")
      .map((name) => [name, ALWAYS_ON.includes(name)]),
  ),
  config: {},
};

/**
 * How the two differ, by example: `motion` is true in both, because ALWAYS_ON names it; `home_v3`
 * is true in `newest` and false in `classic`; `xp` is false in both; `smart_route_v1` is missing
 * from `classic` altogether, and so are all settings. A name in ALWAYS_ON has an effect only if
 * `newest` lists it as well. Both objects are built once and shared by everyone who reads them, so
 * copy one before changing it: a change in place would show up for all later readers, and one made
 * to `newest` would not reach `classic`.
 */
export const PRESETS: Record<Preset, Features> = { newest, classic };

/** A guest's phone can't be registered for notifications, so a guest isn't asked for it. */
export const GUEST_FLAGS = { ios_push_v1: false, android_push_v1: false };
