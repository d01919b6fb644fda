/** Small mascots, for rows and steps. */
export const TRAINER_MASCOTS = {
  diction: "/trainers/mascot-v1/diction-160.webp",
  impromptu: "/trainers/mascot-v1/impromptu-160.webp",
  persuasion: "/trainers/mascot-v1/persuasion-160.webp",
  retell: "/trainers/mascot-v1/retell-160.webp",
  speechAnalysis: "/trainers/mascot-v1/speech-analysis-160.webp",
  speechStructure: "/trainers/mascot-v1/speech-structure-160.webp",
  voiceWarmup: "/trainers/mascot-v1/voice-warmup-160.webp",
  erudition: "/trainers/mascot-v1/erudition-160.webp",
};

export const ACHIEVEMENT_MASCOTS = {
  firstPractice: "/achievements/mascot-v1/practice_first-160.webp",
  month: "/achievements/mascot-v1/streak_30-160.webp",
};

/** Where leaving the game's intro never starts the take: these intros end with a countdown. */
export const GAME_INTRO_NO_START_ON_LEAVE = {
  impromptu: true,
  self_presentation: true,
  persuasion: true,
  retell: true,
  diction: false,
  voice: false,
  erudition: true,
};
