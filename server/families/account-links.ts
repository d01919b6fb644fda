/*
 * Joins two accounts by a code that one of them asks for and the other one types in. The first
 * call leaves a hash of the code with its owner. The claim looks the owner up by that hash,
 * decides which account stays, and moves the ways of signing in over to it. The other one is
 * marked as deleted and points to the account that was kept. All refusals come before the accounts
 * are changed, so a refused claim leaves both as they were, apart from a noted miss.
 */
import { randomInt } from "node:crypto";
import { countWithPluralRu } from "../../src/core/plural-ru";
import { type Call, readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { countCourses } from "./courses";
import { progress } from "./progress";
import { webLinks } from "./web-links";

/** Without those that are taken for one another: 0 and O, 1 and I. */
const CODE_SIGNS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
const CODE_LIFE_MS = 10 * 60 * 1000;
/**
 * Five misses within two minutes block the next try, even one with the right code.
 */
const MISSES_ALLOWED = 5;
const MISS_COUNTS_MS = 2 * 60 * 1000;

/** One person's accounts in the messenger and in the phone app become one, by a one-time code. */
export const accountLinks = defineFamily({
  name: "account-links",
  account: () => ({
    code: null as { hash: string; expiresAt: number } | null,
    /** When wrong codes were tried. */
    misses: [] as number[],
  }),
  routes(app, service) {
    app.post("/v1/me/link-code", (c) => {
      const own = accountLinks.of(service.account(c));
      const code = Array.from({ length: 8 }, () => CODE_SIGNS[randomInt(CODE_SIGNS.length)]).join(
        "",
      );
      // The code itself is not stored, so it can be shown just this once. Asking again replaces
      // the earlier code, which stops working.
      own.code = { hash: hashOf(code), expiresAt: service.now() + CODE_LIFE_MS };
      return c.json({
        code: `${code.slice(0, 4)}-${code.slice(4)}`,
        expiresAt: new Date(own.code.expiresAt).toISOString(),
      });
    });

    app.post("/v1/me/link-claim", (c) => claim(c, service, "messenger"));
    app.post("/v1/native/auth/claim", (c) => claim(c, service, "phone"));
  },
});

async function claim(c: Call, service: Service, side: "messenger" | "phone") {
  const claimer = service.account(c);
  const { code, keep } = await readBody(c);
  const owner = ownerOfCode(service, claimer, code);
  if (owner === claimer) refuse(400, "SAME_ACCOUNT");
  if (claimer.guest) refuse(400, "ACCOUNT_NOT_LINKABLE");

  const mine = { userId: claimer.id, reasons: workOf(service, claimer) };
  const theirs = { userId: owner.id, reasons: workOf(service, owner) };
  const hasOwnWork = mine.reasons.length > 0;
  // With work on both sides the person has to choose: the answer lists what each account holds,
  // and the client calls again with keep set to one of the two ids.
  if (keep === undefined && hasOwnWork && theirs.reasons.length > 0) {
    refuse(409, "CHOICE_REQUIRED", { detail: { mine, theirs } });
  }
  if (keep !== undefined && keep !== claimer.id && keep !== owner.id) refuse(400, "KEEP_UNKNOWN");

  // Without a choice, the claimer stays if it has work of its own, and gives way otherwise. A
  // claimer with 3 days of practice and an owner with none: the claimer is kept. Neither has any:
  // the owner is kept.
  const claimerRetired = keep === undefined ? !hasOwnWork : keep === owner.id;
  const [kept, retired] = claimerRetired ? [owner, claimer] : [claimer, owner];
  // Spends the code, whichever account is kept.
  accountLinks.of(owner).code = null;
  // Every way of signing in leads to the kept account from now on.
  kept.user = (side === "messenger" ? claimer : owner).user;
  // An email that the kept account already has wins over the retired one.
  kept.email ??= retired.email;
  webLinks.of(kept).identities.push(...webLinks.of(retired).identities);
  retired.status = "deleted";
  retired.linkedTo = kept.id;
  return c.json({ primaryUserId: kept.id, claimerRetired });
}

function ownerOfCode(service: Service, claimer: Account, typed: unknown): Account {
  const now = service.now();
  const own = accountLinks.of(claimer);
  // Misses older than the window are forgotten here, before they are counted.
  own.misses = own.misses.filter((at) => at > now - MISS_COUNTS_MS);
  if (own.misses.length >= MISSES_ALLOWED) refuse(429, "RATE_LIMITED");

  // The hash was made without the dash, so the typed text is brought to the same form: "abcd-2345"
  // becomes "ABCD2345". A missing code turns into "UNDEFINED", nine signs long, and can't match a
  // code of eight.
  const hash = hashOf(
    String(typed)
      .toUpperCase()
      .replace(/[^A-Z0-9]/g, ""),
  );
  const owner = service.accounts().find((account) => {
    const { code } = accountLinks.of(account);
    return code?.hash === hash && code.expiresAt > now;
  });
  if (owner) return owner;
  own.misses.push(now);
  return refuse(400, "CODE_INVALID");
}

/** What would go into the archive with an account. */
function workOf(service: Service, account: Account): string[] {
  const days = Object.keys(progress.of(account).days).length;
  const takes = coach.of(account).takes.length;
  const lessons = countCourses(service, account).lessonsCompleted;
  // A count of zero makes its entry 0 instead of a text, and the filter drops it. An empty list
  // therefore means that there is no work to lose.
  return [
    days && countWithPluralRu(days, "день практики", "дня практики", "дней практики"),
    takes && countWithPluralRu(takes, "разбор", "разбора", "разборов"),
    lessons && countWithPluralRu(lessons, "урок", "урока", "уроков"),
  ].filter((reason) => reason !== 0);
}
