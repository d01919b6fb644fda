/** Words a minute at the normal speed of the teleprompter; a speed is a factor of it. */
export const PROMPTER_BASE_WPM = 140;
/** 3, 2, 1: before a teleprompter take, and before a game. */
export const PROMPTER_COUNTDOWN_S = 3;
