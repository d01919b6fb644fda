/*
 * Draws the practice rows of the profile: the user's year, the history of attempts, the daily
 * program and the league with duels. Switches and flags decide which rows appear, and the year row
 * also needs a loaded year that is active. The year's request and its story screen come from one
 * lazily loaded chunk, so the request brings in the code that the row later opens. The history
 * sheet is drawn inside the group and follows the shared panel state, while the year's story keeps
 * its own open state.
 */
import { useEffect, useState } from "react";
import { PROGRAM_COPY } from "../../../api/practice/program-copy";
import { isStoreNativeShell } from "../../../core/host/shell-info";
import { useNews } from "../../../core/news";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { useLoad } from "../../../core/session/use-load";
import { forMembers } from "../../../shell/guest/guest-sign-in";
import { useLeagueFlags } from "../../../trainers/league/league-flags";
import {
  duelChunk,
  openLeagueScreen,
  preloadChunk,
  preloadLeagueScreen,
  yearChunk,
} from "../../../trainers/league/league-state";
import type { ActiveYear, YourYearView } from "../../../trainers/league/your-year";
import { FallbackBoundary } from "../../../ui/lazy/FallbackBoundary";
import { Sheet } from "../../../ui/sheet/Sheet";
import { openProgram } from "../../../ui/state/practice/program-requests";
import { useProgramSwitches } from "../../../ui/switches/switches";
import { HISTORY_TITLE, ProfileHistoryBlock } from "../../blocks/ProfileHistoryBlock";
import { RoundRows } from "../../blocks/RoundRows";
import { ProfileRow, ProfileRowGroup } from "../rows/ProfileRows";
import type { GroupProps } from "./group-props";

export function PracticeGroup({
  onOpenHistory,
  ...group
}: GroupProps & { onOpenHistory?: () => void }) {
  const { accessToken, tabActive } = group.screen;
  const { programV1 } = useProgramSwitches();
  const flags = useLeagueFlags();
  // A guest is refused, and a refusal that follows a press on "back" would ask them to sign in.
  const isGuest = useGuestMode();
  // The year is asked for only with its flag on, the tab active and a member signed in; otherwise
  // the hook returns null and the row is left out.
  const year = useYourYear(accessToken, flags.year && tabActive && !isGuest);
  // This return stands after the hook calls, so they run in the same order whether or not the
  // group is drawn. It takes the history sheet away too, not just the rows.
  if (!(year || onOpenHistory || programV1 || flags.league || flags.duels)) return null;

  return (
    <ProfileRowGroup label="Практика">
      {year && <YearRow year={year} />}
      {onOpenHistory && (
        <ProfileRow
          rowId="history"
          art="history"
          icon="history"
          title={HISTORY_TITLE}
          subtitle="История попыток и разборы"
          haspopup
          onClick={onOpenHistory}
        />
      )}
      {programV1 && (
        <ProfileRow
          rowId="program"
          art="program"
          icon="program"
          title={PROGRAM_COPY.profileRow}
          subtitle="Три коротких шага в день"
          onClick={() => openProgram({ source: "profile" })}
        />
      )}
      {(flags.league || flags.duels || flags.readV2) && <LeagueRow />}
      <HistorySheet {...group} />
    </ProfileRowGroup>
  );
}

function HistorySheet({ screen, data, panels }: GroupProps) {
  const { accessToken, onOpenImpromptuResult, onOpenCoachResult } = screen;
  // Used in both branches below: as the empty state of the full history block, and in place of the
  // plain list when there are no trainer rounds.
  const empty = (
    <p className="sv-small">Здесь появятся ваши попытки и разборы — с фильтром по тренажёрам.</p>
  );
  // Shown when the screen has no onOpenTrainerMode. It needs no request of its own, as the rounds
  // are already in the profile data.
  const plain = data.trainerRounds.length > 0 ? <RoundRows rounds={data.trainerRounds} /> : empty;
  return (
    <Sheet
      open={panels.shown === "history"}
      title={HISTORY_TITLE}
      height="tall"
      onClose={panels.close}
    >
      {screen.onOpenTrainerMode ? (
        <ProfileHistoryBlock
          inSheet
          accessToken={accessToken}
          empty={empty}
          onOpenImpromptuResult={panels.closingFirst(onOpenImpromptuResult)}
          onOpenCoachResult={panels.closingFirst(onOpenCoachResult)}
        />
      ) : (
        plain
      )}
    </Sheet>
  );
}

/**
 * Keeps the last year that loaded and gives it out only while enabled and active. An end other
 * than "ready" leaves the held value as it was, so a failed reload does not remove a row that is
 * already shown.
 */
function useYourYear(token: string, enabled: boolean): ActiveYear | null {
  const [year, setYear] = useState<YourYearView | null>(null);
  const news = useNews();
  // The reason is null while disabled. Otherwise it joins the token and the news value, so news
  // that changes also changes the reason for loading. The chunk must be loaded first, because
  // getYourYear is part of it.
  useLoad(
    token,
    enabled ? `${token} ${news}` : null,
    async () => (await yearChunk.load()).getYourYear(token),
    (end) => end.stage === "ready" && setYear(end.data),
  );
  // The status check also narrows the type: a YourYearView with another status becomes null, so
  // YearRow can read month and season without checks. Turning enabled off hides the year at once,
  // though the state still holds it.
  return enabled && year?.status === "active" ? year : null;
}

function YearRow({ year }: { year: ActiveYear }) {
  const [isOpen, setOpen] = useState(false);
  // Also serves as the error handler of the boundary below. If the story fails to render, isOpen
  // goes back to false, and the next press can try again.
  const close = () => setOpen(false);
  // The story came with the code that brought the year.
  const Story = yearChunk.loaded()?.YourYearStory;
  return (
    <>
      <ProfileRow
        rowId="year"
        art="year"
        icon="calendar"
        title="Ваш год"
        subtitle={`Месяц ${year.month.index} из 12 · сезон «${year.season.title}»`}
        haspopup
        onClick={() => setOpen(true)}
      />
      {isOpen && Story && (
        <FallbackBoundary fallback={null} onError={close}>
          <Story year={year} onClose={close} />
        </FallbackBoundary>
      )}
    </>
  );
}

function LeagueRow() {
  const { league, duels, readV2 } = useLeagueFlags();
  // Fetches the code of the screens ahead of the press. The duel chunk is added only with duels
  // on, and the effect runs again if that flag changes after the first render.
  useEffect(() => {
    preloadLeagueScreen();
    if (duels) preloadChunk(duelChunk);
  }, [duels]);

  // Used only when league is off. With readV2 on the line is "Дуэли и история раундов", with it
  // off the invitation to a friend; with league on, the line about points replaces both.
  const ofDuels = readV2 ? "Дуэли и история раундов" : "Вызовите друга на раунд";
  return (
    <ProfileRow
      rowId="league"
      art="league"
      icon="star"
      title={isStoreNativeShell() && !readV2 ? "Лига" : "Лига и дуэли"}
      subtitle={league ? "Баллы за практику, неделя за неделей" : ofDuels}
      haspopup
      onClick={forMembers(openLeagueScreen)}
    />
  );
}
