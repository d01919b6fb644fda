/**
 * Gathers the coach service's paths, to which callers add the method and any query. Ids are
 * encoded, so "a/b" becomes "a%2Fb" and stays one segment.
 */
const sessions = "/v1/speech/sessions";
const session = "/v1/speech/session";

export const COACH_PATHS = {
  analyze: "/v1/speech/analyze",
  limits: "/v1/speech/limits",
  sessions,
  sessionsLatest: `${sessions}/latest`,
  // `as const` keeps the "/v1/..." template type that `readSession` requires of its path.
  sessionById: (id: string) => `${sessions}/${encodeURIComponent(id)}` as const,
  sessionClientTiming: (id: string) =>
    `${sessions}/${encodeURIComponent(id)}/client-timing` as const,
  sessionStart: `${session}/start`,
  sessionTurn: (id: string) => `${session}/${encodeURIComponent(id)}/turn` as const,
  sessionEnd: (id: string) => `${session}/${encodeURIComponent(id)}/end` as const,
  scoreTrend: "/v1/speech/score-trend",
  sessionRating: (id: string) =>
    `/v1/speech/training-history/${encodeURIComponent(id)}/rating` as const,
} as const;
