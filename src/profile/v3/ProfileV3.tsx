/*
 * Lays out the v3 profile and holds the state its parts share. `useProfileData` loads the figures,
 * and one `panels` object says which panel is open, so the passport, the groups and the sheets at
 * the end all act on the same value. The chosen award and the deletion question are kept apart
 * from it in local state. Guests get a request to sign in where members see skills, levels and
 * awards, and have no account group.
 */
import { useState } from "react";
import type { GamificationAchievement } from "../../api/account/profile";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { STREAK_RULES_TEXT } from "../../practice/streak-copy";
import { forMembers } from "../../shell/guest/guest-sign-in";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { AccountDeletionSheet } from "../../support/account/AccountDeletionSheet";
import { ACCOUNT_DELETION_COPY } from "../../support/account/deletion-copy";
import { Button } from "../../ui/kit/Button";
import { ProfileLevelsSlot } from "../../ui/state/levels/ProfileLevelsSlot";
import { AchievementSheet } from "../awards/AchievementSheet";
import { AwardsBlock, AwardsSheet } from "../awards/AwardsBlock";
import { FocusSheet, useFocus } from "../blocks/FocusSheet";
import { ProfileWeekCard } from "../blocks/ProfileWeekCard";
import { useVersionLabel } from "../blocks/use-host";
import { useSignOut } from "../blocks/use-sign-out";
import { usePracticeProgress } from "../data/use-practice-progress";
import { useProfileData } from "../data/use-profile-data";
import type { ProfileLayoutProps } from "../profile-props";
import { AccountGroup } from "./groups/AccountGroup";
import { DocumentsGroup } from "./groups/DocumentsGroup";
import { ActionRow, HelpGroup } from "./groups/HelpGroup";
import { PracticeGroup } from "./groups/PracticeGroup";
import { SettingsGroup } from "./groups/SettingsGroup";
import { Passport } from "./passport/Passport";
import { ProfileRowGroup } from "./rows/ProfileRows";
import { SkillsBlock } from "./skills/SkillsBlock";
import { usePanels } from "./use-panels";

/** The passport, what has been reached, and groups of rows that open the rest. */
export function ProfileV3(screen: ProfileLayoutProps) {
  const { accessToken, onDeleteAccount } = screen;
  const isGuest = useGuestMode();
  // The "v3" layout has the profile's figures loaded again when the tab is returned to; the
  // classic layout does that only for guests.
  const data = useProfileData(screen, "v3");
  // The week's progress has its own hook, status and retry, so its card can fail or recover apart
  // from `data`.
  const week = usePracticeProgress(accessToken, screen.refreshNonce);
  // `data.reload` changes the key of the first wave, and with it the second, so passing it here
  // lets the focus code have the profile's data loaded anew.
  const focus = useFocus(screen, data.reload);
  // `shown` holds one panel name at a time, so opening one panel replaces another. The focus sheet
  // also needs `showTrajectory` and stays closed without it, whatever is shown.
  const panels = usePanels(screen.tabActive);
  // The award whose sheet is open, or null. The sheet is keyed by the award's code, so choosing
  // another award mounts it afresh instead of carrying its state over.
  const [award, setAward] = useState<GamificationAchievement | null>(null);
  const [asksToDelete, setAsksToDelete] = useState(false);
  // The sign-out row appears only if the hook gives an action. `question` is rendered with the
  // page because the hook supplies it as an element.
  const { signOut, question } = useSignOut(screen);
  const version = useVersionLabel();

  const group = { screen, data, panels };
  // A member has a history if trainers can be opened, even with no rounds yet, or if there are
  // rounds to list. With neither, or for a guest, `openHistory` is undefined, and both the
  // passport and the practice group receive that.
  const hasHistory =
    !isGuest && (screen.onOpenTrainerMode !== undefined || data.trainerRounds.length > 0);
  const openHistory = hasHistory ? panels.opener("history") : undefined;
  // Undefined when the account can't be deleted from here, which also removes the button at the
  // foot of the page. The handler only opens the sheet; the deletion itself runs from there
  // through `onDeleteAccount`.
  const askToDelete = onDeleteAccount && (() => setAsksToDelete(true));
  // Closes the list of all awards before showing the chosen one, so that the two sheets don't lie
  // on top of each other. The week card isn't in a panel and sets the award directly.
  function openAward(chosen: GamificationAchievement) {
    panels.close();
    setAward(chosen);
  }

  return (
    <section className="sv-column-wide sv-profile">
      <Passport
        screen={screen}
        data={data}
        week={week}
        focusLabel={focus.label}
        onChangeFocus={forMembers(panels.opener("focus"))}
        onOpenHistory={openHistory}
      />
      {isGuest ? (
        <GuestAsk />
      ) : (
        <>
          <SkillsBlock screen={screen} data={data} />
          <ProfileLevelsSlot accessToken={accessToken} />
          <AwardsBlock data={data} onOpen={openAward} onOpenAll={panels.opener("awards")} />
        </>
      )}
      <div id="pf3-week">
        <ProfileWeekCard
          accessToken={accessToken}
          progress={week.progress}
          status={week.status}
          onRetry={week.retry}
          achievements={data.awards}
          onOpenAchievement={setAward}
        />
        <p className="sv-rows-note">{STREAK_RULES_TEXT}</p>
      </div>
      <PracticeGroup {...group} onOpenHistory={openHistory} />
      {!isGuest && <AccountGroup {...group} />}
      <SettingsGroup screen={screen} data={data} onAskToDelete={askToDelete} />
      <HelpGroup {...group} />
      <DocumentsGroup screen={screen} panels={panels} />
      <div className="sv-profile-stack">
        {signOut && (
          <ProfileRowGroup label="Выход">
            <ActionRow
              rowId="signout"
              art="signout"
              icon="out"
              title="Выйти из аккаунта"
              onClick={signOut}
            />
          </ProfileRowGroup>
        )}
        {askToDelete && (
          <Button variant="ghost" full onClick={askToDelete}>
            {ACCOUNT_DELETION_COPY.profileButton}
          </Button>
        )}
        <p className="sv-profile-fine is-centred">Sanvel {version}</p>
      </div>
      {question}

      <AwardsSheet
        open={panels.shown === "awards"}
        achievements={data.awards}
        onOpen={openAward}
        onClose={panels.close}
      />
      {award && (
        <AchievementSheet
          key={award.code}
          achievement={award}
          screen={screen}
          onClose={() => setAward(null)}
        />
      )}
      <FocusSheet
        open={panels.shown === "focus" && screen.showTrajectory}
        accessToken={accessToken}
        focus={focus}
        onClose={panels.close}
      />
      {onDeleteAccount && (
        <AccountDeletionSheet
          open={asksToDelete}
          onClose={() => setAsksToDelete(false)}
          onDelete={onDeleteAccount}
        />
      )}
    </section>
  );
}
