/*
 * Lays out the classic profile as one scrolling column and owns the state its sheets need. Profile
 * data and weekly progress are loaded once at the top and handed down, so the strip, the week
 * card, the awards and the settings work from the same values. Awards opened from the week card or
 * from the gathered blocks meet in one state field, which decides whether the achievement sheet
 * exists. Guests get GuestAsk in place of the gathered blocks, while the rest of the page stays.
 */
import { useState } from "react";
import type { GamificationAchievement } from "../../api/account/profile";
import { PROGRAM_COPY } from "../../api/practice/program-copy";
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { practiceDaysPhrase } from "../../home/practice-days";
import { forMembers } from "../../shell/guest/guest-sign-in";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { StreakFlame } from "../../ui/brand/StreakFlame";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { Row } from "../../ui/kit/Row";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { openProgram } from "../../ui/state/practice/program-requests";
import { useProgramSwitches } from "../../ui/switches/switches";
import { AchievementSheet } from "../awards/AchievementSheet";
import { FOCUS_TITLE, FocusSheet, useFocus } from "../blocks/FocusSheet";
import { HomeShortcutSlot } from "../blocks/HomeShortcutSlot";
import { LoadingBlock } from "../blocks/LoadingBlock";
import { PassportAvatar } from "../blocks/PassportAvatar";
import { ProfileFavoritesBlock } from "../blocks/ProfileFavoritesBlock";
import { ProfileHead } from "../blocks/ProfileHead";
import { ProfileHistoryBlock } from "../blocks/ProfileHistoryBlock";
import { ProfileStatArt, ProfileStatTile, statsSectionState } from "../blocks/ProfileStats";
import { ProfileWeekCard } from "../blocks/ProfileWeekCard";
import { RoundRows } from "../blocks/RoundRows";
import { materialsPercent, practiceDaysOf } from "../data/figures";
import { usePracticeProgress, type WeekProgress } from "../data/use-practice-progress";
import { type ProfileData, useProfileData } from "../data/use-profile-data";
import type { ProfileLayoutProps } from "../profile-props";
import { ClassicAwards } from "./ClassicAwards";
import { ClassicSettings } from "./ClassicSettings";

/**
 * How many rounds the list shows before it is expanded. The button's remaining count is worked out
 * from the same number, so the two can't drift apart.
 */
const FIRST_ROUNDS = 3;

/** Everything on one long page. */
export function ProfileClassic(screen: ProfileLayoutProps) {
  const { accessToken, firstName, photoUrl, showTrajectory } = screen;
  // The second argument names the layout the data is for; keep it in step with this component.
  const data = useProfileData(screen, "classic");
  const week = usePracticeProgress(accessToken, screen.refreshNonce);
  // The hook gets data.reload, so it has to come after useProfileData.
  const focus = useFocus(screen, data.reload);
  const { programV1 } = useProgramSwitches();
  // This only records the wish to open the sheet. The sheet also needs showTrajectory, so it
  // closes if that turns false while this is still true.
  const [asksFocus, setAsksFocus] = useState(false);
  // Holds the achievement itself and not just an open flag, because the sheet is mounted only
  // while there is one. Its code serves as the key, so another award starts with a new sheet and
  // no state left over from the last.
  const [award, setAward] = useState<GamificationAchievement | null>(null);

  // useGuestMode is called inside the markup, as the test of a ternary, and so runs on each
  // render. Don't move it behind a condition such as programV1 &&, since React needs hooks to run
  // in the same order every time.
  return (
    <section className="sv-column-wide sv-profile">
      <header className="sv-profile-stack">
        <ProfileHead
          screen={screen}
          avatar={<PassportAvatar firstName={firstName} photoUrl={photoUrl} />}
        />
        {showTrajectory && (
          <p className="sv-profile-focus">
            Фокус: {focus.label}
            <Button variant="secondary" size="sm" onClick={forMembers(() => setAsksFocus(true))}>
              {FOCUS_TITLE}
            </Button>
          </p>
        )}
        <ProgressStrip state={statsSectionState(screen, data)} data={data} week={week} />
      </header>
      <ProfileWeekCard
        accessToken={accessToken}
        progress={week.progress}
        status={week.status}
        onRetry={week.retry}
        achievements={data.awards}
        onOpenAchievement={setAward}
      />
      {programV1 && (
        <div className="sv-rows">
          <Row
            title={PROGRAM_COPY.profileRow}
            subtitle="Три коротких шага в день"
            onClick={() => openProgram({ source: "profile" })}
          />
        </div>
      )}
      {useGuestMode() ? <GuestAsk /> : <Gathered screen={screen} data={data} onOpen={setAward} />}
      {screen.homeShortcut && <HomeShortcutSlot variant="classic" />}

      <ClassicSettings screen={screen} data={data} />
      <FocusSheet
        open={asksFocus && showTrajectory}
        accessToken={accessToken}
        focus={focus}
        onClose={() => setAsksFocus(false)}
      />
      {award && (
        <AchievementSheet
          key={award.code}
          achievement={award}
          screen={screen}
          onClose={() => setAward(null)}
        />
      )}
    </section>
  );
}

