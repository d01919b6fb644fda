/*
 * Ties the phone's status, the reasons and actions it reports, and the signed-in account to the
 * panel, the inbox and the recording sheet. `refresh` is the centre: it reads the phone, stores
 * the answer, acts on an open reason and lets the inbox follow, while launch actions, returns to
 * the page and session changes lead into it. The store holds what is drawn, and the closure
 * variables hold what guards against late answers and repeated presses. `mount` has to come first,
 * since before it a reading changes nothing in the store.
 */
import { getTrainerTopics } from "../../../api/home/content";
import { moscowDayKey } from "../../../core/app-day";
import { registerSignOutTask } from "../../../core/bridge/sign-out";
import { currentSession, onSessionChange } from "../../../core/session/scope";
import { createStore } from "../../../core/store";
import { blockMicWhile } from "../../../voice/mic/mic-session";
import { subscribeOfflineTakes } from "../../../voice/offline/offline-takes";
import {
  configureDevice,
  type DeviceOpenReason,
  type DeviceStatus,
  disableDeviceQuickTake,
  isDeviceRecording,
  type LaunchAction,
  pickDayTopic,
  readDeviceStatus,
  readQuickTakeChoice,
  stopDeviceRecording,
  subscribeOpenReason,
  takeOpenReason,
  takeShellLaunchAction,
} from "../device-plugin";
import { setButtonRecordingGuard } from "../quick-take/capture";
import { createQuickTakeInbox, type InboxServices } from "../quick-take/inbox";

export interface DeviceSurfacesHostProps {
  accessToken: string;
  enabled: boolean;
  /** A waiting take may open by itself, since no practice is under way. */
  canPrompt: boolean;
  devicesOpen: boolean;
  onOpenDevices: () => void;
  onCloseDevices: () => void;
  onOpenResult: (sessionId: string) => void;
  onLaunchToday: () => void;
  onLaunchWarmup: () => void;
}

export interface SurfacesState {
  /** Null while the phone doesn't say. */
  status: DeviceStatus | null;
  /**
   * Time of the last stored reading, or of creation until there is one.
   */
  refreshedAt: number;
  day: string;
  topic: string | null;
  /** What the panel has to explain. */
  note: DeviceOpenReason | null;
  /** `startedAt` of the recording whose sheet was closed. */
  closedRecording: number | null;
  isStopping: boolean;
  hasStopFailed: boolean;
}

/** The shell says that a control or a widget was pressed. */
const LAUNCH_EVENT = "sanvelLaunchAction";
/** One press may be reported twice: as the reason for which the app was opened, and as an action. */
const SAME_PRESS_MS = 10_000;

