/*
 * Keeps each account's history of finished trainer rounds with their ratings and a running total,
 * and hands out what practice and analysed takes earn. The rounds route stores through keepRound,
 * which other families can call too. The client's round id ties a round to its rating and lets a
 * repeated post of a kept round go by without effect. The trainer name that roundTrainer works out
 * from mode and topic goes on to notePractice.
 */
import { randomUUID } from "node:crypto";
import { VOICE_WARMUP_TOPIC_ID } from "../../src/api/schemas/voice-warmup";
import { TRAINER_ROUND_XP } from "../../src/api/trainers/trainer-constants";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { notePractice } from "./progress";
import { reward, rewards, takeUnshownAwards } from "./rewards";

const MODES = ["cuff", "research", "text", "voice", "speech"];

interface NewRound {
  topicId: string;
  mode: string;
  clientRoundId: string;
  speakElapsedSec: number;
  /**
   * Whatever else the client sends with a round is kept and comes back in the history.
   */
  [detail: string]: unknown;
}

interface Round extends NewRound {
  id: string;
  completedAt: string;
}

/**
 * Cuts the history alone; the total goes on counting past it.
 */
const KEPT_ROUNDS = 500;

export const trainerRounds = defineFamily({
  name: "trainer-rounds",
  account: () => ({
    /** Newest first. */
    rounds: [] as Round[],
    total: 0,
    /** By the client's id of the round: a rating may be here before its round. */
    ratings: {} as Record<string, number>,
  }),
  routes(app, service) {
    app.post("/v1/trainer/rounds", async (c) => {
      const account = service.account(c);
      const own = trainerRounds.of(account);
      // The rating is split off from the details, so that it lives in ratings alone and a later
      // change needs no search through the rounds.
      const { topicId, mode, clientRoundId, speakElapsedSec, selfRating, ...details } =
        await readBody(c);
      if (typeof topicId !== "string" || typeof clientRoundId !== "string") {
        refuse(400, "ROUND_INCOMPLETE");
      }
      if (!MODES.includes(String(mode)) || typeof speakElapsedSec !== "number") {
        refuse(400, "ROUND_INCOMPLETE");
      }

      // A client may send a round again when the answer was lost. It then gets a normal answer
      // with created false, and neither the total nor the practice grows twice.
      const isNew = !own.rounds.some((round) => round.clientRoundId === clientRoundId);
      if (isNew) {
        keepRound(service, account, {
          ...details,
          topicId,
          mode: String(mode),
          clientRoundId,
          speakElapsedSec,
        });
        // A rating that the PATCH route stored earlier wins: with 4 already there, a round that
        // arrives with 2 leaves the 4.
        if (typeof selfRating === "number") own.ratings[clientRoundId] ??= selfRating;
        const trainer = roundTrainer(String(mode), topicId);
        // What was said to the coach was counted with its analysis.
        const isCounted = mode === "voice" && (trainer === "diagnosis" || trainer === "persuasion");
        const seconds = isCounted ? 0 : speakElapsedSec;
        notePractice(service, account, { trainer, seconds, xp: TRAINER_ROUND_XP });
      }
      const { totalXp } = rewards.of(account);
      return c.json({ created: isNew, xpApplied: isNew, totalXp, totalRounds: own.total });
    });

    app.patch("/v1/trainer/rounds/rating", async (c) => {
      const { ratings } = trainerRounds.of(service.account(c));
      const { clientRoundId, selfRating } = await readBody(c);
      if (typeof clientRoundId !== "string") refuse(400, "ROUND_REQUIRED");
      // Written as a negation so that NaN fails too. Fractions such as 4.5 pass.
      if (typeof selfRating !== "number" || !(selfRating >= 1 && selfRating <= 5)) {
        refuse(400, "RATING_INVALID");
      }
      ratings[clientRoundId] = selfRating;
      return c.json({ ok: true });
    });

    app.get("/v1/me/trainer-rounds", (c) => {
      const { rounds, ratings } = trainerRounds.of(service.account(c));
      // A missing, zero or unreadable limit becomes 5.
      const limit = Number(c.req.query("limit")) || 5;
      const items = rounds.slice(0, limit).map((round) => ({
        ...round,
        selfRating: ratings[round.clientRoundId] ?? null,
      }));
      return c.json({ items });
    });

    // What an analysed take earns; its minutes are counted elsewhere.
    app.post("/v1/me/coach-progress", async (c) => {
      const account = service.account(c);
      const { scenarioId, fillerCount } = await readBody(c);
      if (typeof scenarioId !== "string" || typeof fillerCount !== "number") {
        refuse(400, "PROGRESS_INCOMPLETE");
      }
      // The first run's phrase counted with its analysis; the minute's own awards are still to come.
      if (account.status === "onboarding") {
        const ritual = reward(service, account, { xp: 10 });
        const achievementsUnlocked = takeUnshownAwards(service, account);
        // The spread comes first, so the awards just taken replace the list that reward returned.
        return c.json({ ritual: { ...ritual, achievementsUnlocked } });
      }
      // One filler gives ai_fillers 1 and clean_minute 0; none gives 1 for both; two give 0 for
      // both.
      const ritual = reward(service, account, {
        xp: 10,
        reached: {
          ai_speech: 1,
          first_minute: scenarioId === "diagnosis-self-intro" ? 1 : 0,
          ai_fillers: fillerCount < 2 ? 1 : 0,
          clean_minute: fillerCount === 0 ? 1 : 0,
        },
      });
      return c.json({ ritual });
    });
  },
});

/** Adds a round that has just ended to somebody's history. */
export function keepRound(service: Service, account: Account, round: NewRound): void {
  // Doesn't look for duplicates: the caller must know that the round is new.
  const own = trainerRounds.of(account);
  // The server's id and time come after the spread, so fields of the same name from the client
  // can't replace them.
  own.rounds.unshift({ ...round, id: randomUUID(), completedAt: service.isoNow() });
  // With the newest in front, cutting from index 500 drops the oldest. A shorter list stays as it
  // is.
  own.rounds.splice(KEPT_ROUNDS);
  own.total += 1;
}

/** The trainer's name among the steps of the first week. */
export function roundTrainer(mode: string, topicId: string): string {
  // The order matters, as topic and mode can point to different trainers: an erudition topic in
  // mode "cuff" is "erudition", not "impromptu".
  if (topicId === VOICE_WARMUP_TOPIC_ID) return "voice_warmup";
  if (topicId.startsWith("erudition")) return "erudition";
  if (mode === "cuff" || mode === "research") return "impromptu";
  if (mode === "speech") return "speech";
  // Of the accepted modes, only "text" and "voice" get this far.
  if (topicId.startsWith("retell")) return "retell";
  return topicId === "diagnosis-self-intro" ? "diagnosis" : "persuasion";
}
