/*
 * Registers a host through which other screens load and save a reminder for tomorrow, as long as
 * the flag is on and somebody is signed in. The host is bound to one token and account, so a
 * change of either replaces it.
 */
import { useEffect } from "react";
import { setTomorrowReminderHost } from "../../ui/state/home/tomorrow-reminder-host";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { loadPush, loadTomorrowReminders } from "../screens/lazy-screens";

/** Offers the screens that end a first practice a reminder for tomorrow. */
export function useReminderHost(): void {
  const root = useRoot();
  const session = useField(root.boot, "session");
  const { reminder_first_hour_v1: isOn } = useField(root.data, "flags");
  const token = session?.accessToken;
  const accountId = session?.profile.id;

  useEffect(() => {
    if (!isOn || !token || !accountId) return undefined;
    const isInShell = root.nativeReady !== null;
    setTomorrowReminderHost({
      accountId,
      channel: isInShell ? "push" : "telegram",
      async load() {
        // In a shell the reminder would come as a push, so without permission there is nothing to
        // offer. Telegram needs no such check.
        if (isInShell && !(await mayNotify())) return null;
        return (await loadTomorrowReminders()).loadTomorrowReminder(token);
      },
      async save(hour, reminder) {
        await (await loadTomorrowReminders()).saveTomorrowReminderHour(token, hour, reminder);
      },
    });
    return () => setTomorrowReminderHost(null);
  }, [root, isOn, token, accountId]);
}

async function mayNotify(): Promise<boolean> {
  const { nativePush } = await loadPush();
  // A missing status counts as not granted.
  return (await nativePush.pushStatus())?.permission === "granted";
}
