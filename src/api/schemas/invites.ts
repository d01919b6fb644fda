import * as v from "valibot";
import { positive, whole } from "./atoms";

/** So many friends make a reward; then the count begins anew. */
const FRIENDS_PER_CYCLE = 3;

export const invitesSummarySchema = v.object({
  counted: whole(0, FRIENDS_PER_CYCLE),
  friends: v.pipe(
    v.array(v.object({ state: v.picklist(["came", "day1", "counted"]) })),
    v.maxLength(FRIENDS_PER_CYCLE),
  ),
  reward: v.nullish(v.object({ kind: v.literal("badge"), grantedAt: v.string() }), null),
  cycle: positive,
});
/** The friends who came by this person's link, and how far they have got. */
export type InvitesSummary = v.InferOutput<typeof invitesSummarySchema>;
