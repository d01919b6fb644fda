import { useState } from "react";
import { tokenSubject } from "../../core/token-subject";
import type { TrainerExperience } from "../framework/entry/props";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { ImpromptuScreen } from "./screen/ImpromptuScreen";
import type { TrainerScreenProps } from "./session/session";

/** The impromptu trainer. Another account gets a fresh one. */
export const TrainerScreen = (props: TrainerScreenProps) => (
  <ImpromptuExperienceGate key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

/** Whether the trainer is a game or practice: as last time, as the link wants it, or as one says now. */
function ImpromptuExperienceGate(props: TrainerScreenProps) {
  const { accessToken, initialTopicId, initialFocus, initialImpromptuResult, onExit } = props;
  const { hasLever, choose, askAgain, ...remembered } = useTrainerExperience(
    accessToken,
    "trainer",
  );
  /** Null until somebody goes from one to the other. */
  const [changed, setChanged] = useState<{ topicId: string | null } | null>(null);
  /** Its use is counted, so it is still there after a look at practice. */
  const [drawnId, setDrawnId] = useState<string | null>(null);

  const opensOnTask = Boolean(initialTopicId || initialFocus || initialImpromptuResult);
  const forced = !changed && opensOnTask ? "game" : null;
  const experience = forced ?? remembered.experience;

  if (!experience) {
    return (
      <TrainerRoundScreen trainer="trainer" hue="impromptu" title="Экспромт" onClose={onExit}>
        <TrainerExperienceChoice
          game={{
            art: "/trainers/mascot-v1/impromptu.webp",
            description: "Тема выпадет случайно, затем выступление на время",
          }}
          practice={{
            art: "/achievements/mascot-v1/practice_first.webp",
            description: "Выберите конкретную тему и повторяйте её",
          }}
          onChoose={choose}
        />
      </TrainerRoundScreen>
    );
  }

  // What the trainer was opened for is done by then; to look at its other side asks for no new topic.
  const afterChange = changed && {
    initialTopicId: changed.topicId,
    initialFocus: null,
    initialImpromptuResult: null,
    impromptuOneTap: false,
  };
  const ways = hasLever
    ? {
        onSwitchExperience(next: TrainerExperience, topicId: string | null) {
          choose(next);
          setChanged({ topicId: next === "game" ? (topicId ?? drawnId) : null });
          setDrawnId(topicId);
        },
      }
    : {
        onChangeExperience(topicId: string | null) {
          askAgain();
          setChanged({ topicId });
        },
      };
  return (
    <ImpromptuScreen
      key={experience}
      {...props}
      {...afterChange}
      {...ways}
      experience={experience}
    />
  );
}
