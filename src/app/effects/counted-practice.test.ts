/*
 * Calls the trainers' API functions against canned answers and counts how often they announce a
 * saved practice. Finished practices must do so once, and a dialog turn before the last not at
 * all.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { notifyPracticeSaved } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { sendDialogTurn } from "../../trainers/dialogs/dialogs-api";
import { resultOf } from "../../trainers/dialogs/testing";
import { submitDuelAnswers, submitDuelAttempt } from "../../trainers/league/duels/duel-api";
import { endMentorSession } from "../../trainers/mentor/mentor-api";

// The rest of the cache module stays real; only the announcement becomes a spy.
vi.mock(import("../../core/api/cache"), async (original) => ({
  ...(await original()),
  notifyPracticeSaved: vi.fn(),
}));

beforeEach(() => {
  // Without the reset the calls would add up, and the second row would count 2 instead of 1.
  vi.mocked(notifyPracticeSaved).mockReset();
});

const turn = { turnId: "t", text: "Давайте к пятнице" };
const score = { score: {} };

test.each<[string, unknown, () => Promise<unknown>, number]>([
  ["a talk with the mentor", {}, () => endMentorSession("t", "s"), 1],
  ["a game of a duel", score, () => submitDuelAnswers("t", "d", []), 1],
  ["a spoken duel", score, () => submitDuelAttempt("t", "d", { game: "tongue" } as never), 1],
  [
    "the last turn of a dialog",
    resultOf({ status: "finished" }),
    () => sendDialogTurn("t", "r", turn),
    1,
  ],
  ["a turn before the last", resultOf(), () => sendDialogTurn("t", "r", turn), 0],
])("the screens hear of a counted practice: %s", async (_, answer, play, times) => {
  fakeNetwork(() => Response.json(answer));
  // A canned answer may be too bare for the caller, so a rejection is ignored and the count alone
  // decides.
  await play().catch(() => {});
  expect(notifyPracticeSaved).toHaveBeenCalledTimes(times);
});
