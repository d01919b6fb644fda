/*
 * Draws the week's practice: the bars, the goal and its chooser, the streak, the spoken minutes
 * and a newly earned award. Progress comes in through props; a changed goal is published as a new
 * progress snapshot and saved to the server, not kept in the card's own state. The streak notice
 * and the award button remember what was read or opened under the account's key, through the
 * functions in `week-marks`.
 */
import { memo, useMemo, useRef, useState } from "react";
import type { GamificationAchievement } from "../../api/account/profile";
import { updatePracticeGoal } from "../../api/late";
import type { PracticeProgress } from "../../api/schemas/progress";
import { WEEK_GOAL_OPTIONS } from "../../api/trainers/trainer-constants";
import { moscowDayKey } from "../../core/app-day";
import { hapticSelection } from "../../core/bridge/haptics";
import { daysCountText } from "../../core/plural-ru";
import { track } from "../../core/telemetry/queue";
import type { LoadStatus } from "../../practice/history/history-rows";
import { HubErrorRow } from "../../practice/loading/HubErrorRow";
import {
  goalDaysChooser,
  goalDaysLabel,
  hubWeekBars,
  streakKeptText,
  weekGoalProgressText,
} from "../../practice/practice-week";
import { RememberedCountUp } from "../../practice/RememberedCountUp";
import { STREAK_FREE_MISS_TEXT } from "../../practice/streak-copy";
import { WeekBarsStrip } from "../../practice/WeekStripCard";
import { forMembers } from "../../shell/guest/guest-sign-in";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { Chip } from "../../ui/kit/Chip";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import { FailureText } from "../../ui/kit/FailureText";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { publishProgressSnapshot } from "../../ui/state/practice/progress-snapshots";
import { accountKeyOf } from "../data/account-key";
import { LoadingBlock } from "./LoadingBlock";
import { usePassingLine } from "./use-passing-line";
import {
  markNoticeRead,
  pickNewAward,
  readSeenAwards,
  wasNoticeRead,
  writeSeenAwards,
} from "./week-marks";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Segments.css";
import "./ProfileWeekCard.css";

const GOAL_ERROR_MS = 4000;

interface ProfileWeekCardProps {
  accessToken: string;
  progress: PracticeProgress | null;
  status: LoadStatus;
  onRetry: () => void;
  achievements: readonly GamificationAchievement[];
  onOpenAchievement: (award: GamificationAchievement) => void;
}

/**
 * `memo` skips a render when the props are the same by identity, so callers gain from it only if
 * the handlers and the awards list keep their identity between renders.
 */
export const ProfileWeekCard = memo(function ProfileWeekCard(props: ProfileWeekCardProps) {
  const { accessToken, progress, status, onRetry, achievements, onOpenAchievement } = props;
  // An error ends the wait even with no progress, so the retry row below can appear.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(!progress && status !== "error");
  if (showsSkeleton) {
    return (
      <LoadingBlock label="Загружаем неделю" onStart={onSkeletonStart}>
        <SkeletonBlock height={340} radius={18} />
      </LoadingBlock>
    );
  }
  // Covers just the case with nothing to show. An error that comes while progress is in hand
  // leaves the card up and adds a notice at its end.
  if (!progress) return <HubErrorRow text="Не удалось загрузить неделю" onRetry={onRetry} />;

  const { week, streak, minutesThisWeek } = progress;
  // Marks and the remembered minutes are filed under this key, which keeps one account's values
  // apart from another's.
  const account = accountKeyOf(accessToken);
  const todayKey = moscowDayKey();
  // The notice needs both a streak carried over from visits and a current length above zero; with
  // 0 days there is nothing kept to tell of, and the streak figure below shows a dash.
  return (
    <Chapter title="Ваша неделя">
      <div className={`sv-profile-stack ${reveal}`}>
        {streak.carriedFrom === "visit" && streak.current > 0 && (
          <StreakNotice account={account} days={streak.current} />
        )}
        <div className="sv-card sv-profile-stack sv-profile-week">
          <WeekBarsStrip bars={hubWeekBars(week, todayKey)} todayKey={todayKey} size="big" />
          <p className="sv-profile-week__goal">
            {weekGoalProgressText(week)}
            {week.goalMet && (
              <Chip tone="accent" icon="check">
                Цель выполнена
              </Chip>
            )}
          </p>
          <GoalChooser token={accessToken} progress={progress} />
          <dl>
            <div>
              <dt>Серия</dt>
              <dd>{streak.current > 0 ? daysCountText(streak.current) : "—"}</dd>
              {streak.freeMissRemaining > 0 && (
                <dd className="sv-profile-fine">
                  <BoundText text={STREAK_FREE_MISS_TEXT} />
                </dd>
              )}
            </div>
            <div>
              <dt>Минут речи за неделю</dt>
              <dd>
                <RememberedCountUp
                  value={minutesThisWeek}
                  memoryKey={`profile-minutes:${account}`}
                />
              </dd>
            </div>
          </dl>
          <NewAward account={account} awards={achievements} onOpen={onOpenAchievement} />
        </div>
        {status === "error" && (
          <p className="sv-notice" role="status">
            <span>
              <FailureText text="Не удалось обновить неделю" />
            </span>
            <button type="button" onClick={onRetry}>
              Повторить
            </button>
          </p>
        )}
      </div>
    </Chapter>
  );
});

