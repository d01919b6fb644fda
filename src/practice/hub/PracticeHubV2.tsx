import { useGuestMode } from "../../core/session/use-guest-mode";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { lateScreen } from "../../ui/lazy/late-screen";
import type { HubLayoutProps } from "./hub-props";
import { usePracticeHubModel } from "./model/hub-model";
import { LowerSkeleton, lowerBlockProps } from "./progress/lower-block";
import { PracticeHubMoreRows, PracticeHubNextStep } from "./sections/HubCards";
import { PracticeHubTiles } from "./sections/HubTiles";
import { PracticeHubTop } from "./sections/HubTop";
import { LateBlock } from "./sections/LateBlock";

const PracticeVoice = lateScreen(() => import("./progress/PracticeVoice"), "PracticeVoice", {
  Placeholder: LowerSkeleton,
});

/** The classic practice tab: what to do next comes before the trainers. */
export function PracticeHubV2(props: HubLayoutProps) {
  const hub = usePracticeHubModel(props);
  const isGuest = useGuestMode();
  return (
    <section className="sv-column-wide sv-hub practice-hub-v2">
      <PracticeHubTop hub={hub} accessToken={props.accessToken} showHelp={props.showHelp} />
      <PracticeHubNextStep hub={hub} />
      <PracticeHubMoreRows rows={hub.extraRows} />
      <PracticeHubTiles hub={hub} />
      {isGuest && <GuestAsk />}
      {!isGuest && !hub.newUser && (
        <div className="sv-hub-chapters">
          {hub.lowerMounted ? (
            <LateBlock placeholder={<LowerSkeleton />} failure="Не удалось загрузить «Ваш голос»">
              <PracticeVoice {...lowerBlockProps(hub, props)} />
            </LateBlock>
          ) : (
            <LowerSkeleton />
          )}
        </div>
      )}
      {hub.savedResultOverlay}
    </section>
  );
}
