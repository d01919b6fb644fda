import { getHost } from "../../../core/host/host";
import { androidSiteParityEnabled } from "../../../core/host/shell-switches";
import { challengeStartParam } from "../../../core/start-param";
import { track } from "../../../core/telemetry/queue";
import { shareLink } from "../../../ui/share/share-channels";
import { shareUrlForStartParam } from "../../../ui/share/share-links";
import type { TrainerTopic } from "../topics";
import { CHALLENGE_COPY } from "./copy";

type Challenge = Pick<TrainerTopic, "id" | "title">;

/** Opens the same topic for a friend; null for a topic whose id no link can carry. */
export function buildChallengeLink(topicId: string): string | null {
  const param = challengeStartParam(topicId);
  return param && shareUrlForStartParam(param);
}

async function sendChallenge(topic: Challenge): Promise<"unavailable" | "copied" | "opened"> {
  const url = buildChallengeLink(topic.id);
  if (!url) return "unavailable";
  const outcome = await shareLink({ url, text: CHALLENGE_COPY.text(topic.title) });
  if (outcome === "failed" || outcome === "cancelled") return "unavailable";
  track("challenge_friend_share", { topicId: topic.id });
  return outcome === "copied" ? "copied" : "opened";
}

/** Asks a friend to speak on the topic, too, by the way that this phone offers. */
export async function challengeFriend(topic: Challenge): Promise<void> {
  if (!androidSiteParityEnabled()) {
    await sendChallenge(topic);
    return;
  }
  const url = buildChallengeLink(topic.id);
  const outcome = url && (await getHost().share(url, CHALLENGE_COPY.text(topic.title)));
  if (outcome === "shared" || outcome === "copied") {
    track("challenge_friend_share", { topicId: topic.id });
  }
}