function StreakNotice({ account, days }: { account: string; days: number }) {
  // The stored mark is read once, on the first render; after that the local state decides.
  const [isRead, setRead] = useState(() => wasNoticeRead(account));
  if (isRead) return null;

  // Writes the mark for later visits and sets the state for this one. Without the second step the
  // notice would stay until it is mounted again.
  function close() {
    markNoticeRead(account);
    setRead(true);
  }
  return (
    <section className="sv-card sv-card-main sv-profile-stack" role="status">
      <b>Серия теперь считает дни практики</b>
      <p className="sv-small">{streakKeptText(days)}</p>
      <div>
        <Button variant="secondary" size="sm" onClick={close}>
          Понятно
        </Button>
      </div>
    </section>
  );
}

function GoalChooser({ token, progress }: { token: string; progress: PracticeProgress }) {
  const [error, showError] = usePassingLine(GOAL_ERROR_MS);
  const latest = useRef(progress);
  // Refreshed on each render, so the memoized chooser reads the newest progress without being
  // built again.
  latest.current = progress;
  // One chooser lasts as long as the token and `showError` stay the same. Depending on `progress`
  // instead would make a new one with every snapshot, and anything the old one kept between
  // presses would be lost.
  const chooser = useMemo(
    () =>
      goalDaysChooser({
        read: () => latest.current,
        // The ref is set before publishing, so a `read` that follows at once sees the new goal and
        // doesn't wait for the next render.
        write(next) {
          latest.current = next;
          publishProgressSnapshot(token, next);
        },
        save: (goalDays) => updatePracticeGoal(token, goalDays),
        onSaved(goalDays) {
          // A goal that was saved takes away the error of an earlier attempt.
          showError(null);
          track("week_goal_set", { goalDays });
        },
        onError: () => showError("Не удалось сохранить цель. Попробуйте ещё раз."),
      }),
    [token, showError],
  );

  // The pressed state follows the `progress` prop, so a choice shows as soon as a new snapshot
  // arrives through it. The haptic and the choice both sit inside `forMembers`, which therefore
  // governs the two together.
  return (
    <>
      <fieldset className="sv-segments" aria-label="Цель на неделю">
        {WEEK_GOAL_OPTIONS.map((days) => (
          <button
            key={days}
            type="button"
            aria-pressed={days === progress.week.goalDays}
            onClick={forMembers(() => {
              hapticSelection();
              void chooser.choose(days);
            })}
          >
            {goalDaysLabel(days)}
          </button>
        ))}
      </fieldset>
      <ErrorLine text={error} />
    </>
  );
}

interface NewAwardProps {
  account: string;
  awards: readonly GamificationAchievement[];
  onOpen: (award: GamificationAchievement) => void;
}

function NewAward({ account, awards, onOpen }: NewAwardProps) {
  // Read from storage once; later openings extend this copy and write it back whole.
  const [seen, setSeen] = useState(() => readSeenAwards(account));
  // Worked out again on each render against the present time, so an award can drop out as it ages
  // without any change in the props.
  const award = pickNewAward(awards, seen, Date.now());
  if (!award) return null;

  // Saving the code and updating the state together make the next render pick again: with two new
  // awards, opening the newer brings up the older, and opening that one removes the button.
  const open = () => {
    const codes = [...seen, award.code];
    writeSeenAwards(account, codes);
    setSeen(codes);
    onOpen(award);
  };
  return (
    <button type="button" className="sv-profile-week__award" aria-haspopup="dialog" onClick={open}>
      Новая награда: {award.title}&nbsp;›
    </button>
  );
}
