import { useEffect, useState } from "react";
import { deviceTimeZone } from "../../core/device/time-zone";
import {
  getTomorrowReminderHost,
  type TomorrowReminder,
  type TomorrowReminderHost,
} from "../../ui/state/home/tomorrow-reminder-host";

const reminderRules = () => import("../tomorrow-reminder");

interface FirstWeekReminder {
  port: TomorrowReminderHost | null;
  reminder: TomorrowReminder | null;
  setReminder: (reminder: TomorrowReminder) => void;
  /** By the clock of the device; null while there is nothing to promise. */
  hour: number | null;
}

/** Tomorrow's reminder, for a day that is done. Nothing of it is loaded before that. */
export function useFirstWeekTomorrowReminder(enabled: boolean): FirstWeekReminder {
  const port = enabled ? getTomorrowReminderHost() : null;
  const [reminder, setReminder] = useState<TomorrowReminder | null>(null);
  const [rules, setRules] = useState<Awaited<ReturnType<typeof reminderRules>> | null>(null);

  useEffect(() => {
    if (!port) return undefined;
    let isHere = true;
    Promise.all([port.load(), reminderRules()]).then(
      ([loaded, loadedRules]) => {
        if (!isHere || !loaded) return;
        loadedRules.noteTomorrowPromise();
        setRules(loadedRules);
        setReminder(loaded);
      },
      () => {}, // the card promises nothing then
    );
    return () => {
      isHere = false;
    };
  }, [port]);

  const promised = port && reminder;
  return {
    port,
    reminder: promised,
    setReminder,
    hour: (promised && rules?.tomorrowHourOnDevice(promised, deviceTimeZone())) ?? null,
  };
}
