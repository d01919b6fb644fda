/*
 * Loads and saves the practice reminder, its cadence and the marketing consent, and merges them
 * into one object for the profile. Choices go into state before the request is sent, and the
 * server's answer then confirms or corrects them. Since loads and saves can overlap, the reminder
 * keeps two counters in refs: one tells the latest save from older ones, the other tells a load
 * that its answer may be stale.
 */
import { useReducer, useRef, useState } from "react";
import type { ReminderCadence, ReminderChange, ReminderPrefs } from "../../api/account/reminders";
import {
  getMarketingNotificationsConsent,
  getReminderPrefs,
  setMarketingNotificationsConsent,
  updateReminderPrefs,
} from "../../api/late";
import { deviceTimeZone } from "../../core/device/time-zone";
import { settleInSession } from "../../core/session/hold-session";
import { useLoad } from "../../core/session/use-load";
import { useWhenOnline } from "../../core/util/use-when-online";

export type Mailings = ReturnType<typeof useMailings>;

interface MailingRules {
  /** A reason to load the reminder anew: results and home offer one too. */
  comeBack: string | null;
  /** A choice that could not be saved is not overwritten by a later load. */
  keepsUnsaved: boolean;
}

/** Settings that the lost line has kept away come when it is back. */
function useLoadOnline<T>(
  token: string,
  wave: string | null,
  load: () => Promise<T>,
  onReady: (data: T) => void,
) {
  const [hasFailed, setFailed] = useState(false);
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  // A null wave stays null. Otherwise the attempt makes each retry a new reason.
  useLoad(token, wave && `${wave} ${attempt}`, load, (end) => {
    setFailed(end.stage === "failed");
    if (end.stage === "ready") onReady(end.data);
  });
  useWhenOnline(hasFailed, retry);
}

/** The reminder and the mailings in the messenger. Every choice shows at once. */
export const useMailings = (token: string, wave: string | null, rules: MailingRules) => ({
  ...useReminder(token, wave, rules),
  ...useMarketing(token, wave),
});

/**
 * Shown until the first answer. The null cadence means it isn't known yet, and saveCadence does
 * nothing while that is so.
 */
const FIRST_REMINDER = {
  enabled: false,
  hour: 9,
  saving: false,
  /** The last change could not be saved. */
  failed: false,
  cadence: null as ReminderCadence | null,
  cadenceSaving: false,
  cadenceFailed: false,
};

/**
 * Translates the server's names into those of the state. It also clears failed, but leaves the
 * saving flags alone.
 */
const shownOf = ({ practiceEnabled, localHour, cadence }: ReminderPrefs) => ({
  enabled: practiceEnabled,
  hour: localHour,
  cadence,
  failed: false,
});

function useReminder(token: string, wave: string | null, { comeBack, keepsUnsaved }: MailingRules) {
  const [reminder, setReminder] = useState(FIRST_REMINDER);
  const show = (change: Partial<typeof FIRST_REMINDER>) =>
    setReminder((before) => ({ ...before, ...change }));
  // Number of the newest reminder save, kept in a ref so that a running call sees later ones.
  const lastSave = useRef(0);
  const savedCount = useRef(0);

  /** Asks again when a choice was saved meanwhile: the answer may be from before it. */
  async function load(): Promise<ReminderPrefs> {
    // If this is 0 and a save succeeds while the request is out, the counter reads 1 afterwards
    // and the answer is dropped for a new one. Failed saves don't count, since they never reach
    // the increment.
    const before = savedCount.current;
    const prefs = await getReminderPrefs(token);
    return savedCount.current === before ? prefs : load();
  }
  useLoadOnline(token, wave, load, (prefs) => {
    // A running save always holds the answer back; a failed one does so only under keepsUnsaved.
    const isPending = reminder.saving || (keepsUnsaved && reminder.failed);
    if (!isPending) show(shownOf(prefs));
  });
  useLoad(token, comeBack, load, (end) => {
    // Here a failed choice is kept whatever the rules say, so coming back to the page can't wipe
    // it.
    const isPending = reminder.saving || reminder.failed;
    if (end.stage === "ready" && !isPending) show(shownOf(end.data));
  });

  const save = (change: ReminderChange) =>
    settleInSession(token, async () => {
      // The time zone goes with each change, cadence included, because the hour means nothing
      // without it.
      const timezone = deviceTimeZone() ?? "Europe/Moscow";
      const prefs = await updateReminderPrefs(token, { ...change, timezone });
      // Counted only after the server has answered, and before the caller shows the result.
      savedCount.current += 1;
      return prefs;
    });

  // A failure keeps the chosen values on screen and sets failed, whereas a cadence that fails goes
  // back to the earlier one.
  async function saveReminder(change: Pick<ReminderChange, "practiceEnabled" | "localHour">) {
    const { practiceEnabled: enabled = reminder.enabled, localHour: hour = reminder.hour } = change;
    lastSave.current += 1;
    const turn = lastSave.current;
    show({ enabled, hour, saving: true, failed: false });
    // The hour is sent even when only the switch was changed; practiceEnabled goes along only if
    // it is in the change.
    const end = await save({ ...change, localHour: hour });
    // With two quick changes the turns are 1 and 2. The answer to turn 1 finds 2 in the ref and is
    // ignored, so it can't undo the newer choice or end its saving state.
    if (!end || turn !== lastSave.current) return;
    show({ saving: false, ...(end.stage === "ready" ? shownOf(end.data) : { failed: true }) });
  }

  async function saveCadence(choice: ReminderCadence["choice"]) {
    const current = reminder.cadence;
    // One cadence save at a time, and none for the choice already shown.
    if (!current || current.choice === choice || reminder.cadenceSaving) return;
    show({ cadence: { ...current, choice }, cadenceSaving: true, cadenceFailed: false });
    const end = await save({ cadence: choice });
    if (!end) return;
    // A successful answer without a cadence is treated like a failure: the old one returns and the
    // flag is set.
    const saved = end.stage === "ready" ? end.data.cadence : null;
    show({ cadence: saved ?? current, cadenceSaving: false, cadenceFailed: !saved });
  }

  return { reminder, saveReminder, saveCadence };
}

function useMarketing(token: string, wave: string | null) {
  const [marketing, setMarketing] = useState({ enabled: true, saving: false });

  // An answer that arrives during a save is ignored, so it can't flip the switch back.
  useLoadOnline(
    token,
    wave,
    () => getMarketingNotificationsConsent(token),
    (enabled) => marketing.saving || setMarketing({ enabled, saving: false }),
  );

  async function saveMarketingConsent(enabled: boolean) {
    // Remembered before the optimistic change, as the value to return to if saving fails.
    const before = marketing.enabled;
    setMarketing({ enabled, saving: true });
    const end = await settleInSession(token, () =>
      setMarketingNotificationsConsent(token, enabled),
    );
    if (end) setMarketing({ enabled: end.stage === "ready" ? enabled : before, saving: false });
  }

  return { marketing, saveMarketingConsent };
}
