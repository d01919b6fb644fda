/*
 * Shows the account's awards in two places: a short shelf inside a profile chapter, and the whole
 * collection with a progress bar inside a sheet. Both order the awards through `sortAwards` and
 * word their count through `tallyOf`, so the shelf is the beginning of the same sequence the sheet
 * shows when given the same awards. Neither component keeps track of what is open: a pressed award
 * or the chapter's action goes out through the callbacks, and the sheet's visibility comes in as a
 * prop.
 */
import type { GamificationAchievement as Award } from "../../api/account/profile";
import { countUnlocked } from "../../practice/visible-achievements";
import { Chapter } from "../../ui/kit/Chapter";
import { ProgressBar } from "../../ui/kit/ProgressBar";
import { Sheet } from "../../ui/sheet/Sheet";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { LoadingBlock } from "../blocks/LoadingBlock";
import type { ProfileData } from "../data/use-profile-data";
import { AwardGrid, AwardsFailure } from "./AwardGrid";
import { sortAwards } from "./award-order";

const AWARD_SHELF_SIZE = 8;

const tallyOf = (awards: readonly Award[]) => `${countUnlocked(awards)} из ${awards.length}`;

interface AwardsBlockProps {
  data: ProfileData;
  onOpen: (award: Award) => void;
  onOpenAll: () => void;
}

export function AwardsBlock({ data, onOpen, onOpenAll }: AwardsBlockProps) {
  const { gamification, gamificationError, awards } = data;
  // An error ends the wait just as data does; without that second test a failed load would go on
  // counting as loading.
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(!gamification && !gamificationError);
  const tally = tallyOf(awards);

  function body() {
    if (showsSkeleton) {
      return (
        <LoadingBlock label="Загружаем награды" onStart={onSkeletonStart}>
          <span className="sv-skel-row">
            <SkeletonBlock height={150} radius={18} />
            <SkeletonBlock height={150} radius={18} />
            <SkeletonBlock height={150} radius={18} />
          </span>
        </LoadingBlock>
      );
    }
    // Has to come before the empty check, or a failed load with an empty list would be told as
    // having no awards yet.
    if (!gamification) return <AwardsFailure data={data} />;
    if (awards.length === 0) return <p className="sv-small">Здесь появятся ваши награды.</p>;
    return (
      <AwardGrid
        isShelf
        label="Полка наград"
        awards={sortAwards(awards).slice(0, AWARD_SHELF_SIZE)}
        onOpen={onOpen}
      />
    );
  }

  // Reaches the chapter only while there are awards, so an empty shelf offers no way into the
  // sheet. With 3 of 12 unlocked the label reads "3 из 12 · все".
  const all = {
    label: `${tally} · все`,
    name: `Все награды: ${tally}`,
    haspopup: "dialog",
    onPress: onOpenAll,
  } as const;
  return (
    <Chapter title="Награды" action={awards.length > 0 ? all : undefined}>
      {body()}
    </Chapter>
  );
}

interface AwardsSheetProps {
  open: boolean;
  achievements: readonly Award[];
  onOpen: (award: Award) => void;
  onClose: () => void;
}

export const AwardsSheet = ({ open, achievements, onOpen, onClose }: AwardsSheetProps) => (
  <Sheet open={open} title="Достижения" onClose={onClose}>
    <div className="sv-profile-stack">
      <p className="sv-small">{tallyOf(achievements)}</p>
      <ProgressBar
        name="Открыто достижений"
        value={countUnlocked(achievements)}
        max={achievements.length}
      />
      <AwardGrid awards={sortAwards(achievements)} onOpen={onOpen} />
    </div>
  </Sheet>
);
