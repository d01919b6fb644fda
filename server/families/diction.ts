/*
 * Takes in self-rated reading attempts and answers with a summary per mode, all kept in the
 * account's own state. A posted attempt passes through readAttempt, is stored once per
 * clientAttemptId, and is then weighed by cleanStreak, which decides whether its mode joins
 * fastModes. Both routes end in summaryOf, so a post returns the same figures that a read straight
 * after it would give.
 */
import { randomUUID } from "node:crypto";
import {
  DICTION_CONTRACT_MODES,
  DICTION_CONTRACT_TEMPOS,
  DICTION_RATINGS,
  DICTION_ROUND_CARDS,
  type DictionSummary,
} from "../../src/api/schemas/diction";
import { readBody, refuse } from "../answers";
import content from "../content/diction-cards.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { dayAfter, notePractice } from "./progress";

type Mode = (typeof DICTION_CONTRACT_MODES)[number];

interface Attempt {
  id: string;
  /**
   * The client's key for this attempt. Posting the same key again finds the stored attempt instead
   * of adding a second one.
   */
  clientAttemptId: string;
  cardId: string;
  mode: Mode;
  tempo: (typeof DICTION_CONTRACT_TEMPOS)[number];
  selfRating: (typeof DICTION_RATINGS)[number];
  /** Null for a card that was only read aloud. */
  durationSec: number | null;
  day: string;
}

const SUMMARY_DAYS = 14;
const KEPT_ATTEMPTS = 2000;

export const diction = defineFamily({
  name: "diction",
  account: () => ({ attempts: [] as Attempt[], fastModes: [] as Mode[] }),
  content,
  routes(app, service) {
    app.get("/v1/diction/attempts/summary", (c) => c.json(summaryOf(service, service.account(c))));

    app.post("/v1/diction/attempts", async (c) => {
      const account = service.account(c);
      const { attempts, fastModes } = diction.of(account);
      const sent = readAttempt(await readBody(c));
      // No await stands between this lookup and the push, so two posts with one key cannot both
      // miss it. A key is recognised only as long as its attempt is kept.
      const known = attempts.find((one) => one.clientAttemptId === sent.clientAttemptId);
      // A repeat is answered from the stored attempt, and the values it sent this time are
      // dropped.
      const attempt = known ?? { id: randomUUID(), ...sent, day: service.today() };
      const { id, mode, durationSec } = attempt;
      let justUnlocked = false;
      if (!known) {
        attempts.push(attempt);
        if (attempts.length > KEPT_ATTEMPTS) attempts.shift();
        // The streak is read after the push, so this attempt counts towards it. A mode that has
        // entered fastModes stays there: a later miss resets the streak but locks nothing again.
        justUnlocked =
          !fastModes.includes(mode) && cleanStreak(attempts, mode) >= DICTION_ROUND_CARDS;
        if (justUnlocked) fastModes.push(mode);
        notePractice(service, account, { trainer: "tongue", seconds: durationSec ?? 0, xp: 1 });
      }
      return c.json({
        attemptId: id,
        created: !known,
        fastUnlocked: fastModes.includes(mode),
        justUnlocked,
        summary: summaryOf(service, account),
      });
    });
  },
});

function readAttempt(body: Record<string, unknown>): Omit<Attempt, "id" | "day"> {
  const { clientAttemptId, cardId, durationSec } = body;
  // Looking the value up in the contract's list turns anything unknown into undefined, which is
  // refused below.
  const mode = DICTION_CONTRACT_MODES.find((one) => one === body.mode);
  const tempo = DICTION_CONTRACT_TEMPOS.find((one) => one === body.tempo);
  const selfRating = DICTION_RATINGS.find((one) => one === body.selfRating);
  if (typeof clientAttemptId !== "string" || typeof cardId !== "string") {
    refuse(400, "ATTEMPT_INCOMPLETE");
  }
  if (!mode || !tempo || !selfRating) refuse(400, "ATTEMPT_INCOMPLETE");
  // A duration that is not a number is not refused: the card counts as read aloud only.
  const seconds = typeof durationSec === "number" ? durationSec : null;
  return { clientAttemptId, cardId, mode, tempo, selfRating, durationSec: seconds };
}

/** Clean cards in a row at the normal tempo, up to now. */
function cleanStreak(attempts: Attempt[], mode: Mode): number {
  const atNormal = attempts.filter((one) => one.mode === mode && one.tempo === "normal");
  // Without a miss the index is -1 and the whole list counts. For clean, miss, clean, clean it is
  // 1, which gives 4 - 1 - 1 = 2.
  const lastMiss = atNormal.findLastIndex(({ selfRating }) => selfRating !== "clean");
  return atNormal.length - 1 - lastMiss;
}

function summaryOf(service: Service, account: Account): DictionSummary {
  const { attempts, fastModes } = diction.of(account);
  const today = service.today();
  // Today belongs to the window: 1 - 14 is -13, so it spans today and the 13 days before.
  const firstDay = dayAfter(today, 1 - SUMMARY_DAYS);
  const recorded = attempts.filter(
    ({ day, durationSec }) => day >= firstDay && durationSec !== null,
  );
  const modes = DICTION_CONTRACT_MODES.map((mode) => {
    const own = recorded.filter((one) => one.mode === mode);
    const fastUnlocked = fastModes.includes(mode);
    // The streak looks at all kept attempts, also those without a recording or older than the
    // window. The cap keeps a locked mode from showing a full round.
    const fastStreak = Math.min(cleanStreak(attempts, mode), DICTION_ROUND_CARDS - 1);
    return {
      mode,
      clean: own.filter(({ selfRating }) => selfRating === "clean").length,
      recorded: own.length,
      fastUnlocked,
      ...(!fastUnlocked && { fastStreak }),
    };
  });
  // The sort works on a copy, so the answer keeps the contract's order of modes. It is stable, so
  // of two modes with equally few clean cards the earlier one is recommended.
  const [least] = [...modes].sort((a, b) => a.clean - b.clean);
  const recommendation = least && { mode: least.mode, cards: DICTION_ROUND_CARDS };
  return {
    days: SUMMARY_DAYS,
    modes,
    recommendation: (recorded.length > 0 && recommendation) || null,
    // A card that was read aloud and rated does the day's warm-up as well as a recorded one.
    recordedToday: attempts.filter(({ day }) => day === today).length,
  };
}
