export type UsageLimitState = "unknown" | "unlimited" | "exhausted" | "low" | "open";

/** How a tile or a gate shows what is left of a counter. */
export function usageLimitState(
  usage: { allowed: boolean; limit: number | null; remaining: number | null } | null | undefined,
): UsageLimitState {
  if (!usage) return "unknown";
  if (usage.limit === null) return "unlimited";
  if (!usage.allowed || (usage.remaining !== null && usage.remaining <= 0)) return "exhausted";
  return usage.remaining === 1 ? "low" : "open";
}
