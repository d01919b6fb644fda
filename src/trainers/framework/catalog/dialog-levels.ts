/** From which persuasion level on a conversation can be had. */
const DIALOG_SCENARIO_LEVELS: Readonly<Partial<Record<string, number>>> = {
  "influence-friday-deadline": 1,
  "influence-discount-or-leave": 1,
  "influence-only-today": 1,
  "influence-just-a-minute": 1,
  "influence-bank-call": 2,
  "influence-wait-till-spring": 2,
  "influence-raw-idea": 3,
  "influence-name-your-salary": 3,
  "influence-estimate-grew": 4,
  "influence-chat-blame": 4,
  "influence-neighbour-parking": 4,
  "relations-family-dinner": 1,
  "relations-forgotten-evening": 1,
  "relations-cleaning-turns": 1,
  "relations-late-again": 1,
  "relations-trip-out-of-budget": 2,
  "relations-lend-till-payday": 2,
  "relations-week-of-silence": 3,
  "relations-friend-secret": 3,
  "relations-weekends-at-parents": 4,
  "relations-guest-two-weeks": 4,
  "relations-renovation-their-way": 4,
};

/**
 * The lookup falls back to level 1, so a scenario missing from the table is open from the start.
 * "influence-bank-call" gives 2, while an id nobody has listed gives 1. A scenario renamed
 * elsewhere but not in the table therefore drops to level 1 without an error.
 */
export const dialogScenarioMinLevel = (scenarioId: string): number =>
  DIALOG_SCENARIO_LEVELS[scenarioId] ?? 1;
