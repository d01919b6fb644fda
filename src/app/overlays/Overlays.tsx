/*
 * Mounts the sheets and hosts that can cover a screen, once there is a session. Small components
 * watch the root's fields they depend on and render nothing until they are wanted, so opening or
 * closing a sheet is a write to the root, such as dailyCap set to false. What competes for home
 * also looks at useHomeOverlay, homeOverlay and isSurveyOpen before it becomes active. Actions
 * inside the sheets lead on through the navigation functions.
 */
import { coachResultKey } from "../../api/coach/coach-screens";
import { isAndroidShell } from "../../core/host/kind";
import { LiveTalkHost } from "../../trainers/live-talk/LiveTalkHost";
import { isRootTab } from "../../ui/resume/resume-place";
import { ChallengeResultMount } from "../../ui/state/levels/ChallengeResultMount";
import { LevelCeremonySlot } from "../../ui/state/levels/LevelCeremonySlot";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { runBoot } from "../boot/run-boot";
import { closeReminderOptIn } from "../effects/first-value";
import { dismissProgressRitual } from "../effects/rituals";
import { openCoachResult, openExtraTrainer, openSupportRoute } from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import type { RootSession } from "../root/boot-state";
import { useField, useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import {
  DailyCapSheet,
  DeviceSurfacesHost,
  HomeScreenHint,
  LeagueHost,
  NameAskSheet,
  PracticeReminderOptInSheet,
  ProgressRitualSheet,
  PushSoftAsk,
} from "../screens/lazy-screens";
import { EachApart } from "../screens/ScreenBoundary";
import { AppSurvey } from "./AppSurvey";
import { DayScreenHost } from "./DayScreenHost";
import { useHomeOverlay } from "./home-overlay";
import { BugReportSheet, SupportFormSheet } from "./SupportSheets";
import { openSupportSheet } from "./support-sheets";

/** All that can lie over a screen, the later over the earlier. Each stands for itself. */
export function Overlays() {
  const root = useRoot();
  const session = useField(root.boot, "session");
  const { support_chat: hasSupportScreen } = useField(root.data, "flags");
  const wish = useFields(root.sheets);
  // Everything below takes its token from this session, so without one nothing is mounted.
  if (!session) return null;
  const { accessToken: token } = session;
  return (
    <EachApart wish={wish}>
      <ReminderOptIn token={token} />
      <DeviceSurfaces token={token} />
      <AppSurvey />
      <Newcomer session={session} />
      <BugReportSheet />
      <DailyCap />
      {!hasSupportScreen && <SupportFormSheet token={token} />}
      <League token={token} />
      <LiveTalkHost token={token} />
      <LevelCeremony token={token} />
      <ChallengeResultMount token={token} />
      <DayScreenHost />
      <PushAsk token={token} />
      <Ritual />
    </EachApart>
  );
}

interface TokenProps {
  token: string;
}

function ReminderOptIn({ token }: TokenProps) {
  const root = useRoot();
  if (!useField(root.sheets, "reminderOptIn")) return null;
  return (
    <PracticeReminderOptInSheet open accessToken={token} onClose={() => closeReminderOptIn(root)} />
  );
}

/** What the phone's own surfaces show and start: widgets, the record button, live activities. */
function DeviceSurfaces({ token }: TokenProps) {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const isOnboarded = useField(root.person, "isOnboarded");
  const devicesOpen = useField(root.sheets, "devices");
  const { device_surfaces_v1: enabled } = useField(root.data, "flags");
  // These surfaces need the native app to be ready, stay out of the Android shell, and wait until
  // onboarding is over.
  if (!root.nativeReady || isAndroidShell() || !isOnboarded) return null;
  // Prompts are allowed on root tabs only, so a trainer in progress is not interrupted by one.
  return (
    <DeviceSurfacesHost
      accessToken={token}
      enabled={enabled}
      canPrompt={isRootTab(screen)}
      devicesOpen={devicesOpen}
      onOpenDevices={() => root.sheets.set({ devices: true })}
      onCloseDevices={() => root.sheets.set({ devices: false })}
      onOpenResult={(sessionId) => openTakeOfDevice(root, sessionId)}
      onLaunchToday={() => openScreen(root, "home")}
      onLaunchWarmup={() => openExtraTrainer(root, "voice_warmup")}
    />
  );
}

function openTakeOfDevice(root: Root, sessionId: string) {
  // The device knows only the session id. The key is built as for a persuasion take, and the
  // current screen goes along with it.
  const key = coachResultKey({ sessionId, trainer: "persuasion" });
  openCoachResult(root, key, root.screen.get().screen);
}

export function startAsLinkedAccount(root: Root, { claimerRetired }: { claimerRetired: boolean }) {
  const message = claimerRetired
    ? "Аккаунты связаны. Открываем тот, который вы оставили."
    : "Аккаунты связаны.";
  // Not in the root's own state: another account gets another root, and has to hear it there.
  enqueueToast({ message });
  // Not awaited: the caller goes on while the boot runs again.
  void runBoot(root);
}

/** What home asks of newcomers, one thing after the other. */
function Newcomer({ session }: { session: RootSession }) {
  const root = useRoot();
  const { screen, homeOverlay: isHomeCovered, homeFirstWeek } = useFields(root.screen);
  const { isOnboarded, mayAskName, firstName } = useFields(root.person);
  const { first_run_v9, home_v11, home_v3 } = useField(root.data, "flags");
  const hasGuestNotice = useField(root.sheets, "guestSaved") !== null;
  const isSurveyOpen = useField(root.sheets, "isSurveyOpen");
  // Taken means that another overlay has its turn or the survey is open. That is kept apart from
  // isHomeCovered, because the name sheet tells the two apart.
  const isHomeTaken = useHomeOverlay() !== null || isSurveyOpen;
  if (screen !== "home") return null;

  // Only an empty string asks. onSaved writes the name into the root, and with that the sheet goes
  // away.
  const asksName = mayAskName && isOnboarded && firstName === "";
  // As long as homeFirstWeek is not exactly false, it counts as the first week, so the hint
  // doesn't flash up before the answer is known.
  const isInFirstWeek = home_v11 && home_v3 && homeFirstWeek !== false;
  // The name sheet's active has three values: undefined while home is taken, false while home is
  // covered or the guest notice is up, true when home is free. With the survey open it is
  // undefined, whatever the other two say. The hint knows only true and false, and does not wait
  // for the guest notice.
  return (
    <>
      {asksName && (
        <NameAskSheet
          session={session}
          active={isHomeTaken ? undefined : !isHomeCovered && !hasGuestNotice}
          onSaved={(name) => root.person.set({ firstName: name })}
        />
      )}
      {first_run_v9 && !root.nativeReady && !isInFirstWeek && (
        <HomeScreenHint
          accountId={session.profile.id}
          active={isOnboarded && !isHomeCovered && !isHomeTaken}
        />
      )}
    </>
  );
}

/** Also stands on the page that says why nobody could sign in. */
export function DailyCap() {
  // Takes no token, unlike its neighbours, so it can be mounted where there is no session.
  const root = useRoot();
  const isOpen = useField(root.sheets, "dailyCap");
  if (!isOpen) return null;
  const close = () => root.sheets.set({ dailyCap: false });
  return (
    <DailyCapSheet
      open
      onClose={close}
      onSupport={() => {
        // Closed first, so that the cap doesn't stay over the support screen or form that follows.
        close();
        // Read from the store at the press and not at the render, so the flag's present value
        // decides. It is the same flag by which Overlays leaves out the support form, so the form
        // is opened only where it is mounted.
        if (root.data.get().flags.support_chat) {
          openSupportRoute(root, { view: "new", kind: "question" });
        } else openSupportSheet(root);
      }}
    />
  );
}

function League({ token }: TokenProps) {
  const root = useRoot();
  const flags = useField(root.data, "flags");
  const screen = useField(root.screen, "screen");
  const isHomeCovered = useField(root.screen, "homeOverlay");
  const isOnboarded = useField(root.person, "isOnboarded");
  const link = useField(root.opening, "duelLink");
  // A duel link is enough to mount the host, even with all three flags off. onLink writes to the
  // same field, so once it is emptied there, the flags alone decide again.
  if (!flags.league_v1 && !flags.duels_v1 && !flags.your_year_v1 && !link) return null;
  return (
    <LeagueHost
      flags={flags}
      token={token}
      screen={screen}
      ready={isOnboarded && !isHomeCovered}
      onToast={(actionToast) => root.sheets.set({ actionToast })}
      link={link}
      onLink={(duelLink) => root.opening.set({ duelLink })}
      onHome={() => openScreen(root, "home")}
    />
  );
}

function LevelCeremony({ token }: TokenProps) {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const isHomeCovered = useField(root.screen, "homeOverlay");
  // Being covered matters only at home. On courses with homeOverlay still true the ceremony may go
  // ahead when its turn is "level"; on home it waits until the cover is gone.
  const isItsTurn = useHomeOverlay() === "level" && !(screen === "home" && isHomeCovered);
  // The slot stays mounted when it isn't its turn, and learns of that through active.
  return <LevelCeremonySlot token={token} active={isItsTurn} screen={screen} />;
}

function PushAsk({ token }: TokenProps) {
  const root = useRoot();
  if (!useField(root.sheets, "pushAsk")) return null;
  return <PushSoftAsk accessToken={token} onDone={() => root.sheets.set({ pushAsk: false })} />;
}

function Ritual() {
  const root = useRoot();
  const ritual = useField(root.sheets, "ritual");
  const { xp } = useField(root.data, "flags");
  // The ritual is both the switch and the content: the sheet shows what lies in this field, and
  // goes once it is empty.
  if (!ritual) return null;
  return (
    <ProgressRitualSheet ritual={ritual} showXp={xp} onClose={() => dismissProgressRitual(root)} />
  );
}
