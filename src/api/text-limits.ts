/* How many characters people may write, in the fields and on the server. */

export const NAME_MAX_LENGTH = 32;
export const SUPPORT_MESSAGE_MAX = 4000;
export const DIALOG_ANSWER_MAX = 600;
export const DIALOG_FEEDBACK_COMMENT_MAX = 300;
export const MENTOR_LINE_MAX = 2000;
export const OWN_PRACTICE_ANSWER_MAX = 10_000;
export const LEAGUE_REPORT_MAX = 500;
/** What was wrong with an analysis. */
export const VOTE_COMMENT_MAX = 300;
