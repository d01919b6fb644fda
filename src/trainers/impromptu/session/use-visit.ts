/*
 * Ties a screen's lifetime to its surroundings: on mounting it reports the opening and fetches the
 * server's topics, then remembers each new topic as the last practice, and while mounted it
 * listens for clicks, for the page being left and for the back button. Effects that should not
 * start over at each render reach the current props through effect events. The listeners and the
 * back handler are taken off again on leaving.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getTrainerTopics } from "../../../api/late";
import { holdSession } from "../../../core/session/hold-session";
import { track } from "../../../core/telemetry/queue";
import { onPageLeft } from "../../../core/util/on-page-left";
import { saveLastPractice } from "../../../ui/state/trainers/last-practice";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { applyServerTopics, type TrainerTopic } from "../topics";
import type { TrainerScreenProps } from "./session";
import type { ImpromptuSounds } from "./sounds";

interface VisitOptions extends TrainerScreenProps {
  topic: TrainerTopic | null;
  sounds: ImpromptuSounds;
  /** Anything on the screen. */
  onPress: () => void;
  onBack: () => void;
}

/** What comes with opening the trainer, and goes with leaving it. */
export function useVisit({ accessToken, topic, sounds, onPress, onBack, ...props }: VisitOptions) {
  // Before the topic that the trainer was opened on brings its own.
  const [mode] = useState(() => readTrainerPrefs().mode);
  const open = useEffectEvent(async () => {
    const { openSource: source = "home", initialTopicId: topicId } = props;
    track("trainer_open", { source, topicId, mode });
    // Taken before the wait, so it is bound to the same token that the request uses.
    const sameSession = holdSession(accessToken);
    applyServerTopics(sameSession(await getTrainerTopics(accessToken)));
  });
  useEffect(() => {
    open().catch(() => {}); // The built-in topics are there.
  }, []);

  const keepPractice = useEffectEvent(() => {
    if (topic) keepTopic(accessToken, topic);
  });
  const topicId = topic?.id;
  // Keyed by id: a new object for the same topic does not save it again, and a missing topic saves
  // nothing.
  useEffect(() => {
    if (topicId) keepPractice();
  }, [topicId]);

  const press = useEffectEvent(onPress);
  useEffect(() => {
    // Clicks made by script have `isTrusted` false and are passed over, since browsers tie the
    // start of sound to a real gesture.
    const unlock = ({ isTrusted }: MouseEvent) => {
      if (!isTrusted) return;
      sounds.unlock();
      press();
    };
    const stopWatching = onPageLeft(sounds.hide);
    // The capture phase hears the click before the pressed element's own handlers, even if they
    // stop it from spreading.
    document.addEventListener("click", unlock, true);
    return () => {
      stopWatching();
      document.removeEventListener("click", unlock, true);
      sounds.hide();
    };
  }, [sounds]);

  const { onRegisterBackHandler } = props;
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    onRegisterBackHandler?.(() => {
      goBack();
      return true;
    });
    return () => onRegisterBackHandler?.(null);
  }, [onRegisterBackHandler]);
}

/** For home, which offers to speak on it again. */
export const keepTopic = (accessToken: string, { id, title }: TrainerTopic) =>
  saveLastPractice(accessToken, { trainer: "trainer", topicId: id, topicTitle: title });
