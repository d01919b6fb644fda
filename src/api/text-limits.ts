/* How much people must and may write, in characters unless the name says words. */

export const NAME_MAX_LENGTH = 32;
/** In the league. */
export const NICKNAME_MIN_LENGTH = 2;
export const NICKNAME_MAX_LENGTH = 20;
/** A take of the first run, written by those who can't speak now. */
export const T10_TEXT_MIN = 20;
export const T10_TEXT_MAX = 600;
/** Persuasion and self-introduction. */
export const COACH_ANSWER_MIN_WORDS = 20;
export const COACH_ANSWER_MAX = 6000;
export const COACH_CONTEXT_MAX = 280;
/** Who speaks, and who listens. */
export const COACH_ROLE_MAX = 80;
export const COACH_PURPOSE_MAX = 100;
/** A speech of one's own, whole and by its parts. `core/own-text.ts` says how long it may be. */
export const SPEECH_TEXT_MIN = 20;
export const SPEECH_BLOCK_MAX = 280;
export const SUPPORT_MESSAGE_MAX = 4000;
export const DIALOG_ANSWER_MAX = 600;
export const DIALOG_FEEDBACK_COMMENT_MAX = 300;
export const MENTOR_LINE_MIN = 3;
export const MENTOR_LINE_MAX = 2000;
/** A situation that the mentor analyses in writing. */
export const MENTOR_TEXT_MIN_CHARS = 40;
export const MENTOR_TEXT_MAX_CHARS = 6000;
export const OWN_PRACTICE_ANSWER_MAX = 10_000;
export const LEAGUE_REPORT_MAX = 500;
export const DIPLOMA_ADDRESS_MAX = 300;
export const RATING_COMMENT_MAX = 1000;
export const SURVEY_COMMENT_MAX = 1000;
/** What was wrong with an analysis. */
export const VOTE_COMMENT_MAX = 300;
