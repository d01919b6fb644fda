import { DEFAULT_NICKNAME, validateNickname } from "../../src/api/trainers/league-nickname";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Account } from "../state";

/** How a week ended for a member. */
export interface ClosedWeek {
  monday: string;
  division: number;
  rank: number;
  size: number;
  points: number;
  promoted: boolean;
}

/** What the league knows of a person; duels know them by the same name. */
export const leagueMembers = defineFamily({
  name: "league-members",
  account: () => ({
    /** The Monday from which their points count; null for whoever isn't in the league. */
    countsFrom: null as string | null,
    nickname: null as string | null,
    division: 1,
    weeks: [] as ClosedWeek[],
    /** Whom they don't want to meet again, by account or by the name of somebody invented. */
    hidden: [] as string[],
    reports: [] as { about: string; reason: string; comment?: string; at: string }[],
  }),
  routes(app, service) {
    app.put("/v1/league/nickname", async (c) => {
      const own = leagueMembers.of(service.account(c));
      const { nickname } = await readBody(c);
      own.nickname = readNickname(nickname);
      return c.json({ nickname: nicknameIn(own), isDefault: own.nickname === null });
    });
  },
});

/** Null for the one that everybody has at first. */
export function readNickname(nickname: unknown): string | null {
  if (nickname === null || nickname === undefined) return null;
  const check = validateNickname(String(nickname));
  if (check.rejection) refuse(400, "INVALID_NICKNAME", { reason: check.rejection });
  return check.isDefault ? null : check.nickname;
}

const nicknameIn = ({ nickname }: { nickname: string | null }) => nickname ?? DEFAULT_NICKNAME;

/** The only name that others see. */
export const nicknameOf = (account: Account) => nicknameIn(leagueMembers.of(account));

/** Whether one of the two has hidden the other. */
export const areApart = (one: Account, other: Account) =>
  leagueMembers.of(one).hidden.includes(other.id) ||
  leagueMembers.of(other).hidden.includes(one.id);
