import type { AnalyticsEventName } from "../../../core/telemetry/events";
import type { ShareItem } from "../../../ui/share/share-item";
import type { TrainerTopic } from "../topics";

interface SpokenRound {
  topic: TrainerTopic;
  speakElapsed: number;
  /** Null without an analysis. */
  score: number | null;
}

/** What friends are shown: the topic to speak about, or how somebody spoke about it. */
export function impromptuShareItem(
  kind: "topic" | "result",
  { topic, speakElapsed, score }: SpokenRound,
): { item: ShareItem; event: AnalyticsEventName } {
  const { id, title } = topic;
  if (kind === "topic") {
    return { item: { kind: "practice", id, title }, event: "trainer_share_topic" };
  }
  const duration = Math.trunc(speakElapsed);
  return {
    item: {
      kind: "result",
      id: "trainer",
      title,
      topic: id,
      ...(duration >= 1 && duration <= 3600 && { duration }),
      ...(score !== null && { score }),
    },
    event: "trainer_share_result",
  };
}
