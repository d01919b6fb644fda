/*
 * Frames a result: it picks the unified or the classic layout, hands down the reveal, the layout
 * choice and the heading ref through contexts, and puts the classes and timings of the ready
 * moment on the section. On appearing it may play a sound, focus the heading and scroll to the
 * frame, and it then announces that the result was seen.
 */
import {
  type CSSProperties,
  type Ref,
  useCallback,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import { classNames } from "../../ui/class-names";
import { playGoodSound } from "../../ui/sound/cues";
import { notifyResultSeen } from "../../ui/state/trainers/result-seen";
import { readTrainerPrefs } from "../../ui/state/trainers/trainer-prefs";
import { useResultsUnified } from "../../ui/switches/trainer-looks";
import { type MomentReveal, MomentRevealContext } from "../ready-moment/reveal";
import { MOMENT_TIMES } from "../ready-moment/timeline";
import { useAnalysisReadyMoment } from "../ready-moment/use-analysis-ready-moment";
import { ClassicLayout } from "./ClassicLayout";
import type { ResultFrameProps } from "./props";
import { ResultHeadingContext } from "./result-heading";
import { UnifiedLayout } from "./UnifiedLayout";
import { UnifiedLayoutContext } from "./unified";
import "./ResultV2.css";

/** The one frame in which every result is shown: it says what stands where. */
export function ResultV2(props: ResultFrameProps) {
  const { hue, label = "Результат", heading, headingInHero = false, animate = false } = props;
  // Both are needed: the switch and a `rows` prop. An empty array counts as given, while leaving
  // `rows` out falls back to the classic layout.
  const isUnified = useResultsUnified() && props.rows !== undefined;
  const { reveal, veil, onAction } = useAnalysisReadyMoment(props.momentScore);
  const setHeading = useResultOpening(props);

  // While there is a reveal, a press on the main action is first reported to it as "again" and
  // then goes on to the caller's handler.
  const primary = reveal &&
    props.primary && {
      ...props.primary,
      onClick() {
        onAction("again");
        props.primary?.onClick();
      },
    };
  // Without a reveal the wrapped action is empty, so the caller's own one is used unchanged.
  const content = { ...props, primary: primary ?? props.primary };
  const classes = classNames(
    "rv2",
    `rv2--${hue}`,
    isUnified && "ru",
    props.pending && "is-pending",
    animate && "is-animated",
    reveal &&
      (reveal.phase === "done" ? "rv2--moment-final" : `rv2--moment rv2--moment-${reveal.kind}`),
  );

  return (
    <section
      className={classes}
      style={reveal && reveal.phase !== "done" ? momentStyle(reveal) : undefined}
      aria-label={label}
      data-result-v2={hue}
      data-results-unified={isUnified ? "" : undefined}
    >
      <MomentRevealContext value={reveal}>
        <UnifiedLayoutContext value={isUnified}>
          <ResultHeadingContext value={headingInHero ? setHeading : null}>
            {heading && !headingInHero && (
              <h2 className="sv-sr-only" ref={setHeading} tabIndex={-1}>
                {heading}
              </h2>
            )}
            {isUnified ? <UnifiedLayout {...content} /> : <ClassicLayout {...content} />}
          </ResultHeadingContext>
        </UnifiedLayoutContext>
      </MomentRevealContext>
      {veil}
    </section>
  );
}

/** What happens once, as a result appears. Returns what makes an element its heading. */
function useResultOpening({ headingRef, sound, autoFocus, animate }: ResultFrameProps) {
  const heading = useRef<HTMLElement | null>(null);

  // An effect event, so it can read the current props while the effect below keeps an empty
  // dependency list and does not run again when they change.
  const open = useEffectEvent(() => {
    if (sound) playGoodSound(readTrainerPrefs().soundEnabled);
    if (autoFocus && heading.current) {
      // Focusing would make the browser scroll by itself; that is held back so that the next lines
      // alone decide where the page goes.
      heading.current.focus({ preventScroll: true });
      const frame = heading.current.closest("[data-result-v2]") ?? heading.current.parentElement;
      frame?.scrollIntoView({ block: "start", behavior: animate ? "smooth" : "instant" });
    }
    notifyResultSeen();
  });
  // Effects run after refs are attached, so a heading drawn in the first render, here or in the
  // hero, is already known.
  useEffect(() => open(), []);

  // Kept stable between renders: with a new function each time React would clear the ref and set
  // it again, and the caller's `headingRef` would be called with null and the element over and
  // over.
  return useCallback(
    (element: HTMLElement | null) => {
      heading.current = element;
      setRef(headingRef, element);
    },
    [headingRef],
  );
}

/**
 * A ref may be a function or an object; with none given, nothing happens.
 */
function setRef(ref: Ref<HTMLElement> | undefined, element: HTMLElement | null) {
  if (typeof ref === "function") ref(element);
  else if (ref) ref.current = element;
}

/**
 * Hands the timings of this kind of moment to the stylesheet as custom properties in milliseconds.
 * They are set only until the phase is "done".
 */
function momentStyle({ kind, countAt }: MomentReveal) {
  const { blockDelay, blockStep } = MOMENT_TIMES[kind];
  return {
    "--rv2-delay": `${blockDelay}ms`,
    "--rv2-step": `${blockStep}ms`,
    "--rv2-count-at": `${countAt}ms`,
  } as CSSProperties;
}
