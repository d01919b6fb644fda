/*
 * Shows the streak chip in its states, the sheet it opens, and the line for tomorrow's reminder.
 * Progress and week are fixed samples built at module load, the week from that same progress. The
 * reminder lines get a port defined here that stores nothing, so a chosen hour can live only in
 * the page.
 */
import { useState } from "react";
import { FIRST_WEEK_D2_COPY } from "../../../home/first-week/copy";
import { HomeStreakSheet } from "../../../home/HomeStreakSheet";
import { progressWith } from "../../../home/sample-progress";
import { HomeStreakChip } from "../../../home/streak/HomeStreakChip";
import { TomorrowReminderLine } from "../../../home/TomorrowReminderLine";
import { todayWeekBars, todayWeekCopy } from "../../../home/today/week";
import type {
  TomorrowReminder,
  TomorrowReminderHost,
} from "../../../ui/state/home/tomorrow-reminder-host";
import type { KitSection } from "../kit-section";

const progress = progressWith({
  practiced: [0, 1, 2],
  streak: { current: 5, longest: 12, freeMissRemaining: 1 },
});
const week = {
  bars: todayWeekBars(progress, "2026-03-12"),
  ...todayWeekCopy(progress, { isNew: false, savedAt: null }),
};

function StreakChips() {
  const [isOpen, setOpen] = useState(false);
  // Starts at -1, meaning no reward. The second chip raises it on each press instead of opening
  // the sheet, so the first press rewards bar 0 and the next bar 1.
  const [reward, setReward] = useState(-1);
  // Base props; the chips override them after the spread, as with progress={null} and loading.
  const chip = { progress, loading: false, atRisk: false, onOpen: () => setOpen(true) };
  return (
    <>
      <div style={{ display: "flex", flexWrap: "wrap", gap: 10 }}>
        <HomeStreakChip {...chip} v11 />
        <HomeStreakChip
          {...chip}
          reward={reward < 0 ? null : { barIndex: reward, onPlayed: () => {} }}
          onOpen={() => setReward(reward + 1)}
        />
        <HomeStreakChip {...chip} atRisk />
        <HomeStreakChip {...chip} progress={progressWith()} />
        <HomeStreakChip {...chip} progress={null} loading />
      </div>
      <HomeStreakSheet
        open={isOpen}
        progress={progress}
        week={week}
        minutes={{ value: 15, previous: null, onSeen: () => {} }}
        atRisk
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const port: TomorrowReminderHost = {
  accountId: "kit",
  channel: "telegram",
  load: async () => null,
  // Hour 8 is the lower end of the range offered below, so a failed save can be tried by hand.
  // Other hours succeed.
  save: async (hour) => {
    if (hour === 8) throw new Error("to see what happens then");
  },
};

function Reminders() {
  const [reminder, setReminder] = useState<TomorrowReminder>({
    localHour: 19,
    timezone: "Europe/Moscow",
    hours: { min: 8, max: 20 },
    day2: "Самопрезентация",
  });
  // One state object serves both lines, so a change made through setReminder reaches both.
  const state = { port, reminder, setReminder };
  return (
    <div style={{ display: "grid", gap: 20, marginTop: 20 }}>
      <TomorrowReminderLine state={state} />
      <TomorrowReminderLine state={state} promiseText={FIRST_WEEK_D2_COPY.promiseAt} />
    </div>
  );
}

export default {
  group: "Баллы и рост",
  title: "Серия и напоминание",
  content: (
    <>
      <StreakChips />
      <Reminders />
    </>
  ),
} satisfies KitSection;
