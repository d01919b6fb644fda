/*
 * Loads the notification settings of a token and lets a page change them. A change is shown first
 * and sent after that; the server's answer or the earlier settings then take its place. Loads,
 * saves, refreshes and news from other mounted copies share one turn number, which decides whether
 * a late answer may still be shown. Successful saves reach the other copies through a listener
 * list at module level.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { settleInSession } from "../../core/session/hold-session";
import { createListeners } from "../../core/util/listeners";
import { useWhenOnline } from "../../core/util/use-when-online";
import type { NotificationSettings, NotificationSettingsChange } from "../notification-settings";
import { loadSettingsWithDeviceZone, SETTINGS_PORT } from "./settings/device-zone";

export type NotificationSettingsState =
  { status: "loading" } | { status: "error" } | { status: "ready"; settings: NotificationSettings };

type Saving = "reminders" | "hour" | "news";

export type NotificationSettingsControl = ReturnType<typeof useNotificationSettings>;

/** The sheet of notices shows them above the profile, which has them, too. */
const saved = createListeners<[NotificationSettings]>();

/** A change shows at once, and goes back when it can't be saved. One is saved at a time. */
export function useNotificationSettings(token: string, port = SETTINGS_PORT, isShown = true) {
  const [state, setState] = useState<NotificationSettingsState>({ status: "loading" });
  const [saving, setSaving] = useState<Saving | null>(null);
  const [saveError, setSaveError] = useState(false);
  const [attempt, setAttempt] = useState(0);
  /** Each load and each change takes the next turn; answers of an earlier one are dropped. */
  const turn = useRef(0);
  // Set at once, whereas saving changes only with the next render and would let a quick second
  // press through.
  const isSaving = useRef(false);
  const settings = state.status === "ready" ? state.settings : null;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt loads again
  useEffect(() => {
    const mine = turn.current;
    // A save overtaken by a new token or attempt stops at its turn check and doesn't release this,
    // so the load has to.
    isSaving.current = false;
    setSaving(null);
    setState({ status: "loading" });
    void settleInSession(token, () => loadSettingsWithDeviceZone(token, port)).then((end) => {
      if (!end || turn.current !== mine) return;
      setState(end.stage === "ready" ? ready(end.data) : { status: "error" });
    });
    return () => {
      turn.current += 1;
    };
  }, [token, port, attempt]);
  const retry = () => setAttempt((count) => count + 1);
  useWhenOnline(state.status === "error", retry);

  async function save(what: Saving, change: NotificationSettingsChange) {
    if (!settings || isSaving.current) return;
    // A refresh that began at turn 4 finds 5 when it returns, and can't put the old value back
    // over the change.
    turn.current += 1;
    const mine = turn.current;
    isSaving.current = true;
    setSaving(what);
    setSaveError(false);
    setState(ready(withChange(settings, change)));

    const end = await settleInSession(token, () => port.update(token, change));
    // Told before the turn check, so other copies learn of the save even if this one has moved on.
    // While isSaving is still true, this copy's own listener ignores it.
    if (end?.stage === "ready") saved.tell(end.data);
    if (turn.current !== mine) return;
    isSaving.current = false;
    setSaving(null);
    setSaveError(end?.stage === "failed");
    // The settings here are those from before the change, so a failure undoes it.
    setState(ready(end?.stage === "ready" ? end.data : settings));
  }

  // Takes a turn as well, so that a load or refresh still under way can't overwrite what was just
  // saved.
  const takeSaved = useEffectEvent((next: NotificationSettings) => {
    if (isSaving.current) return;
    turn.current += 1;
    setState(ready(next));
  });
  useEffect(() => saved.add((next) => takeSaved(next)), []);

  // Reads the turn without taking one, and so gives way to a save or a load that starts meanwhile.
  // A failure leaves the shown settings alone.
  async function refresh() {
    if (!settings || isSaving.current) return;
    const mine = turn.current;
    const end = await settleInSession(token, () => port.get(token));
    if (end?.stage === "ready" && turn.current === mine) setState(ready(end.data));
  }
  // A result chooses a reminder, too, while this waits behind it.
  const comeBack = useEffectEvent(refresh);
  // On mount the settings are still null and refresh returns at once, so the first load isn't
  // doubled. Later it reads again whenever isShown turns true.
  useEffect(() => {
    if (isShown) void comeBack();
  }, [isShown]);

  return {
    state,
    saving,
    saveError,
    refresh,
    retry,
    toggleReminders: () =>
      save("reminders", { practiceReminders: { enabled: !settings?.practiceReminders.enabled } }),
    setHour: (localHour: number) => save("hour", { practiceReminders: { localHour } }),
    toggleNews: () => save("news", { news: { enabled: !settings?.news.enabled } }),
  };
}

const ready = (settings: NotificationSettings) => ({ status: "ready", settings }) as const;

/**
 * Merges group by group: { practiceReminders: { localHour: 9 } } keeps enabled and timezone. A
 * group missing from the change spreads as undefined, which adds nothing.
 */
const withChange = (settings: NotificationSettings, change: NotificationSettingsChange) => ({
  ...settings,
  practiceReminders: { ...settings.practiceReminders, ...change.practiceReminders },
  news: { ...settings.news, ...change.news },
});