interface GatheredProps {
  /**
   * onOpenTrainerMode decides which history is shown. When it is present, ProfileHistoryBlock gets
   * the token and the result callbacks; otherwise the rounds already in data are listed, and an
   * empty list draws nothing.
   */
  screen: ProfileLayoutProps;
  /**
   * The favourites from here go to their block with failed set to false, so the block shows
   * whatever lists there are and gets no failure from this page.
   */
  data: ProfileData;
  /**
   * Receives the whole award, because the sheet above is drawn straight from it.
   */
  onOpen: (award: GamificationAchievement) => void;
}

/** What an account has gathered: practice, awards, favourites. */
const Gathered = ({ screen, data, onOpen }: GatheredProps) => (
  <>
    {screen.onOpenTrainerMode ? (
      <ProfileHistoryBlock
        accessToken={screen.accessToken}
        onOpenImpromptuResult={screen.onOpenImpromptuResult}
        onOpenCoachResult={screen.onOpenCoachResult}
      />
    ) : (
      data.trainerRounds.length > 0 && <ProfileRoundList rounds={data.trainerRounds} />
    )}
    <ClassicAwards screen={screen} data={data} onOpen={onOpen} />
    <ProfileFavoritesBlock
      favorites={{ ...data.favorites, failed: false }}
      onBrowseKnowledge={screen.onBrowseKnowledge}
    />
  </>
);

interface ProgressStripProps {
  /**
   * Taken from the return type of statsSectionState, so a new state there reaches this component
   * without a second list to keep.
   */
  state: ReturnType<typeof statsSectionState>;
  data: Pick<ProfileData, "stats" | "trainerRounds">;
  /**
   * The streak comes from this separate load, which may finish before or after the statistics.
   */
  week: WeekProgress;
}

/**
 * Loading is handled on two levels. The state covers the whole strip with a skeleton or hides it,
 * while the streak tile has its own loading flag, because the week may still be on its way when
 * the statistics are ready.
 */
function ProgressStrip({ state, data: { stats, trainerRounds }, week }: ProgressStripProps) {
  // The hold decides how long the skeleton stays, so the check below uses its answer and not the
  // state itself. The hook must also stay above both early returns, or the order of hooks would
  // change between renders.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(state === "loading");
  if (showsSkeleton)
    return (
      <LoadingBlock label="Загружаем статистику" onStart={onSkeletonStart}>
        <SkeletonCard variant="card" />
      </LoadingBlock>
    );
  // Checked after the skeleton, so a placeholder that is still held is drawn even if the state has
  // become hidden.
  if (state === "hidden") return null;

  // One number feeds both the value and its phrase, so the wording fits the count. In the tiles, a
  // missing streak shows a dash once its load has failed, while missing statistics give 0 for the
  // week and 0% for materials.
  const days = practiceDaysOf(stats, trainerRounds);
  return (
    <section className={`sv-rows sv-stats sv-profile-stats ${reveal}`} aria-label="Прогресс">
      <ProfileStatTile
        value={week.progress?.streak.current ?? "—"}
        label="серия"
        art={<StreakFlame inline />}
        loading={!week.progress && week.status !== "error"}
      />
      <ProfileStatTile
        value={days}
        label={practiceDaysPhrase(days)}
        art={<ProfileStatArt name="days" />}
      />
      <ProfileStatTile
        value={stats?.practiceDaysThisWeek ?? 0}
        label="на неделе"
        art={<ProfileStatArt name="week" />}
      />
      <ProfileStatTile
        value={`${materialsPercent(stats)}%`}
        label="материалы"
        art={<ProfileStatArt name="materials" />}
      />
    </section>
  );
}

/**
 * Shows the first rounds in the order they are given, without sorting. With 8 rounds it draws 3
 * and the button offers 5 more; with 3 or fewer there is no button.
 */
function ProfileRoundList({ rounds }: { rounds: readonly TrainerRoundRecord[] }) {
  // The choice lives only as long as the component, so a new mount starts collapsed.
  const [isExpanded, setExpanded] = useState(false);
  return (
    <Chapter title="История упражнений">
      <RoundRows rounds={isExpanded ? rounds : rounds.slice(0, FIRST_ROUNDS)} />
      {rounds.length > FIRST_ROUNDS && (
        <Button
          variant="ghost"
          full
          aria-expanded={isExpanded}
          onClick={() => setExpanded(!isExpanded)}
        >
          {isExpanded ? "Свернуть" : `Показать ещё ${rounds.length - FIRST_ROUNDS}`}
        </Button>
      )}
    </Chapter>
  );
}
