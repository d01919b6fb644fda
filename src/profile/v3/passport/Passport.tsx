/*
 * Draws the top of the profile: the head with avatar and settings button, the focus button, and a
 * card with ranks and four figures. A guest gets the head without that card. The figures come from
 * two sources with their own loading states, the profile data and the week's progress, so the
 * streak tile can wait while the others are filled. Presses either scroll to another part of the
 * page by its id or call handlers from the parent.
 */
import { motionReduced } from "../../../core/device/motion";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { practiceDaysPhrase } from "../../../home/practice-days";
import { SettingsGear } from "../../../ui/brand/SettingsGear";
import { StreakFlame } from "../../../ui/brand/StreakFlame";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { useTrainerLevelsEnabled } from "../../../ui/state/levels/levels";
import { useBrandIcons } from "../../../ui/switches/switches";
import { PassportAvatar, passportPhotoUrl } from "../../blocks/PassportAvatar";
import { ProfileHead } from "../../blocks/ProfileHead";
import { ProfileStatArt, ProfileStatTile, statsSectionState } from "../../blocks/ProfileStats";
import { materialsPercent, practiceDaysOf } from "../../data/figures";
import type { WeekProgress } from "../../data/use-practice-progress";
import type { ProfileData } from "../../data/use-profile-data";
import type { ProfileLayoutProps } from "../../profile-props";
import { SpeakerRankBlock, XpRankBlock } from "./RankBlocks";
import { SpeakerRankArt } from "./SpeakerRankArt";
import { useSpeakerRank } from "./use-speaker-rank";
import "../../../ui/kit/Button.css";
import "../../../ui/kit/Card.css";
import "./Passport.css";

interface PassportStatsProps {
  screen: ProfileLayoutProps;
  data: ProfileData;
  week: WeekProgress;
  onOpenHistory?: () => void;
}

interface PassportProps extends PassportStatsProps {
  focusLabel: string;
  onChangeFocus: () => void;
}

/**
 * Finds its target by element id, and does nothing if no such element is on the page.
 * "pf3-settings" has to match the id that the settings group gives its rows. The scroll jumps
 * instead of gliding when reduced motion is on.
 */
const scrollToPart = (id: string) =>
  document.getElementById(id)?.scrollIntoView({ behavior: motionReduced() ? "auto" : "smooth" });

/** Who this is, and how far they have come. */
export function Passport({ focusLabel, onChangeFocus, ...figures }: PassportProps) {
  const { screen, data } = figures;
  const speaker = useSpeakerRank(screen.accessToken, useTrainerLevelsEnabled());
  // The speaker value may be empty, "loading" or a rank. The badge waits for a real rank, while
  // the block in the card is also drawn for "loading".
  const badge = speaker && speaker !== "loading" && <SpeakerRankArt value={speaker} size={28} />;
  // The guest check in the markup below is a hook call. It must run on every render, so it can't
  // move behind a condition such as showTrajectory.
  return (
    <header id="profile-top" className="sv-profile-stack">
      <ProfileHead
        screen={screen}
        avatar={
          <PassportAvatar
            firstName={screen.firstName}
            photoUrl={passportPhotoUrl(screen.photoUrl)}
            badge={badge}
          />
        }
        end={
          <button
            type="button"
            className="sv-icon-button"
            aria-label="Настройки"
            onClick={() => scrollToPart("pf3-settings")}
          >
            <SettingsGear size={22} />
          </button>
        }
      />
      {screen.showTrajectory && (
        <button
          type="button"
          className="sv-profile-focus"
          aria-haspopup="dialog"
          onClick={onChangeFocus}
        >
          <span>
            Фокус: {focusLabel}&nbsp;· <u>сменить</u>
          </span>
        </button>
      )}
      {!useGuestMode() && (
        <div className="sv-card sv-card-raised sv-passport">
          {speaker && <SpeakerRankBlock value={speaker} />}
          {screen.showXp && <XpRankBlock gamification={data.gamification} loading={data.loading} />}
          <PassportStats {...figures} />
        </div>
      )}
    </header>
  );
}

function PassportStats({ screen, data, week, onOpenHistory }: PassportStatsProps) {
  const state = statsSectionState(screen, data);
  // Besides the flag, the hook gives an animation handler and a class name, and both have to sit
  // on the section below. The flag, not the state itself, decides whether the tiles show as
  // loading.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(state === "loading");
  const hasArt = useBrandIcons();
  // Has to stay below the hooks, since the state may change between renders and the number of hook
  // calls may not.
  if (state === "hidden") return null;

  const { stats } = data;
  const { onBrowseKnowledge } = screen;
  // Undefined while there is no progress, which is not the same as 0: the tile then shows a dash
  // and a lit flame, while a streak of 0 shows "0" with the flame off.
  const streak = week.progress?.streak.current;
  const days = practiceDaysOf(stats, data.trainerRounds);
  // Shared by the three tiles that rest on the profile data. Missing stats count as loading only
  // while a load is running; once it ends without them, the week and materials tiles show a dash.
  // The streak tile has its own test, on the week's progress and its error status.
  const loading = showsSkeleton || (!stats && data.loading);
  const toWeek = () => scrollToPart("pf3-week");
  return (
    <section
      className={`sv-stats sv-profile-stats ${reveal}`}
      aria-label="Прогресс"
      onAnimationStart={onSkeletonStart}
    >
      <ProfileStatTile
        value={streak ?? "—"}
        label="серия"
        art={<StreakFlame inline off={streak === 0} />}
        loading={showsSkeleton || (!week.progress && week.status !== "error")}
        onPress={toWeek}
      />
      <ProfileStatTile
        value={days}
        label={practiceDaysPhrase(days)}
        art={hasArt && <ProfileStatArt name="days" />}
        loading={loading}
        onPress={onOpenHistory}
      />
      <ProfileStatTile
        value={stats?.practiceDaysThisWeek ?? "—"}
        label="на неделе"
        art={hasArt && <ProfileStatArt name="week" />}
        loading={loading}
        onPress={toWeek}
      />
      <ProfileStatTile
        value={stats ? `${materialsPercent(stats)}%` : "—"}
        label="материалы"
        art={hasArt && <ProfileStatArt name="materials" />}
        loading={loading}
        onPress={onBrowseKnowledge && (() => onBrowseKnowledge())}
      />
    </section>
  );
}
