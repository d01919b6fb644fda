import * as v from "valibot";
import { positive, whole } from "./atoms";

/** So many friends make a badge; then the count begins anew. `invites-copy.ts` says it in words. */
export const FRIENDS_FOR_BADGE = 3;

export const invitesSummarySchema = v.object({
  counted: whole(0, FRIENDS_FOR_BADGE),
  friends: v.pipe(
    v.array(v.object({ state: v.picklist(["came", "day1", "counted"]) })),
    v.maxLength(FRIENDS_FOR_BADGE),
  ),
  reward: v.nullish(v.object({ kind: v.literal("badge"), grantedAt: v.string() }), null),
  cycle: positive,
});
/** The friends who came by this person's link, and how far they have got. */
export type InvitesSummary = v.InferOutput<typeof invitesSummarySchema>;
