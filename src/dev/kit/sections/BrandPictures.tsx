/*
 * Shows the pictures for rewards, achievements, streaks and special states. The moving ones sit in
 * `Moments`, where a counter remounts them on request; the rest are laid out once in their
 * variants, such as locked and unlocked or lit and dim.
 */
import { type CSSProperties, useState } from "react";
import { AchievementReveal } from "../../../ui/brand/AchievementReveal";
import { BrandPicture } from "../../../ui/brand/BrandPicture";
import { LayeredScene } from "../../../ui/brand/LayeredScene";
import {
  DayStampArt,
  ReminderBellArt,
  VoiceCompareArt,
  WeekTwoArt,
} from "../../../ui/brand/MomentArt";
import { ProfileAchievementMark } from "../../../ui/brand/ProfileAchievementMark";
import { RewardBurst } from "../../../ui/brand/RewardBurst";
import { StarMark } from "../../../ui/brand/StarMark";
import { StateArt } from "../../../ui/brand/StateArt";
import { StreakFlame } from "../../../ui/brand/StreakFlame";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";

/**
 * The cast is needed because `CSSProperties` doesn't know custom properties such as `--min`.
 */
const GRID = { "--min": "250px" } as CSSProperties;
const STAGE = { borderRadius: "var(--sv-radius-card)" };

/** They move as they appear: the button shows them anew. */
function Moments() {
  // Counts the replays and serves two ends: as the `key` of the grid it makes React discard and
  // rebuild the pictures, which starts their entry animations again, and as the `seed` it gives
  // the burst a new number each time.
  const [round, setRound] = useState(0);
  // The button stays outside the keyed grid, so it isn't rebuilt and keeps the focus. The wrapper
  // around the burst is positioned so that the burst can lie over the achievement.
  return (
    <>
      <Button variant="secondary" size="sm" onClick={() => setRound(round + 1)}>
        Ещё раз
      </Button>
      <div className="kit-grid" style={GRID} key={round}>
        <span className="sv-stage sv-stage-dark" style={STAGE}>
          <LayeredScene scene="guru" />
        </span>
        <LayeredScene scene="course-complete" />
        <div style={{ position: "relative" }}>
          <RewardBurst seed={round} />
          <AchievementReveal code="streak_7" unlocked />
        </div>
        <AchievementReveal code="diction_master" unlocked={false} />
        <div className="kit-line">
          <WeekTwoArt lift />
          <ReminderBellArt size={48} />
          <DayStampArt />
          <VoiceCompareArt />
        </div>
      </div>
    </>
  );
}

/**
 * The code `unknown` tries a mark that has no such achievement behind its name. Of the five stars,
 * `star < 4` lights the first three and leaves two unlit.
 */
export default {
  group: "Основа",
  title: "Картинки для особых минут",
  wide: true,
  content: (
    <>
      <Moments />
      <div className="kit-line">
        <StateArt name="round-done" />
        <StateArt name="not-heard" size={72} />
        <span style={{ width: 72 }}>
          <ProfileAchievementMark code="practice_first" unlocked />
        </span>
        <span style={{ width: 72 }}>
          <ProfileAchievementMark code="streak_30" unlocked={false} />
        </span>
        <span style={{ width: 72 }}>
          <ProfileAchievementMark code="unknown" unlocked />
        </span>
        <BrandPicture
          retina="/profile/rows/settings"
          size={24}
          fallback={<Icon name="settings" />}
        />
      </div>
      <div className="kit-line">
        {[1, 2, 3, 4, 5].map((star) => (
          <StarMark key={star} on={star < 4} />
        ))}
      </div>
      <p>
        <StreakFlame inline />7 дней подряд <StreakFlame dim /> <StreakFlame off />{" "}
        <StreakFlame size="lg" />
      </p>
    </>
  ),
} satisfies KitSection;
