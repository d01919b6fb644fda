/** Followed by the account's id. Whoever has a run there goes on with it. */
export const T10_STATE_KEY_PREFIX = "sanvel.first-run-t10:";
