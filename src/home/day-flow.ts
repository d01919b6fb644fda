import type { PracticeProgress } from "../api/schemas/progress";
import { moscowDayKey } from "../core/app-day";
import { type ScreenKey, TAB_KEYS } from "../core/screen-key";
import { buildDayCountedMoment, type DayCountedMoment } from "./day-counted";
import { practicedOnDay } from "./today/week";

/** A result is saved by then, and the progress knows of it. */
const RESULT_SETTLE_MS = 800;
/** Later than this, a celebration would interrupt what comes next. */
const EXIT_WINDOW_MS = 1200;

const TRAINER_SCREENS: readonly ScreenKey[] = [
  "trainer",
  "tongue_deck",
  "speech_diagnosis",
  "situation",
  "speech",
  "retell",
  "voice_warmup",
  "erudition",
  "coach_history",
];

export interface DayScreenDeps {
  now: () => Date;
  /** What is known already of how the week goes. */
  recall: () => PracticeProgress | undefined;
  fetchFresh: () => Promise<PracticeProgress>;
  /** The last app day that needs no celebration any more. */
  settledDay: () => string | null;
  settle: (dayKey: string) => void;
  open: (moment: DayCountedMoment, after: PracticeProgress) => void;
  /** This visit may end in a celebration. */
  onVisit?: () => void;
  /** Returns what cancels it. */
  schedule?: (action: () => void, ms: number) => () => void;
}

export interface DayScreenFlow {
  /** With every screen that comes. */
  screen(key: ScreenKey): void;
  /** A training result has been shown. */
  result(): void;
}

/** From a trainer until the next tab, with whatever lies between. */
interface Visit {
  dayKey: string;
  before?: PracticeProgress;
  after?: PracticeProgress;
  hasResult: boolean;
  /** No celebration can follow any more. */
  isDone: boolean;
  stopWaiting: () => void;
}

/** Celebrates a day on the way back from the practice that made it count. */
export function createDayScreenFlow({
  now,
  recall,
  fetchFresh,
  settledDay,
  settle,
  open,
  onVisit,
  schedule = startTimer,
}: DayScreenDeps): DayScreenFlow {
  let currentScreen: ScreenKey | undefined;
  let openVisit: Visit | null = null;

  /** Without an answer there is no celebration, and nobody misses it. */
  const withProgress = (use: (progress: PracticeProgress) => void) =>
    void fetchFresh().then(use, () => {});

  function begin() {
    const visit: Visit = {
      dayKey: moscowDayKey(now()),
      before: recall(),
      hasResult: false,
      isDone: false,
      stopWaiting: () => {},
    };
    openVisit = visit;
    visit.isDone = settledDay() === visit.dayKey || settleIfOld(visit, visit.before ?? null);
    if (visit.isDone) return;

    onVisit?.();
    withProgress((progress) => {
      if (openVisit !== visit || visit.hasResult) return;
      visit.isDone = settleIfOld(visit, progress);
      visit.before = progress;
    });
  }

  /** The day had counted before this visit. */
  function settleIfOld({ dayKey }: Visit, progress: PracticeProgress | null): boolean {
    const isOld = practicedOnDay(progress, dayKey);
    if (isOld) settle(dayKey);
    return isOld;
  }

  function end(visit: Visit) {
    visit.stopWaiting();
    if (visit.isDone || (visit.after && celebrate(visit, visit.after))) return;
    const askedAt = now().getTime();
    withProgress((progress) => {
      const isInTime = now().getTime() - askedAt <= EXIT_WINDOW_MS;
      if (isInTime && !openVisit && isTab(currentScreen)) celebrate(visit, progress);
    });
  }

  function celebrate({ dayKey, before }: Visit, after: PracticeProgress): boolean {
    if (settledDay() === dayKey) return false;
    const moment = buildDayCountedMoment({ before, after, dayKey, now: now() });
    if (!moment) return false;
    settle(dayKey);
    open(moment, after);
    return true;
  }

  return {
    screen(key) {
      currentScreen = key;
      if (TRAINER_SCREENS.includes(key)) {
        if (!openVisit) begin();
      } else if (openVisit && isTab(key)) {
        const visit = openVisit;
        openVisit = null;
        end(visit);
      }
    },
    result() {
      const visit = openVisit;
      if (!visit || visit.isDone) return;
      visit.hasResult = true;
      visit.stopWaiting();
      visit.stopWaiting = schedule(() => {
        withProgress((progress) => {
          if (openVisit === visit) visit.after = progress;
        });
      }, RESULT_SETTLE_MS);
    },
  };
}

const isTab = (key: ScreenKey | undefined) => TAB_KEYS.some((tab) => tab === key);

function startTimer(action: () => void, ms: number) {
  const timer = setTimeout(action, ms);
  return () => clearTimeout(timer);
}
