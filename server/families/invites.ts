/*
 * Links a newcomer to the person whose code they enter, and shows that person how their friends
 * are getting on. A friend's state is worked out from their diction attempts, and the host's
 * summary from those states. Reading the summary also hands out what is due: badges and referral
 * awards are written at that moment.
 */
import { FRIENDS_FOR_BADGE, type InvitesSummary } from "../../src/api/schemas/invites";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { diction } from "./diction";
import { referralCode, reward } from "./rewards";

/** A friend counts after two days with so many diction cards each. `invites-copy.ts` says it in words. */
const CARDS_A_DAY = 3;
/**
 * The index is the number of days that met the goal, capped at 2.
 */
const STATES = ["came", "day1", "counted"] as const;

export const invites = defineFamily({
  name: "invites",
  account: () => ({
    invitedBy: null as string | null,
    /** When each badge was earned. */
    badges: [] as string[],
  }),
  routes(app, service) {
    app.post("/v1/me/referral/claim", async (c) => {
      const friend = service.account(c);
      const { code } = await readBody(c);
      // An unknown code and one's own get the same refusal.
      const host = service.accounts().find((one) => referralCode(one) === code);
      if (!host || host === friend) refuse(400, "REFERRAL_INVALID");
      const own = invites.of(friend);
      // The first claim stands: it can't be moved to another host.
      if (own.invitedBy) refuse(409, "REFERRAL_CLAIMED");
      own.invitedBy = host.id;
      return c.json({ ok: true });
    });

    app.get("/v1/me/invites", (c) => {
      const host = service.account(c);
      if (!service.isOn(host, "invite_three_v1")) refuse(404, "FEATURE_DISABLED");
      return c.json(summaryOf(service, host));
    });
  },
});

function stateOf(friend: Account) {
  // A set per day, so repeating one card adds nothing: three attempts at the same card make 1, not
  // 3. The days needn't follow each other.
  const cards: Record<string, Set<string>> = {};
  for (const { day, cardId } of diction.of(friend).attempts) {
    cards[day] = (cards[day] ?? new Set()).add(cardId);
  }
  const days = Object.values(cards).filter(({ size }) => size >= CARDS_A_DAY).length;
  return STATES[Math.min(days, 2)] ?? "came";
}

function summaryOf(service: Service, host: Account): InvitesSummary {
  const { badges } = invites.of(host);
  const friends = service.accounts().filter((one) => invites.of(one).invitedBy === host.id);
  const states = friends.map(stateOf);
  const counted = states.filter((state) => state === "counted").length;

  // Adds only the badges still missing, so reading again grants none twice. Each is dated by the
  // reading that grants it.
  while (badges.length < Math.floor(counted / FRIENDS_FOR_BADGE)) badges.push(service.isoNow());
  const awards = [1, 3, 5, 10].map((target) => [`referral_${target}`, counted]);
  reward(service, host, { reached: Object.fromEntries(awards) });

  // A full round stays on the screen until the next friend has counted.
  const rounds = Math.max(0, Math.ceil(counted / FRIENDS_FOR_BADGE) - 1);
  const inRound = counted - rounds * FRIENDS_FOR_BADGE;
  const waiting = states.filter((state) => state !== "counted");
  // Set just while the full round is on show.
  const grantedAt = inRound === FRIENDS_FOR_BADGE ? badges.at(-1) : undefined;
  return {
    counted: inRound,
    friends: [...Array(inRound).fill("counted"), ...waiting]
      .slice(0, FRIENDS_FOR_BADGE)
      .map((state) => ({ state })),
    reward: grantedAt ? { kind: "badge", grantedAt } : null,
    cycle: rounds + 1,
  };
}