/** What the phone's button, controls and widgets do in the app. The component only shows it. */
export function createDeviceSurfaces(
  props: () => DeviceSurfacesHostProps,
  servicesOf: (accessToken: string) => InboxServices,
) {
  const state = createStore<SurfacesState>({
    status: null,
    refreshedAt: Date.now(),
    day: moscowDayKey(),
    topic: null,
    note: null,
    closedRecording: null,
    isStopping: false,
    hasStopFailed: false,
  });
  const set = (change: Partial<SurfacesState>) => state.set({ ...state.get(), ...change });
  // The inbox gets functions, not values, so it sees the current token and waiting take at the
  // time it needs them.
  const inbox = createQuickTakeInbox(
    {
      accessToken: () => props().accessToken,
      waiting: () => state.get().status?.waiting ?? null,
      refresh,
      onOpenResult: (sessionId) => props().onOpenResult(sessionId),
    },
    servicesOf,
  );

  let isMounted = false;
  let accountId = currentSession()?.accountId;
  // The reading in flight, shared by all who ask meanwhile. It also marks which reading counts:
  // one that no longer matches is dropped.
  let refreshing: Promise<DeviceStatus | null> | null = null;
  let sentConfiguration = "";
  let reasonActedOnAt = 0;
  let isTakingActions = false;
  let hasMoreActions = false;

  function refresh(): Promise<DeviceStatus | null> {
    if (refreshing) return refreshing;
    const reading = readDeviceStatus().then((status) => {
      // Begun for another account: whoever waits for it must not see that one's take.
      if (refreshing !== reading) return null;
      refreshing = null;
      if (!isMounted) return status;
      // The new reading may differ from what was sent before, so `configure` is free to send the
      // same wish again.
      sentConfiguration = "";
      set({ status, refreshedAt: Date.now() });
      // Comes after the status is stored, because opening the inbox looks up the waiting take
      // there.
      actOnOpenReason();
      inbox.follow(props().canPrompt);
      return status;
    });
    refreshing = reading;
    return reading;
  }

  function actOnOpenReason() {
    // Returns before the reason is taken, so a disabled host doesn't use it up.
    if (!isMounted || !props().enabled) return;
    const reason = takeOpenReason();
    if (!reason) return;
    reasonActedOnAt = Date.now();
    if (reason === "pending") inbox.open();
    else openPanel(reason);
  }

  function openPanel(note: DeviceOpenReason | null) {
    set({ note });
    props().onOpenDevices();
  }

  function closePanel() {
    set({ note: null });
    props().onCloseDevices();
  }

  const isActive = () => isMounted && props().enabled;

  /** Takes all actions that wait, one after the other. */
  async function takeActions() {
    // Set before the check, so a press during a running round is picked up by the loop already at
    // work.
    hasMoreActions = true;
    if (isTakingActions) return;
    isTakingActions = true;
    try {
      while (hasMoreActions && isActive()) {
        // Cleared before the wait. Were it cleared after, a press that came during the wait would
        // be lost.
        hasMoreActions = false;
        const action = await takeShellLaunchAction();
        // Asked again, since the host may have been unmounted or disabled while the shell
        // answered.
        if (action && isActive()) await follow(action);
      }
    } finally {
      isTakingActions = false;
    }
  }

  async function follow(action: LaunchAction) {
    if (action === "quickTake") return showQuickTake();
    if (action === "devices") return openPanel(null);
    inbox.close();
    props().onCloseDevices();
    if (action === "today") props().onLaunchToday();
    else props().onLaunchWarmup();
  }

  async function showQuickTake() {
    // Kept from before the reading, as `refresh` may act on the open reason and move the time.
    const before = reasonActedOnAt;
    const status = await refresh();
    // An action 3 seconds after its reason was acted on counts as the same press, as 3000 is below
    // 10000; one 12 seconds later opens something again.
    const isSamePress = reasonActedOnAt !== before || Date.now() - before < SAME_PRESS_MS;
    if (!isMounted || isSamePress) return;
    // Forgets that the sheet was closed, so the running recording shows again.
    if (status?.recording) set({ closedRecording: null });
    else if (status?.waiting) inbox.open();
    else openPanel(null);
  }

  function followSession() {
    const current = currentSession()?.accountId;
    if (current === accountId) return void refresh();
    accountId = current;
    // Disowns the reading in flight, which then resolves to null. Clearing the inbox and the
    // status follows at once, before anything is awaited, so the new account sees no leftovers.
    refreshing = null;
    inbox.reset();
    set({ status: null });
    // Reads only after the button is switched off, so the new status already reflects it.
    void disableDeviceQuickTake().then(refresh);
  }

  function followVisibility() {
    if (document.hidden) return;
    inbox.forgetClosed();
    // The day may have changed while the page was hidden.
    set({ closedRecording: null, day: moscowDayKey() });
    void refresh();
  }

  return {
    state,
    inbox,
    refresh,
    takeActions,
    closePanel,

    /** Gives the function that ends it. */
    mount(): () => void {
      // Set before the first `refresh`, whose answer is otherwise not stored.
      isMounted = true;
      document.addEventListener("visibilitychange", followVisibility);
      window.addEventListener(LAUNCH_EVENT, takeActions);
      const removers = [
        subscribeOpenReason(actOnOpenReason),
        onSessionChange(followSession),
        subscribeOfflineTakes(inbox.hearQueue),
        blockMicWhile(isDeviceRecording),
        setButtonRecordingGuard(isDeviceRecording),
        registerSignOutTask(disableDeviceQuickTake),
      ];
      void refresh();
      return () => {
        isMounted = false;
        inbox.reset();
        document.removeEventListener("visibilitychange", followVisibility);
        window.removeEventListener(LAUNCH_EVENT, takeActions);
        for (const remove of removers) remove();
      };
    },

    /** Tells the phone what the person wants, unless it knows, or has just been told. */
    async configure() {
      const { status, topic } = state.get();
      if (!status) return;
      const quickTake = props().enabled && readQuickTakeChoice();
      const wanted = { quickTake, topic: quickTake ? topic : null };
      if (wanted.quickTake === status.quickTake && wanted.topic === status.topic) return;
      // Holds the wish and the phone's own state. The same wish goes out again once the phone
      // reports something different.
      const configuration = [quickTake, wanted.topic, status.quickTake, status.topic].join("|");
      if (configuration === sentConfiguration) return;
      sentConfiguration = configuration;
      const asked = accountId;
      const answer = await configureDevice(wanted);
      // An answer asked for under another account is dropped, or its status would show to the new
      // one.
      if (answer && isMounted && asked === accountId) set({ status: answer });
    },

    /** Gives the function that calls it off. */
    loadTopic(token: string, day: string): () => void {
      // A call that was called off can't overwrite the topic of a newer one. A failed load leaves
      // the topic as it was.
      let isWanted = true;
      getTrainerTopics(token).then(
        ({ items }) => isWanted && set({ topic: pickDayTopic(items, day) }),
        () => {},
      );
      return () => {
        isWanted = false;
      };
    },

    // Remembers which recording was closed by its start time, so a later recording isn't taken for
    // it.
    closeRecording: () =>
      set({ closedRecording: state.get().status?.recording?.startedAt ?? null }),

    async stopRecording() {
      // Clears an earlier failure, so the sheet doesn't show the old message during a new try.
      set({ isStopping: true, hasStopFailed: false });
      const hasStopped = await stopDeviceRecording();
      if (!isMounted) return;
      set({ isStopping: false, hasStopFailed: !hasStopped });
      void refresh();
    },

    showWaitingTake() {
      closePanel();
      inbox.open();
    },
  };
}
