/*
 * Keeps each account's XP, award progress and unlocked awards, and serves them to the client.
 * `reward` writes that state: it raises progress, unlocks what has met its target and adds the XP.
 * An unlocked award waits as an unshown event until the ack route or `takeUnshownAwards` sets its
 * `isShown` flag. Rank is not stored but worked out from the total XP whenever it is needed.
 */
import { randomUUID } from "node:crypto";
import awards from "../content/awards.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";

/**
 * Must stay in ascending order of `minXp`: `rankFor` takes the last threshold passed, and the
 * route finds the next rank at `ordinal + 1`.
 */
const RANKS = [
  { key: "novice", title: "Новичок", minXp: 0 },
  { key: "speaker", title: "Собеседник", minXp: 100 },
  { key: "storyteller", title: "Рассказчик", minXp: 300 },
  { key: "orator", title: "Оратор", minXp: 800 },
  { key: "master", title: "Мастер слова", minXp: 2000 },
].map((rank, ordinal) => ({ ...rank, ordinal }));

type Rank = (typeof RANKS)[number];

function rankFor(xp: number): Rank {
  // With 350 XP the last threshold passed is 300, so the rank is `storyteller`; exactly 100 XP is
  // already `speaker`. The fallback is reached only when no threshold is passed, as with a
  // negative total.
  return RANKS.findLast(({ minXp }) => xp >= minXp) ?? (RANKS[0] as Rank);
}

/** What somebody's invitations carry. */
export const referralCode = ({ id }: Account) => id.slice(0, 8);

export const rewards = defineFamily({
  name: "rewards",
  account: () => ({
    totalXp: 0,
    /** How far each award has come. */
    reached: {} as Record<string, number>,
    /** `eventId` names the moment, for the client to say that it has shown it. */
    unlocked: {} as Record<string, { at: string; eventId: string; isShown: boolean }>,
  }),
  content: awards,
  routes(app, service) {
    app.get("/v1/me/gamification", (c) => {
      const account = service.account(c);
      const { totalXp, unlocked } = rewards.of(account);
      const rank = rankFor(totalXp);
      // The top rank has nothing after it, so `nextRank` and `xpToNextRank` are both null there.
      // At 350 XP the latter is 800 - 350 = 450.
      const nextRank = RANKS[rank.ordinal + 1] ?? null;
      return c.json({
        totalXp,
        rank,
        nextRank,
        xpToNextRank: nextRank && nextRank.minXp - totalXp,
        referralCode: referralCode(account),
        achievements: rewards.content(service).map((award, index) => ({
          code: award.code,
          title: award.title,
          description: award.description,
          category: award.category,
          comingSoon: false,
          sortOrder: index,
          imageUrl: `/achievements/${award.code}.svg`,
          unlocked: award.code in unlocked,
          unlockedAt: unlocked[award.code]?.at ?? null,
          xpReward: award.xp,
        })),
      });
    });

    app.get("/v1/me/achievement-progress", (c) => {
      const { reached } = rewards.of(service.account(c));
      // Stored progress can run past the target, so it is capped here: 9 towards a target of 7 is
      // sent as 7.
      const items = rewards.content(service).map(({ code, target }) => ({
        code,
        value: Math.min(reached[code] ?? 0, target),
        target,
      }));
      return c.json({ items });
    });

    app.get("/v1/me/achievement-events", (c) => {
      const { unlocked } = rewards.of(service.account(c));
      // Events follow the order of the content, not the order in which they were unlocked.
      const events = rewards.content(service).flatMap(({ code, title, description }) => {
        const event = unlocked[code];
        if (!event || event.isShown) return [];
        return [{ id: event.eventId, code, title, description, unlockedAt: event.at }];
      });
      return c.json({ events });
    });

    app.post("/v1/me/achievement-events/:id/ack", (c) => {
      const { unlocked } = rewards.of(service.account(c));
      const eventId = c.req.param("id");
      const event = Object.values(unlocked).find((one) => one.eventId === eventId);
      if (event) event.isShown = true;
      return c.json({ ok: true });
    });
  },
});

/**
 * Gives what an action has earned, and the "ritual" that tells of it. `reached` says how far the
 * awards have come by it: `{ streak_7: 3 }`.
 */
export function reward(
  service: Service,
  account: Account,
  { xp = 0, reached = {} }: { xp?: number; reached?: Record<string, number> },
) {
  const own = rewards.of(account);
  const before = own.totalXp;
  // This filter also writes: progress is saved for each award in the content, whether or not it
  // unlocks. The maximum keeps the best value, so a streak of 2 after one of 5 leaves 5. Checking
  // `unlocked` stops an award from paying its XP twice.
  const unlocked = rewards.content(service).filter(({ code, target }) => {
    own.reached[code] = Math.max(own.reached[code] ?? 0, reached[code] ?? 0);
    return own.reached[code] >= target && !own.unlocked[code];
  });
  for (const { code } of unlocked) {
    own.unlocked[code] = { at: service.isoNow(), eventId: randomUUID(), isShown: false };
  }
  // The sum starts from the action's own XP: 10 for the action and awards of 50 and 20 add 80.
  own.totalXp += unlocked.reduce((sum, award) => sum + award.xp, xp);

  const rank = rankFor(own.totalXp);
  return {
    xpGained: own.totalXp - before,
    totalXp: own.totalXp,
    rankKey: rank.key,
    previousRankKey: rankFor(before).key,
    rankTitle: rank.title,
    achievementsUnlocked: unlocked.map(({ code, title, xp }) => ({ code, title, xpAwarded: xp })),
  };
}

/** The first run has its own ceremony for what it has earned, which home must not repeat. */
export function takeUnshownAwards(service: Service, account: Account) {
  const { unlocked } = rewards.of(account);
  return rewards.content(service).flatMap(({ code, title, xp }) => {
    const event = unlocked[code];
    if (!event || event.isShown) return [];
    // Marked while being read, so a second call returns nothing and the events route leaves these
    // awards out.
    event.isShown = true;
    return [{ code, title, xpAwarded: xp }];
  });
}
