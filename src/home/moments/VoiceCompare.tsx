/*
 * Shows a full-screen dialog with two voice snapshots and counts each measure from its first value
 * to its latest. The component renders; useScene owns the timing, focus, scroll lock and the view
 * event. The scene settles by timer, by a tap, or at once when motion isn't allowed, and all three
 * ways end in the same function. Settling doesn't close the dialog: only the button calls onDone.
 */
import {
  type CSSProperties,
  useEffect,
  useEffectEvent,
  useId,
  useMemo,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { motionAllowed } from "../../core/device/motion";
import { maskProfanity } from "../../core/profanity";
import { track } from "../../core/telemetry/queue";
import { VoiceCompareArt } from "../../ui/brand/MomentArt";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { countUp } from "../../ui/kit/count-up";
import { frameScheduler } from "../../ui/motion/frame-scheduler";
import { enterModal } from "../../ui/sheet/modal-focus";
import { lockBodyScroll, unlockBodyScroll } from "../../ui/sheet/scroll-lock";
import {
  compareLines,
  VOICE_COMPARE_COPY,
  type VoiceCompareLine,
  type VoiceSnapshot,
  voiceSnapshotLabel,
} from "./voice-compare";
import "./VoiceCompare.css";

/** By then everything stands. */
const VOICE_COMPARE_SCENE_MS = 2800;

/**
 * Row i starts after 1100 + 140 × i ms: the first at 1100, the third at 1380. The scene's end at
 * 2800 doesn't move with the number of rows.
 */
const FIRST_COUNT_MS = 1100;
const NEXT_COUNT_MS = 140;
const MOMENT = "voice_compare";

interface VoiceCompareProps {
  first: VoiceSnapshot;
  last: VoiceSnapshot;
  onDone: (how: "next") => void;
}

/** The first minute and the latest, and how the numbers went from one to the other. */
export default function VoiceCompare({ first, last, onDone }: VoiceCompareProps) {
  const lines = useMemo(() => compareLines(first, last), [first, last]);
  const { scene, title, isAnimated, shown, skip } = useScene(lines);
  const titleId = useId();

  function goOn() {
    track("moment_action", { moment: MOMENT, action: "next" });
    onDone("next");
  }

  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: a tap only hurries what is on its way anyway
    <div
      ref={scene}
      className={classNames("sv-voice-compare", isAnimated && "is-animated")}
      role="dialog"
      aria-modal="true"
      aria-labelledby={titleId}
      data-moment={MOMENT}
      onClick={skip}
    >
      <div className="sv-voice-compare__page">
        <VoiceCompareArt />
        <h2 ref={title} id={titleId} tabIndex={-1}>
          {VOICE_COMPARE_COPY.title}
        </h2>
        <p className="sv-voice-compare__sub">{VOICE_COMPARE_COPY.sub}</p>
        <div className="sv-voice-compare__cards">
          <SnapshotCard label={VOICE_COMPARE_COPY.firstLabel} snapshot={first} />
          <SnapshotCard label={VOICE_COMPARE_COPY.lastLabel} snapshot={last} isNow />
        </div>
        <ul>
          {lines.map(({ key, label, from, chip }, index) => (
            <li key={key} style={{ "--i": index } as CSSProperties}>
              <span>{label}</span>
              <small>{from} →</small>
              <b>{shown[index] ?? from}</b>
              {chip && <em>{chip}</em>}
            </li>
          ))}
        </ul>
      </div>
      <footer>
        <Button variant="gold" size="lg" full onClick={goOn}>
          {VOICE_COMPARE_COPY.next}
        </Button>
      </footer>
    </div>,
    document.body,
  );
}

interface SnapshotCardProps {
  label: string;
  snapshot: VoiceSnapshot;
  isNow?: boolean;
}

const SnapshotCard = ({ label, snapshot, isNow = false }: SnapshotCardProps) => (
  <section className={isNow ? "is-now" : undefined}>
    <b>{label}</b>
    <small>{voiceSnapshotLabel(snapshot)}</small>
    {snapshot.quote && <q>{maskProfanity(snapshot.quote)}</q>}
  </section>
);

/** Counts the numbers up one after the other; a tap brings everything to its end. */
function useScene(lines: VoiceCompareLine[]) {
  const scene = useRef<HTMLDivElement>(null);
  const title = useRef<HTMLHeadingElement>(null);
  // Asked once, so that a setting changed in the middle can't mix the animated and the still
  // version.
  const [moves] = useState(() => motionAllowed());
  const [isSettled, setSettled] = useState(!moves);
  const [shown, setShown] = useState(() => lines.map(({ from, to }) => (moves ? from : to)));
  // Notes on the run that must not cause a render. The object stays the same for the component's
  // life, so a tap, the timer and the cleanup all reach the current `stop`.
  const play = useRef({ startedAt: 0, hasTold: false, stop: () => {} }).current;

  function settle(skipped: boolean) {
    // The counts have to stop first, or a late update could overwrite an end value.
    play.stop();
    setShown(lines.map(({ to }) => to));
    setSettled(true);
    // The view is reported once, by whichever settles first; a repeated settle only sets the same
    // end state.
    if (play.hasTold) return;
    play.hasTold = true;
    const ms = Math.floor(performance.now() - play.startedAt);
    track("moment_view", { moment: MOMENT, skipped, ms });
  }

  const start = useEffectEvent(() => {
    // The first start is kept if the effect runs again, as in React's StrictMode, so the reported
    // time covers the whole stay.
    play.startedAt ||= performance.now();
    if (!moves) {
      settle(false);
      return;
    }
    const stops = lines.map(({ from, to }, index) => {
      // Rows can count at the same time, so each update starts from the latest array and replaces
      // only its own number.
      const show = (value: number) =>
        setShown((values) => values.map((old, at) => (at === index ? value : old)));
      let stopCount = () => {};
      const begin = () => {
        stopCount = countUp({ from, to, onUpdate: show });
      };
      const timer = frameScheduler.setTimeout(begin, FIRST_COUNT_MS + NEXT_COUNT_MS * index);
      // This works in either phase: before the row begins it cancels the timer, afterwards it
      // stops the running count, and the half that doesn't apply has no effect.
      return () => {
        frameScheduler.clearTimeout(timer);
        stopCount();
      };
    });
    const end = frameScheduler.setTimeout(() => settle(false), VOICE_COMPARE_SCENE_MS);
    // Installed only once all timers exist. It clears the end timer too, so a tap at 500 ms leaves
    // nothing to fire at 2800.
    play.stop = () => {
      frameScheduler.clearTimeout(end);
      for (const stop of stops) stop();
    };
  });

  // The title takes focus without scrolling the page. The cleanup only stops the timers, so
  // unmounting doesn't itself report a view.
  useEffect(() => {
    title.current?.focus({ preventScroll: true });
    start();
    return () => play.stop();
  }, [play]);
  // The lock and its release are paired here, so the page scrolls again however the dialog goes
  // away.
  useEffect(() => {
    lockBodyScroll();
    return unlockBodyScroll;
  }, []);
  // Only its button leads on: Escape does nothing, but the keys stay inside.
  useEffect(() => (scene.current ? enterModal(scene.current, () => {}) : undefined), []);

  return { scene, title, isAnimated: !isSettled, shown, skip: () => isSettled || settle(true) };
}
