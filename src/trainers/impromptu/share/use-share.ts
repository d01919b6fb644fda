/*
 * Holds the item that the share sheet shows and starts a challenge to a friend. open builds the
 * item from the round's topic, time and score, records the event and only then stores it; close
 * clears it. challenge leaves the item alone. Without a topic neither does anything.
 */
import { useState } from "react";
import { overallScore } from "../../../api/trainers/trainer-constants";
import { reportError } from "../../../core/telemetry/issues";
import { track } from "../../../core/telemetry/queue";
import type { ShareItem } from "../../../ui/share/share-item";
import type { ImpromptuSession } from "../session/session";
import { impromptuShareItem } from "./share-item";

/** What goes from this screen to other people. */
export function useShare({ state, analysis }: ImpromptuSession) {
  const { topic, speakElapsed } = state;
  const [item, setItem] = useState<ShareItem | null>(null);

  function open(kind: "topic" | "result") {
    if (!topic) return;
    const { result } = analysis.state;
    // Without a result this stays null, and the shared item then has no score.
    const score = result && overallScore(result.analysis.scores);
    const shared = impromptuShareItem(kind, { topic, speakElapsed, score });
    track(shared.event, { topicId: topic.id, result: "preview" });
    setItem(shared.item);
  }

  async function challenge() {
    if (!topic) return;
    try {
      // Loaded on demand, and inside the try, so a failed load is reported just as a failed share
      // is.
      const { challengeFriend } = await import("./challenge");
      await challengeFriend(topic);
    } catch (error) {
      reportError({ error, code: "challenge_friend", source: "miniapp", screen: "trainer" });
    }
  }

  return {
    /** What the share sheet shows, once somebody asked for it. */
    item,
    open,
    close: () => setItem(null),
    challenge: () => void challenge(),
  };
}
