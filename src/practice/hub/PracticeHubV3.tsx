import { useState } from "react";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { TrainerPathSlot } from "../../trainers/framework/TrainerPathSlot";
import { onPracticeFillEnd } from "../../ui/kit/play-once";
import { lateScreen } from "../../ui/lazy/late-screen";
import { useTrainerLevelsEnabled } from "../../ui/state/levels/levels";
import type { HubLayoutProps } from "./hub-props";
import { usePracticeHubModel } from "./model/hub-model";
import { LowerSkeleton, lowerBlockProps } from "./progress/lower-block";
import { PracticeHubMoreRows, PracticeHubNextStep } from "./sections/HubCards";
import { type HubLevels, HubLevelsLoader } from "./sections/HubLevelsLoader";
import { PracticeHubTiles } from "./sections/HubTiles";
import { PracticeHubTop } from "./sections/HubTop";
import { LateBlock } from "./sections/LateBlock";

const PracticeProgressV3 = lateScreen(
  () => import("./progress/PracticeProgressV3"),
  "PracticeProgressV3",
  { Placeholder: LowerSkeleton },
);
const PracticeAchievementsV11 = lateScreen(
  () => import("./awards/PracticeAchievementsV11"),
  "PracticeAchievementsV11",
);

interface PracticeHubV3Props extends HubLayoutProps {
  practiceV11: boolean;
  showXp: boolean;
}

/** The newer practice tab: the trainers first, then levels, awards, skills and the history. */
export function PracticeHubV3({ practiceV11: v11, showXp, ...props }: PracticeHubV3Props) {
  const { accessToken } = props;
  const hub = usePracticeHubModel(props);
  const isGuest = useGuestMode();
  const showsLevels = useTrainerLevelsEnabled() && v11;
  const [levels, setLevels] = useState<HubLevels>();
  const skills = {
    sessions: hub.history.sessions,
    available: hub.enabledIds,
    onOpenTrainer: props.onOpenTrainerMode,
    onOpenVoice: props.onOpenVoiceWarmup,
  };

  return (
    <section
      className="sv-column-wide sv-hub practice-hub-v2 practice-hub-v3"
      onAnimationEnd={onPracticeFillEnd}
    >
      <PracticeHubTop hub={hub} accessToken={accessToken} showHelp={props.showHelp} />
      {showsLevels && <HubLevelsLoader accessToken={accessToken} onLevels={setLevels} />}
      <PracticeHubTiles hub={hub} accessToken={accessToken} v11={v11} levels={levels} />
      <PracticeHubNextStep hub={hub} />
      <PracticeHubMoreRows rows={hub.extraRows} />
      {isGuest ? (
        <GuestAsk />
      ) : (
        <div className="sv-hub-chapters">
          <LateBlock failure="Не удалось загрузить уровни">
            <TrainerPathSlot accessToken={accessToken} />
          </LateBlock>
          {!hub.newUser && !hub.lowerMounted && <LowerSkeleton />}
          {!hub.newUser && hub.lowerMounted && (
            <>
              {v11 && (
                <LateBlock failure="Не удалось загрузить достижения">
                  <PracticeAchievementsV11 accessToken={accessToken} visibility={{ showXp }} />
                </LateBlock>
              )}
              <LateBlock
                placeholder={<LowerSkeleton />}
                failure="Не удалось загрузить навыки и историю"
              >
                <PracticeProgressV3
                  {...lowerBlockProps(hub, props)}
                  v11={v11 ? skills : undefined}
                />
              </LateBlock>
            </>
          )}
        </div>
      )}
      {hub.savedResultOverlay}
    </section>
  );
}
