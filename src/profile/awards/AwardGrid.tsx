/*
 * Lists awards as a grid or a sideways shelf, and offers a retry when progress couldn't be loaded.
 * A press on a tile hands the whole award to the parent through onOpen; which award is open isn't
 * kept here. Locked awards stay pressable and differ only in look and status.
 */
import type { GamificationAchievement as Award } from "../../api/account/profile";
import { hapticImpact } from "../../core/bridge/haptics";
import { awardStatusLabel } from "../../practice/award-standing";
import { hyphenateLongWords } from "../../practice/tiles/trainer-tile-copy";
import {
  ProfileAchievementMark,
  preloadAchievementArt,
} from "../../ui/brand/ProfileAchievementMark";
import { Button } from "../../ui/kit/Button";
import type { ProfileData } from "../data/use-profile-data";
import "../../ui/patterns/Stage.css";
import "../../ui/patterns/Awards.css";
import "./AwardGrid.css";

/**
 * Awards are shown in the order given, and their codes serve as React keys, so a code must not
 * occur twice in one list.
 */
interface AwardGridProps {
  awards: readonly Award[];
  label?: string;
  /** One row that scrolls sideways. */
  isShelf?: boolean;
  onOpen: (award: Award) => void;
}

export const AwardGrid = ({ awards, label, isShelf, onOpen }: AwardGridProps) => (
  <ul
    className={isShelf ? "sv-awards sv-award-grid sv-award-grid--shelf" : "sv-awards sv-award-grid"}
    aria-label={label}
    data-ptr-ignore={isShelf}
  >
    {awards.map((award) => (
      <li key={award.code} className={award.unlocked ? undefined : "is-off"}>
        <AwardTile item={award} onOpen={onOpen} />
      </li>
    ))}
  </ul>
);

/**
 * The label joins title and status, so screen readers get the title without the soft hyphens that
 * are put into the visible one.
 */
function AwardTile({ item, onOpen }: { item: Award; onOpen: (award: Award) => void }) {
  const { code, imageUrl, title, unlocked, comingSoon } = item;
  const status = awardStatusLabel(item);
  // Matters only while the award is locked: an unlocked one has the state "unlocked" even if
  // comingSoon is set.
  const ahead = comingSoon ? "soon" : "locked";

  function open() {
    hapticImpact("light");
    // Started before the sheet opens and not waited for, so a slow picture doesn't hold up the
    // opening.
    void preloadAchievementArt(code, imageUrl);
    onOpen(item);
  }
  return (
    <button
      type="button"
      data-state={unlocked ? "unlocked" : ahead}
      aria-label={`${title}. ${status}`}
      aria-haspopup="dialog"
      onClick={open}
    >
      <span className="sv-figure">
        <ProfileAchievementMark code={code} imageUrl={imageUrl} unlocked={unlocked} />
      </span>
      {/* Not bound: in so narrow a tile two words that stay together run into the next one. */}
      <b>{hyphenateLongWords(title)}</b>
      <small>{status}</small>
    </button>
  );
}

/**
 * Holds no state of its own: the button is disabled and reworded for as long as the data says that
 * a retry is running, which keeps a second press from starting another.
 */
export const AwardsFailure = ({
  data,
}: {
  data: Pick<ProfileData, "gamificationRetrying" | "retryGamification">;
}) => (
  <div className="sv-card sv-profile-stack">
    <p className="sv-small" role="alert">
      Не удалось загрузить прогресс. Ваши достижения сохранены — обновим только этот блок.
    </p>
    <Button
      variant="secondary"
      size="sm"
      disabled={data.gamificationRetrying}
      onClick={data.retryGamification}
    >
      {data.gamificationRetrying ? "Обновляем…" : "Обновить достижения"}
    </Button>
  </div>
);
