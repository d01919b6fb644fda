/*
 * Shows stories one at a time in a portal over the page. The timer, taps, keys and buttons lead
 * into a few functions: goOn, goBack, close and act. These change one place state, whose turn
 * number restarts the timer and the scroll position. A story is reported as seen when it is left,
 * not when it appears. Once closing is set, those functions do nothing more, and onClose follows
 * after a short delay.
 */
import {
  type Ref,
  useEffect,
  useEffectEvent,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import type { Story } from "../api/home/home";
import { useBackButtonHandler } from "../core/bridge/back-handlers";
import { readMotionPrefs } from "../core/device/motion";
import { clamp } from "../core/util/clamp";
import { classNames } from "../ui/class-names";
import { markSectionHelpSeen, sectionHelpSignature } from "../ui/help/section-help";
import { Button } from "../ui/kit/Button";
import { StoryFrame } from "./stories/StoryFrame";
import { preloadStoryImages } from "./stories/StoryImage";
import { StorySlide } from "./stories/StorySlide";
import { storyHue } from "./stories/sections";
import {
  isV3StorySection,
  storyActionHref,
  storyActionLabel,
  storyAutoplays,
  storyHasAction,
  storySlideDurationMs,
  storyTimerRuns,
  storyWaitsOnLastSlide,
  withoutBakedSalePictures,
} from "./stories/story-rules";
import { usePageHidden, useStoryTimer } from "./stories/use-story-timer";
import { useStoryTouch } from "./stories/use-story-touch";
import "./StoryViewer.css";

/**
 * Lets the owner start the closing from outside. onClose still comes later, after the usual delay.
 */
export interface StoryViewerHandle {
  /** What its own close button does. */
  close: () => void;
}

type StoryDirection = "forward" | "backward";

export interface StoryViewerProps {
  /**
   * An empty list renders nothing, and onClose isn't called for it.
   */
  slides: Story[];
  initialIndex?: number;
  /** The first visit: "Далее" to the end, and a button of its own there. */
  introMode?: boolean;
  introFinishLabel?: string;
  /**
   * Without it the last button of the first visit only closes.
   */
  introFinishHref?: string;
  /** Past the last slide, or before the first. True when its owner shows something else now. */
  onSectionEnd?: (direction: StoryDirection) => boolean;
  onClose: () => void;
  /**
   * Called at most once for each pair of id and updatedAt while the viewer stays mounted.
   */
  onMarkSeen: (id: string, updatedAt: string | null) => void;
  onNavigate: (href: string) => void;
  ref?: Ref<StoryViewerHandle>;
}

/**
 * The closing class stays on for this long before the owner hears of it, so the owner shouldn't
 * unmount the viewer earlier.
 */
const CLOSING_MS = 280;

/** Short cards over the whole screen. They go on by themselves; a finger holds, skips or ends them. */
export function StoryViewer({ slides, ...viewer }: StoryViewerProps) {
  // Checked out here because OpenViewer reads its current slide without a test; with no slides
  // lastIndex would be -1.
  if (slides.length === 0) return null;
  const shown = withoutBakedSalePictures(slides);
  return createPortal(<OpenViewer slides={shown} {...viewer} />, document.body);
}

function OpenViewer({
  slides,
  initialIndex = 0,
  introMode = false,
  introFinishLabel = "Начать",
  introFinishHref,
  onSectionEnd,
  onClose,
  onMarkSeen,
  onNavigate,
  ref,
}: StoryViewerProps) {
  const lastIndex = slides.length - 1;
  // Kept in one state so that index, direction and turn change in the same render. initialIndex
  // counts only at mounting: 9 with two slides becomes 1.
  const [place, setPlace] = useState({
    index: clamp(initialIndex, 0, lastIndex),
    direction: "forward" as StoryDirection,
    /** Grows with every start of a slide, also of the same one. */
    turn: 0,
  });
  // A pause lasts until the button is pressed again or the viewer closes, while a hold ends with
  // the finger.
  const [isPaused, setPaused] = useState(false);
  const [isHeld, setHeld] = useState(false);
  // Undefined while the viewer is open. The value also names the class, is-sinking or is-pulled.
  const [closing, setClosing] = useState<"sinking" | "pulled">();
  // The index is stored with the result, so what happened to one slide's picture isn't taken for
  // another's. No reset is needed on turning.
  const [settledMedia, setSettledMedia] = useState<{ index: number; stage: "shown" | "failed" }>();
  const isHidden = usePageHidden();
  // People who want stillness turn the pages themselves.
  const [isStill] = useState(() => readMotionPrefs().reducedMotion);

  const text = useRef<HTMLElement>(null);
  const bar = useRef<HTMLElement>(null);
  // A ref, because adding to it needs no new render.
  const reported = useRef(new Set<string>());
  const titleId = useId();

  const { direction, turn } = place;
  // Its owner may have loaded them anew, and one less.
  const index = Math.min(place.index, lastIndex);
  // The cast holds because index lies between 0 and lastIndex.
  const slide = slides[index] as Story;
  const { sectionKey } = slide;
  const isLast = index === lastIndex;
  const isHelp = isV3StorySection(sectionKey);
  // Pending until this very slide has reported its picture as shown or failed.
  const media = settledMedia?.index === index ? settledMedia.stage : "pending";
  const autoplays = storyAutoplays(sectionKey) && !isStill;
  const waitsOnLast = storyWaitsOnLastSlide(slides, index);

  // The key joins id and date, such as "2:2026-03-09", so a story whose date changes while the
  // viewer is open is reported again. One without a date gives "1:".
  function reportSeen() {
    const version = `${slide.id}:${slide.updatedAt ?? ""}`;
    if (reported.current.has(version)) return;
    reported.current.add(version);
    onMarkSeen(slide.id, slide.updatedAt);
  }

  // Counts only on the last slide of a help section, and only if all slides belong to it. A mixed
  // list marks nothing.
  function markSectionRead() {
    if (!isLast || !isHelp || slides.some((other) => other.sectionKey !== sectionKey)) return;
    markSectionHelpSeen(sectionKey, sectionHelpSignature(slides));
  }

  // turn grows even if the index stays the same, which is what starts a lone slide afresh.
  function start(nextIndex: number, towards = direction) {
    setPlace({ index: nextIndex, direction: towards, turn: turn + 1 });
  }

  // Reports before moving, while slide is still the one being left. At the end the owner is asked
  // first, and the viewer closes only if it doesn't return true.
  function goOn() {
    if (closing) return;
    reportSeen();
    if (!isLast) return start(index + 1, "forward");
    markSectionRead();
    if (!onSectionEnd?.("forward")) close();
  }

  // At the first slide nothing is reported; if the owner doesn't take over, the slide simply
  // starts again.
  function goBack() {
    if (closing) return;
    if (index > 0) {
      reportSeen();
      start(index - 1, "backward");
    } else if (!onSectionEnd?.("backward")) start(0);
  }

  // The first call decides the way of closing, and later ones are ignored. Ending the pause also
  // drops the is-standing class that would otherwise stay on during the closing.
  function close(way: typeof closing = "sinking") {
    if (closing) return;
    reportSeen();
    setPaused(false);
    setClosing(way);
  }

  // During the first visit this is "next" until the last slide. Otherwise it starts closing and
  // navigates at once, so the closing runs on while the owner changes the screen.
  function act() {
    if (closing) return;
    markSectionRead();
    if (introMode && !isLast) return goOn();
    const href = introMode ? introFinishHref : storyActionHref(slide);
    close();
    if (href) onNavigate(href);
  }

  // Calls the newest onClose without making it a dependency. Otherwise each render with a new
  // callback would restart the delay.
  const finish = useEffectEvent(() => onClose());
  useEffect(() => {
    if (!closing) return;
    const timer = setTimeout(() => finish(), CLOSING_MS);
    // If the owner unmounts the viewer early, the pending call is dropped.
    return () => clearTimeout(timer);
  }, [closing]);

  // Without a dependency list the handle is renewed on each render, so close reports the slide now
  // on screen.
  useImperativeHandle(ref, () => ({ close: () => close() }));
  // When this is true, the frame below gets null in place of its close handler.
  const hasHostBack = useBackButtonHandler(true, () => close());
  // A hold matters only where slides go on by themselves. Scrolling pauses for good, so that a
  // long text isn't turned away while it is being read.
  useStoryTouch(text, {
    onHold: (isDown) => setHeld(isDown && autoplays),
    onTap: (side) => (side === "back" ? goBack() : goOn()),
    onScroll: () => autoplays && setPaused(true),
  });
  // Any single reason stops the timer. A slide without a picture never waits for one, and a failed
  // picture no longer counts as pending.
  useStoryTimer({
    runs: storyTimerRuns({
      autoplays,
      paused: isPaused || isHeld,
      hidden: isHidden,
      closing: closing !== undefined,
      mediaPending: Boolean(slide.imageUrl) && media === "pending",
      waitsOnLast,
    }),
    durationMs: storySlideDurationMs(slide),
    turn,
    bar,
    onEnd: goOn,
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: every slide starts at its top
  useEffect(() => {
    // The section element stays the same from slide to slide, so its scroll position would carry
    // over.
    text.current?.scrollTo(0, 0);
  }, [turn]);
  const nextPicture = slides[index + 1]?.imageUrl;
  // Depends on the addresses, not on the slide objects, so a reloaded list with the same pictures
  // doesn't start this again. On the last slide the second address is undefined.
  useEffect(() => {
    preloadStoryImages([slide.imageUrl, nextPicture]);
  }, [slide.imageUrl, nextPicture]);

  // Outside the first visit a story needs an action, and must be either the last one or have a
  // link of its own outside a help section. A help slide in the middle therefore shows no button.
  const offersAction =
    introMode || (storyHasAction(slide) && (isLast || (Boolean(slide.href) && !isHelp)));
  const introLabel = isLast ? introFinishLabel : "Далее";
  const classes = classNames(
    isHelp && "sv-story--help",
    introMode && "sv-story--intro",
    (isPaused || isHeld) && "is-standing",
    isHeld && "is-held",
    closing && `is-${closing}`,
  );
  // StorySlide is keyed by index, so another slide begins with fresh state, while a restart of the
  // same one keeps it.
  return (
    <StoryFrame
      className={classes}
      hue={storyHue(sectionKey)}
      count={slides.length}
      index={index}
      turn={turn}
      bar={bar}
      isTimed={autoplays && !waitsOnLast}
      head={
        <>
          <span aria-live="polite">
            {index + 1} из {slides.length}
          </span>
          {autoplays && (
            <button type="button" aria-pressed={isPaused} onClick={() => setPaused(!isPaused)}>
              {isPaused ? "Продолжить" : "Пауза"}
            </button>
          )}
        </>
      }
      onClose={hasHostBack ? null : () => close()}
      keys={{ Escape: close, ArrowLeft: goBack, ArrowRight: goOn }}
      onPulledAway={() => close("pulled")}
      aria-labelledby={titleId}
      data-story-section={sectionKey}
      data-story-direction={direction}
      data-story-layout={sectionKey === "tongue" && index === 1 ? "mode-grid" : undefined}
    >
      <section
        ref={text}
        className="sv-story__text"
        aria-label="Содержание истории"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: a long text is scrolled by keyboard too
        tabIndex={0}
      >
        <StorySlide
          key={index}
          slide={slide}
          titleId={titleId}
          media={media}
          onMedia={(stage) => setSettledMedia({ index, stage })}
        />
      </section>
      {offersAction && (
        <footer className="sv-story__actions">
          <Button full size="lg" disabled={closing !== undefined} onClick={act}>
            {introMode ? introLabel : storyActionLabel(slide)}
          </Button>
          {introMode && index > 0 && (
            <Button full variant="ghost" disabled={closing !== undefined} onClick={goBack}>
              Назад
            </Button>
          )}
          {!introMode && (
            <Button full variant="ghost" disabled={closing !== undefined} onClick={() => close()}>
              Закрыть
            </Button>
          )}
        </footer>
      )}
    </StoryFrame>
  );
}
