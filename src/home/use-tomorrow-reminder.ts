import { useEffect, useState } from "react";
import {
  getTomorrowReminderHost,
  type TomorrowReminder,
  type TomorrowReminderHost,
} from "../ui/state/home/tomorrow-reminder-host";
import { markTomorrowReminderShown, tomorrowReminderShown } from "./tomorrow-reminder";

export interface TomorrowReminderState {
  port: TomorrowReminderHost | null;
  reminder: TomorrowReminder | null;
  setReminder: (reminder: TomorrowReminder) => void;
}

/** Loads the reminder on the first screen that speaks of it. With null it loads nothing. */
export function useTomorrowReminder(port = getTomorrowReminderHost()): TomorrowReminderState {
  const [reminder, setReminder] = useState<TomorrowReminder | null>(null);

  useEffect(() => {
    if (!port || tomorrowReminderShown(port.accountId)) return undefined;
    let isHere = true;
    port.load().then(
      (loaded) => {
        if (!isHere || !loaded) return;
        markTomorrowReminderShown(port.accountId);
        setReminder(loaded);
      },
      () => {}, // a later screen asks again
    );
    return () => {
      isHere = false;
    };
  }, [port]);

  return { port, reminder, setReminder };
}
