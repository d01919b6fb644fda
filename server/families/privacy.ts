/*
 * Gives people a file of what is kept about them, and clears the words of their history on
 * request. An export takes two calls: a signed one makes a link and keeps its hash, then an
 * unsigned one finds the account by that hash, uses up the link and answers with what dataOf
 * gathers from the other families. Clearing works across coach, progress, retellings and live
 * talks, and reports how much was cleared of each kind.
 */
import { EXPORT_LINK_MINUTES } from "../../src/api/account/privacy-copy";
import { DAY_MS } from "../../src/core/app-day";
import { refuse } from "../answers";
import { forgetWords } from "../coach/takes";
import { defineFamily } from "../family";
import { hashOf, newSecret } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { account as accounts } from "./account";
import { coach } from "./coach";
import { duelViewsOf } from "./duels";
import { leagueMembers } from "./league-members";
import { forgetLiveTalks, liveSpeech } from "./live-speech";
import { materials } from "./materials";
import { mentor } from "./mentor";
import { ownPractice } from "./own-practice";
import { profile } from "./profile";
import { progress } from "./progress";
import { forgetRetellings, retell } from "./retell";
import { rewards } from "./rewards";
import { support } from "./support";
import { trainerRounds } from "./trainer-rounds";
import { words } from "./words";

const LINK_LIFE_MS = EXPORT_LINK_MINUTES * 60 * 1000;
const FILES_A_DAY = 3;
const FILE_NAME = "sanvel-data.json";

/** What people can take along, and what they can have forgotten. */
export const privacy = defineFamily({
  name: "privacy",
  account: () => ({
    /** The links to their data of the last day, by the hash of their end. */
    links: [] as { hash: string; madeAt: number; isUsed: boolean }[],
  }),
  routes(app, service) {
    app.post("/v1/me/export", (c) => {
      const own = privacy.of(service.account(c));
      const now = service.now();
      // Links older than a day are dropped here. Younger ones stay even when used or expired,
      // since they still count towards the limit of the day.
      own.links = own.links.filter(({ madeAt }) => madeAt > now - DAY_MS);
      // Links are added at the end, so the first is the oldest, and its place is the next to come
      // free. With links made at 9, 12 and 15 o'clock, a fourth call at 20 is told to come back at
      // 9 the next day.
      const [oldest] = own.links;
      if (oldest && own.links.length >= FILES_A_DAY) {
        const retryAt = new Date(oldest.madeAt + DAY_MS).toISOString();
        refuse(429, "EXPORT_LIMIT", { limit: FILES_A_DAY, retryAt });
      }
      const ticket = newSecret();
      // Only the hash is kept; the ticket itself leaves with this answer and can't be shown again.
      // The link is added before remainingToday is counted, so the first of the day leaves 2.
      own.links.push({ hash: hashOf(ticket), madeAt: now, isUsed: false });
      return c.json({
        url: `/v1/me/export/${ticket}`,
        fileName: FILE_NAME,
        expiresAt: new Date(now + LINK_LIFE_MS).toISOString(),
        remainingToday: FILES_A_DAY - own.links.length,
      });
    });

    // A browser that downloads a file can't sign its call: the link is the key, and works once.
    app.get("/v1/me/export/:ticket", (c) => {
      const hash = hashOf(c.req.param("ticket"));
      const isMeant = (link: { hash: string }) => link.hash === hash;
      // The call names no account, so the links of every account are searched for this hash.
      const owner = service.accounts().find((one) => privacy.of(one).links.some(isMeant));
      const link = owner && privacy.of(owner).links.find(isMeant);
      // An unknown, a used and an outdated link get the same answer, which doesn't tell which of
      // them it was.
      if (!link || link.isUsed || service.now() >= link.madeAt + LINK_LIFE_MS) {
        refuse(410, "EXPORT_LINK_EXPIRED");
      }
      // Marked before the data is gathered, with nothing awaited since the check: a second call
      // with this link can't slip in between.
      link.isUsed = true;
      c.header("content-disposition", `attachment; filename="${FILE_NAME}"`);
      c.header("cache-control", "no-store");
      return c.json(dataOf(service, owner));
    });

    app.post("/v1/me/history/clear", (c) => {
      const account = service.account(c);
      // Takes that were not saved to the history are left alone here and are missing from the
      // counts.
      const kept = coach.of(account).takes.filter(({ saveToHistory }) => saveToHistory);
      for (const take of kept) forgetWords(take);
      // The analysis itself stays, so progress keeps its record; just the quoted words go.
      for (const analysis of progress.of(account).analyses) analysis.quote = undefined;
      const retellRounds = forgetRetellings(account);
      const talks = mentor.of(account).sessions.map(({ id }) => id);
      // Talks with the mentor are takes as well, told apart by their session. Of 7 kept takes with
      // 2 from such talks, the answer counts 2 mentorDialogs and 5 analyses.
      const mentorDialogs = kept.filter(({ sessionId }) => talks.includes(sessionId)).length;
      const cleared = {
        analyses: kept.length - mentorDialogs,
        retellRounds,
        recordings: forgetLiveTalks(account),
        mentorDialogs,
      };
      return c.json({ cleared });
    });
  },
});

/** All that is kept of a person, but for what only the server can use. */
function dataOf(service: Service, account: Account) {
  // Fields of the account are named one by one, so a new one stays out of the file until it is
  // added here. Most families below are handed over whole: a new field in their record goes into
  // the file by itself, and one meant for the server alone has to be taken out, as the league
  // shows.
  const { id, createdAt, user, email, onboarding } = account;
  const { favorites, repeat } = materials.of(account);
  // Whom they have hidden or reported stays out: these are other people.
  const { hidden: _, reports, ...league } = leagueMembers.of(account);
  return {
    exportedAt: service.isoNow(),
    profile: { id, createdAt, user, email, onboarding, ...profile.of(account) },
    consents: accounts.of(account).consents,
    practice: progress.of(account),
    rounds: trainerRounds.of(account).rounds,
    retellings: retell.of(account).rounds,
    ownPractice: ownPractice.of(account),
    rewards: rewards.of(account),
    league: { ...league, reports: reports.map(({ about: _, ...report }) => report) },
    duels: duelViewsOf(service, account),
    analyses: coach.of(account).takes,
    liveTalks: liveSpeech.of(account).recordings,
    favorites: { materials: favorites, repeat, words: words.of(account) },
    support: support.of(account).tickets.map((ticket) => ({
      ...ticket,
      messages: support.of(account).threads[ticket.id]?.messages,
    })),
  };
}
