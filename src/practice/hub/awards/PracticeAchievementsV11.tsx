import { useState } from "react";
import {
  type GamificationAchievement as Achievement,
  getGamification,
} from "../../../api/account/profile";
import { getAchievementProgress } from "../../../api/practice/skills";
import {
  ProfileAchievementMark,
  preloadAchievementArt,
} from "../../../ui/brand/ProfileAchievementMark";
import { BoundText } from "../../../ui/kit/BoundText";
import { Chapter } from "../../../ui/kit/Chapter";
import { Sheet } from "../../../ui/sheet/Sheet";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { awardStandingText } from "../../award-standing";
import { FillBar } from "../../FillBar";
import { HubErrorRow } from "../../loading/HubErrorRow";
import { hyphenateLongWords } from "../../tiles/trainer-tile-copy";
import { countUnlocked, visibleAchievements } from "../../visible-achievements";
import { rememberedAnswer } from "../model/remembered-answer";
import {
  achievementStatusText,
  groupAchievements,
  nearestAchievements,
  type ProgressByCode,
  wayTo,
} from "./shelf";
import "../../../ui/kit/Card.css";
import "./PracticeAchievementsV11.css";

const TITLE = "Почти ваши";

const useAchievementShelf = rememberedAnswer(async (token) => {
  const [{ achievements }, items] = await Promise.all([
    getGamification(token),
    getAchievementProgress(token),
  ]);
  return { achievements, progress: new Map(items.map((item) => [item.code, item])) };
});

interface PracticeAchievementsV11Props {
  accessToken: string;
  visibility: { showXp: boolean };
}

/** The awards that are nearest, and the way to all of them. Nothing while none is under way. */
export function PracticeAchievementsV11({ accessToken, visibility }: PracticeAchievementsV11Props) {
  const { data, failed, retry } = useAchievementShelf(accessToken);
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(!data && !failed);
  const [isShelfOpen, setShelfOpen] = useState(false);
  const [chosen, setChosen] = useState<Achievement | null>(null);

  if (showsSkeleton) {
    return (
      <Chapter title={TITLE} busy>
        <div className="sv-skel sv-skel-row" onAnimationStart={onSkeletonStart}>
          <SkeletonBlock height={176} radius={18} />
          <SkeletonBlock height={176} radius={18} />
          <SkeletonBlock height={176} radius={18} />
        </div>
      </Chapter>
    );
  }
  if (!data) return <HubErrorRow text="Не удалось загрузить достижения" onRetry={retry} />;

  const { progress } = data;
  const shown = visibleAchievements(data.achievements, visibility);
  const near = nearestAchievements(shown, progress);
  if (near.length === 0) return null;

  function open(achievement: Achievement) {
    void preloadAchievementArt(achievement.code, achievement.imageUrl);
    setChosen(achievement);
  }
  const all = {
    label: `Все ${shown.length}`,
    name: `Все достижения: ${countUnlocked(shown)} из ${shown.length}`,
    onPress: () => setShelfOpen(true),
  };

  return (
    <Chapter title={TITLE} action={all}>
      <div className="sv-rail" data-ptr-ignore="true">
        {near.map(({ achievement, text, share }) => (
          <button
            key={achievement.code}
            type="button"
            className="sv-card sv-card-tappable sv-hub-award sv-hub-award--near"
            aria-label={`${achievement.title}. ${text}`}
            onClick={() => open(achievement)}
          >
            <AwardFace achievement={achievement} status={text} />
            <FillBar share={share} />
          </button>
        ))}
      </div>
      <Sheet open={isShelfOpen} title="Достижения" onClose={() => setShelfOpen(false)}>
        <Shelf achievements={shown} progress={progress} onOpen={open} />
      </Sheet>
      <Sheet
        open={chosen !== null}
        title={chosen?.title ?? "Достижение"}
        onClose={() => setChosen(null)}
      >
        {chosen && <AwardDetails achievement={chosen} progress={progress} />}
      </Sheet>
    </Chapter>
  );
}

const AwardArt = ({ achievement: { code, imageUrl, unlocked } }: { achievement: Achievement }) => (
  <ProfileAchievementMark code={code} imageUrl={imageUrl} unlocked={unlocked} />
);

const AwardFace = ({ achievement, status }: { achievement: Achievement; status: string }) => (
  <>
    <AwardArt achievement={achievement} />
    <b>
      <BoundText text={hyphenateLongWords(achievement.title)} />
    </b>
    <small>{status}</small>
  </>
);

interface ShelfProps {
  achievements: readonly Achievement[];
  progress: ProgressByCode;
  onOpen: (achievement: Achievement) => void;
}

function Shelf({ achievements, progress, onOpen }: ShelfProps) {
  const unlocked = countUnlocked(achievements);
  return (
    <div className="sv-hub-stack sv-hub-shelf">
      <p className="sv-hub-shelf__count">
        {unlocked} из {achievements.length}
        <FillBar share={unlocked / achievements.length} still />
      </p>
      {groupAchievements(achievements).map((group) => (
        <section key={group.key}>
          <h3>{`${group.label} · ${group.unlocked} из ${group.items.length}`}</h3>
          <div className="sv-hub-shelf__grid">
            {group.items.map((achievement) => {
              const status = achievementStatusText(achievement, progress);
              return (
                <button
                  key={achievement.code}
                  type="button"
                  className="sv-hub-award"
                  aria-label={`${achievement.title}. ${status}`}
                  onClick={() => onOpen(achievement)}
                >
                  <AwardFace achievement={achievement} status={status} />
                </button>
              );
            })}
          </div>
        </section>
      ))}
    </div>
  );
}

function AwardDetails({
  achievement,
  progress,
}: {
  achievement: Achievement;
  progress: ProgressByCode;
}) {
  const way = wayTo(achievement, progress);
  return (
    <div className="sv-hub-stack sv-hub-award-details">
      <AwardArt achievement={achievement} />
      <p>
        <BoundText text={achievement.description} />
      </p>
      {way ? (
        <p className="sv-hub-shelf__count">
          <b>{way.text}</b>
          <FillBar share={way.share} />
        </p>
      ) : (
        <p className="sv-hub-fine">{awardStandingText(achievement)}</p>
      )}
    </div>
  );
}
