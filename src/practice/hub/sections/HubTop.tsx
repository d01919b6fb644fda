/*
 * Draws the top of the practice hub: an offline banner when the model says so, the title with its
 * help trigger, and the week. The token and the help flag go to the header alone, while the model
 * feeds the banner and the week. The banner's button retries everything, the one in the week's
 * error row only the week.
 */
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { HubErrorRow } from "../../loading/HubErrorRow";
import { WeekStripCard } from "../../WeekStripCard";
import type { PracticeHubModel } from "../model/hub-model";
import "./HubTop.css";

interface PracticeHubHeaderProps {
  accessToken: string;
  showHelp?: boolean;
}

/** How both layouts begin: the title and the week. */
export const PracticeHubTop = ({
  hub,
  ...header
}: PracticeHubHeaderProps & { hub: PracticeHubModel }) => (
  <>
    {hub.offline && <PracticeHubOfflineBanner onRetry={hub.retryAll} />}
    <PracticeHubHeader {...header} />
    <PracticeHubWeek hub={hub} />
  </>
);

const PracticeHubHeader = ({ accessToken, showHelp }: PracticeHubHeaderProps) => (
  <header className="sv-hub-head">
    <h1 className="sv-hero">Практика</h1>
    <SectionHelpTrigger accessToken={accessToken} sectionKey="practice" enabled={showHelp} />
    <p>
      <BoundText text="Короткие тренажёры на 5–10 минут" />
    </p>
  </header>
);

const PracticeHubOfflineBanner = ({ onRetry }: { onRetry: () => void }) => (
  <div className="sv-notice" role="status">
    <Icon name="offline" />
    <span>Нет сети — показываем сохранённое</span>
    <button type="button" onClick={onRetry}>
      Повторить
    </button>
  </div>
);

/** As tall as the card, so that the tiles stay where they are. */
const WEEK_HEIGHT = 172;

function PracticeHubWeek({ hub }: { hub: PracticeHubModel }) {
  const { week, weekSkeleton, todayKey, account } = hub;
  // Checked before the progress, so that a week still on its way isn't shown as a failed one. The
  // model hears of the skeleton when its animation starts, not when it is mounted.
  if (weekSkeleton) {
    return (
      <div className="sv-skel" aria-hidden="true" onAnimationStart={hub.onWeekShown}>
        <SkeletonBlock height={WEEK_HEIGHT} radius={18} />
      </div>
    );
  }
  // With no skeleton up, missing progress counts as a failed load.
  if (!week.progress)
    return <HubErrorRow text="Не удалось загрузить неделю" onRetry={week.retry} />;
  return (
    <div className={hub.weekReveal}>
      <WeekStripCard progress={week.progress} todayKey={todayKey} account={account} />
    </div>
  );
}
