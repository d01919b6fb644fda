/*
 * Plays one intro scene as a modal layer drawn into the body, and reports how it ended. The view
 * looks after focus, the way back and the skip button, while useScenePlay looks after time: it
 * waits briefly for the pictures, then starts a timeline whose phases become state and class
 * names. A scene normally passes through "exit", which calls onLeave, to "done", which calls
 * onDone. The texts of the scene set how long it stays, and they are also put into a status line
 * for screen readers.
 */
import {
  type CSSProperties,
  type MouseEvent,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { withDeadline } from "../../../core/api/wall-clock";
import { hapticSelection } from "../../../core/bridge/haptics";
import { motionAllowed } from "../../../core/device/motion";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { enterModal, focusModalStart } from "../../../ui/sheet/modal-focus";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import type { GameIntroScene, IntroArt } from "../game-intro";
import { preloadIntroArts } from "./art";
import { IntroPicture } from "./IntroPicture";
import { IntroWords } from "./IntroWords";
import { introSceneTime } from "./reading-time";
import { createIntroTimeline, type IntroMotionMode, type IntroPhase } from "./timeline";
import "./GameIntroScene.css";

const ART_WAIT_MS = 250;
const ART_POLL_MS = 50;

interface GameIntroSceneViewProps {
  scene: GameIntroScene;
  onDone: () => void;
  /** The scene begins to fade out. */
  onLeave?: () => void;
  /** Somebody pressed to get on sooner. */
  onSkip?: () => void;
  /** Somebody went back instead of on. */
  onBack: () => void;
}

/** The round's subject over everything, until it has been read or skipped. */
export function GameIntroSceneView({
  scene,
  onDone,
  onLeave,
  onSkip,
  onBack,
}: GameIntroSceneViewProps) {
  const layer = useRef<HTMLDivElement>(null);
  const { mode, phase, isFast, skip } = useScenePlay(scene, onDone, onLeave);
  // The effect below runs once per mount, yet going back has to reach the onBack of the latest
  // render.
  const goBack = useEffectEvent(onBack);

  useEffect(() => {
    if (!layer.current) return undefined;
    guardSecondPress();
    const leave = enterModal(layer.current, () => goBack());
    focusModalStart(layer.current);
    // What enterModal returned becomes the cleanup, so the modal is left when the scene unmounts.
    return leave;
  }, []);

  // React events bubble through a portal to the React parents, so without stopPropagation this
  // click would reach handlers of the trainer's screen. onSkip goes first because skip() can call
  // onLeave and onDone before it returns.
  function pressSkip(event: MouseEvent) {
    event.stopPropagation();
    onSkip?.();
    skip();
  }

  return createPortal(
    <div
      ref={layer}
      className={classNames(
        "sv-intro",
        `is-${phase}`,
        `is-${mode}`,
        isFast && "is-fast",
        scene.wide && "is-wide",
      )}
      role="dialog"
      aria-modal="true"
      aria-label={scene.kicker ?? scene.line}
      style={{ "--game-intro-hue": scene.hue } as CSSProperties}
    >
      <p className="sv-sr-only" role="status">
        {spokenLine(scene)}
      </p>
      {phase !== "loading" && <SceneFace scene={scene} />}
      <button type="button" className="sv-intro__skip sv-link" onClick={pressSkip}>
        Пропустить
      </button>
    </div>,
    document.body,
  );
}

/** Begins as soon as the pictures are here, or a moment later without them. */
function useScenePlay(scene: GameIntroScene, onDone: () => void, onLeave?: () => void) {
  // Read once, so the class names and the timeline agree on one mode for the whole scene.
  const [mode] = useState<IntroMotionMode>(() => (motionAllowed() ? "full" : "still"));
  const [phase, setPhase] = useState<IntroPhase | "loading">("loading");
  const [isFast, setFast] = useState(false);
  // Stays null while the pictures are awaited; skip relies on that to tell whether there is a
  // timeline to shorten.
  const timeline = useRef<ReturnType<typeof createIntroTimeline>>(null);
  // A ref and not state: a second press before the next render must already see it.
  const isDone = useRef(false);

  function finish() {
    if (isDone.current) return;
    isDone.current = true;
    onDone();
  }

  // The first phase arrives while createIntroTimeline is still running, so nothing here may count
  // on timeline.current being set. In the still mode "accent" comes without a haptic tick.
  const enterPhase = useEffectEvent((next: IntroPhase, { fast }: { fast: boolean }) => {
    setPhase(next);
    setFast(fast);
    if (next === "accent" && mode === "full") hapticSelection();
    if (next === "exit") onLeave?.();
    if (next === "done") finish();
  });
  const loadArt = useEffectEvent(() =>
    withDeadline(preloadIntroArts(artsOf(scene)), Date.now() + ART_WAIT_MS, ART_POLL_MS),
  );
  const begin = useEffectEvent(() => {
    // The scene's own sceneMs wins over the reading time. «Работа» with «Первый день» has three
    // words: 2000 + 3 × 300 = 2900, raised to the minimum of 3000 ms.
    timeline.current = createIntroTimeline({
      mode,
      sceneMs: scene.sceneMs ?? introSceneTime(textsOf(scene)),
      onPhase: (next, how) => enterPhase(next, how),
    });
  });

  useEffect(() => {
    let isShown = true;
    void loadArt().then(() => {
      // The scene can be unmounted or skipped during the wait for pictures. Starting a timeline
      // then would send phases to a scene that has already ended.
      if (isShown && !isDone.current) begin();
    });
    return () => {
      isShown = false;
      timeline.current?.dispose();
    };
  }, []);

  // Before the timeline exists there is nothing on screen to fade, so a skip finishes at once,
  // without an "exit" phase and without onLeave.
  const skip = () => (timeline.current ? timeline.current.skip() : finish());
  return { mode, phase, isFast, skip };
}

/**
 * Hidden from screen readers, because the status line already says the same words in one piece.
 */
function SceneFace({ scene }: { scene: GameIntroScene }) {
  const { hero, round, kicker, line, sub, badge, talk } = scene;
  return (
    <div className="sv-intro__scene" aria-hidden="true">
      <div className={classNames("sv-intro__hero", round && "is-round")}>
        <IntroPicture art={hero} />
        {badge && (
          <span className="sv-intro__badge">
            {"letter" in badge ? badge.letter : <IntroPicture art={badge.art} />}
          </span>
        )}
      </div>
      <div className="sv-intro__text">
        {kicker && (
          <p className="sv-eyebrow">
            <BoundText text={kicker} />
          </p>
        )}
        {line && <IntroWords text={line} />}
        {sub && <p className="sv-small">{sub}</p>}
        {talk && (
          <div className="sv-intro__talk">
            <IntroPicture art={talk.art} />
            <b>{talk.name}</b>
            <p className="sv-bubble">
              <BoundText text={talk.bubble} />
            </p>
          </div>
        )}
      </div>
    </div>
  );
}

const textsOf = ({ kicker, line, sub, talk }: GameIntroScene) => [
  kicker,
  line,
  sub,
  talk?.name,
  talk?.bubble,
];

/**
 * A badge is either a letter or a picture, and just the picture has something to load.
 */
function artsOf({ hero, badge, talk }: GameIntroScene): IntroArt[] {
  const small = badge && "art" in badge ? [badge.art] : [];
  return [hero, ...small, ...(talk ? [talk.art] : [])];
}

/**
 * Empty parts are dropped before joining, so no stray full stops appear: «Работа» and «Первый
 * день» give «Работа. Первый день».
 */
const spokenLine = ({ kicker, line, sub, talk }: GameIntroScene): string =>
  [kicker, line, sub, talk && `${talk.name}: «${talk.bubble}»`].filter(Boolean).join(". ");
