/** The trainers whose results open by a link, each with its letter there. */
const TRAINER_LETTERS = { diagnosis: "d", persuasion: "p", impromptu: "i" } as const;
type CoachTrainer = keyof typeof TRAINER_LETTERS;

/**
 * The third group must start with 1 to 8 and the fourth with 8, 9, a or b, so not every string of
 * UUID shape passes.
 */
const SESSION_ID = "[\\da-f]{8}-[\\da-f]{4}-[1-8][\\da-f]{3}-[89ab][\\da-f]{3}-[\\da-f]{12}";
const isSessionId = (text: string) => new RegExp(`^${SESSION_ID}$`, "i").test(text);

export function coachResultKey({
  sessionId,
  trainer,
}: {
  sessionId: string;
  trainer: CoachTrainer;
}): string {
  // Throwing here keeps out keys that `parseCoachResultKey` would refuse.
  if (!isSessionId(sessionId)) throw new Error("Invalid coach session id");
  return `coach_result__${TRAINER_LETTERS[trainer]}__${sessionId.toLowerCase()}`;
}

export function parseCoachResultKey(
  key: string,
): { sessionId: string; trainer: CoachTrainer } | null {
  // Without a match the id becomes "" and fails the next check. Prefix and letter are
  // case-sensitive; the id isn't. A new trainer needs its letter in this pattern as well as in
  // `TRAINER_LETTERS`.
  const [, letter, sessionId = ""] = key.match(/^coach_result__([dpi])__(.*)$/) ?? [];
  if (!isSessionId(sessionId)) return null;
  const trainers = Object.keys(TRAINER_LETTERS) as CoachTrainer[];
  const trainer = trainers.find((name) => TRAINER_LETTERS[name] === letter);
  return trainer ? { sessionId: sessionId.toLowerCase(), trainer } : null;
}

export function coachHistoryTrainer(key: string): "diagnosis" | "persuasion" | null {
  if (key === "coach_history__diagnosis") return "diagnosis";
  return key === "coach_history__persuasion" ? "persuasion" : null;
}
