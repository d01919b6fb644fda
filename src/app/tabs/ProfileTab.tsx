/*
 * Feeds the profile screen from the root's data, person, recent and sheets stores, and works out
 * what the host and the flags permit. An action that isn't on offer is passed as undefined instead
 * of a callback. The answers go round in a circle: focus and focusKey are derived from them,
 * onFocusChange stores a new goal among them, and the next render derives both again.
 */
import { buildOnboardingTrajectory } from "../../api/onboarding/onboarding";
import { isAndroidShell } from "../../core/host/kind";
import { isAndroidSiteBuild } from "../../core/host/shell-info";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { signOutOnSite } from "../../shell/web/web-session";
import { useHeaderHelp } from "../frame/header-help";
import {
  openHref,
  openKnowledge,
  openPracticeMode,
  openSupportRoute,
  openTrainer,
} from "../navigation/navigation";
import { deleteAccountAndLeave } from "../overlays/delete-account";
import { startAsLinkedAccount } from "../overlays/Overlays";
import { openSupportSheet } from "../overlays/support-sheets";
import { useField, useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { ProfileScreen } from "../screens/lazy-screens";
import { firstAnswer } from "./goal-choice";
import { resultOpeners } from "./result-openers";
import { TabPane, useIsOpen } from "./TabPane";

export function ProfileTab({ token }: { token: string }) {
  const root = useRoot();
  const { flags, visitStreak, refreshNonce } = useFields(root.data);
  const { firstName, photoUrl, answers } = useFields(root.person);
  const supportTickets = useField(root.recent, "supportTickets");
  // Any value but null counts, so the action stays on offer after a tap has stored "requested".
  const mayRateApp = useField(root.sheets, "rateApp") !== null;
  // Only the presence of nativeReady matters here; its value is neither awaited nor looked into.
  const isInShell = root.nativeReady !== null;
  // Outside a shell the profile_trajectory flag decides alone. Inside one the Android site build
  // and its parity flag are needed too, so any other shell shows no trajectory whatever the flags
  // say.
  const mayShowTrajectory = !isInShell || (isAndroidSiteBuild() && flags.android_site_parity_v2);
  // Three conditions together: in a browser, or in the Android shell, the flag alone doesn't bring
  // the devices action.
  const hasDevices = isInShell && !isAndroidShell() && flags.device_surfaces_v1;

  return (
    <TabPane tab="profile">
      <ProfileScreen
        accessToken={token}
        tabActive={useIsOpen("profile")}
        refreshNonce={refreshNonce}
        firstName={firstName}
        photoUrl={photoUrl}
        focus={buildOnboardingTrajectory(answers).focus}
        focusKey={firstAnswer(answers, "goal") ?? "work"}
        visitStreak={visitStreak}
        profileV3={flags.profile_v3}
        showTrajectory={flags.profile_trajectory && mayShowTrajectory}
        showXp={flags.xp}
        showHelp={useHeaderHelp() === null}
        supportChat={flags.support_chat}
        supportTickets={flags.support_chat ? supportTickets : null}
        onFocusChange={(goal) => root.person.set({ answers: { ...answers, goal } })}
        onBrowseKnowledge={(place) =>
          openKnowledge(root, place ?? { tab: "materials", contentUnitId: null })
        }
        onSupport={(kind) => openSupportSheet(root, kind)}
        onOpenSupport={(route) => openSupportRoute(root, route)}
        onContinueHref={(href) => openHref(root, href)}
        onOpenTrainerMode={(mode) => {
          // openPracticeMode answers whether it took the mode. If it didn't, the trainer opens, so
          // the tap still leads somewhere.
          if (!openPracticeMode(root, mode, "profile")) openTrainer(root, "profile");
        }}
        {...resultOpeners(root, "profile")}
        onAccountLinked={(outcome) => startAsLinkedAccount(root, outcome)}
        onRateApp={mayRateApp ? () => root.sheets.set({ rateApp: "requested" }) : undefined}
        onOpenDevices={hasDevices ? () => root.sheets.set({ devices: true }) : undefined}
        {...waysToLeave(root)}
      />
    </TabPane>
  );
}

/** On the site people sign out; elsewhere the host has signed them in, and only the account can go. */
const waysToLeave = (root: Root) =>
  hasWebSessionProvider()
    ? { onWebSignOut: () => void signOut(root) }
    : { onDeleteAccount: () => deleteAccountAndLeave(root) };

/**
 * The caller drops the promise, so a failure has to be dealt with here or it would become an
 * unhandled rejection.
 */
async function signOut(root: Root) {
  const showFailure = (actionToast: string) => root.sheets.set({ actionToast });
  try {
    // Gets the same showFailure as the catch below uses, so a failure it reports itself and one it
    // throws both land in actionToast.
    await signOutOnSite(false, showFailure);
  } catch {
    showFailure("Не удалось выйти. Проверьте интернет и попробуйте ещё раз.");
  }
}
