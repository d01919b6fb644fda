/*
 * Shows a full-screen dialog with the reader's role and scene before the prompter is used. On
 * mount it takes the focus, waits briefly for the pictures and then starts a timeline, whose
 * phases drive the class names, the haptic and the sound. Both the end of the timeline and a skip
 * lead to `onDone`. The effect runs once, so what it calls goes through effect events, which see
 * the latest props.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { withDeadline } from "../../../core/api/wall-clock";
import { hapticSelection } from "../../../core/bridge/haptics";
import { motionAllowed, motionReduced } from "../../../core/device/motion";
import { lowerFirst } from "../../../core/first-letter";
import { classNames } from "../../../ui/class-names";
import { enterModal, focusModalStart } from "../../../ui/sheet/modal-focus";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { playLandSound } from "../../../ui/sound/cues";
import { ENTRY_LIBRARY_ART, ENTRY_REEL_ART, topicCoverPath } from "../../framework/art";
import { preloadIntroArts } from "../../framework/intro/art";
import { IntroPicture } from "../../framework/intro/IntroPicture";
import { IntroWords } from "../../framework/intro/IntroWords";
import { introReadingTime, SPEECH_INTRO_MIN_MS } from "../../framework/intro/reading-time";
import { createIntroTimeline, type IntroPhase } from "../../framework/intro/timeline";
import { sceneArtKey } from "../entry/entry-models";
import { estimateReadSeconds } from "../texts/reading-text";
import type { RoleScene } from "../texts/roles";
import "../../framework/intro/GameIntroScene.css";
import "./SpeechIntro.css";

const roleIntroArt = ({ role }: RoleScene) => ({
  src: `/trainers/intro/${ENTRY_REEL_ART.speechRole(role.id)}.webp`,
  fallback: ENTRY_LIBRARY_ART.speechRole(role.id),
});

const sceneIntroArt = (pick: RoleScene) => ({
  src: `/trainers/intro/${sceneArtKey(pick)}.webp`,
  fallback: topicCoverPath(sceneArtKey(pick) ?? ""),
});

/** Keeps nobody waiting for more than a quarter of a second. */
export const preloadIntroArt = (pick: RoleScene) =>
  withDeadline(preloadIntroArts([roleIntroArt(pick), sceneIntroArt(pick)]), Date.now() + 250, 50);

/** Names the role and the scene. The prompter stands ready under it. */
export function SpeechIntro({
  soundEnabled,
  onDone,
  ...pick
}: RoleScene & { soundEnabled: boolean; onDone: () => void }) {
  const layer = useRef<HTMLDivElement>(null);
  const timeline = useRef<ReturnType<typeof createIntroTimeline>>(null);
  // "loading" is this component's own phase, before the timeline has reported any. Until then the
  // scene isn't rendered, but the dialog and its skip button already are.
  const [{ phase, fast }, setShown] = useState({
    phase: "loading" as IntroPhase | "loading",
    fast: false,
  });
  // Read once at mount, so the timeline's mode and the choice of haptic and sound agree even if
  // the setting changes meanwhile.
  const [isStill] = useState(() => motionReduced());

  const roleLine = `Вы — ${lowerFirst(pick.role.title)}`;
  const sceneLine = `«${pick.scene.title}» · ~${estimateReadSeconds(pick.scene.text)} с`;
  // While the pictures load there is no timeline to skip, so a press ends the intro directly.
  // Later the timeline is told, and it reports "done" through `enterPhase`.
  const skip = () => (timeline.current ? timeline.current.skip() : onDone());

  const enterPhase = useEffectEvent((next: IntroPhase, fast: boolean) => {
    // The last phase isn't stored: it hands over to the parent, and the layer keeps its last look
    // until it is removed.
    if (next === "done") return onDone();
    setShown({ phase: next, fast });
    // Haptic and sound belong to the accent phase, and with reduced motion both are left out.
    if (next !== "accent" || isStill) return;
    hapticSelection();
    playLandSound(soundEnabled);
  });
  const loadArt = useEffectEvent(() => preloadIntroArt(pick));
  const goOn = useEffectEvent(skip);
  const begin = useEffectEvent(() => {
    // The scene's time is worked out from the three texts on show, with `SPEECH_INTRO_MIN_MS`
    // passed along, so a longer title is taken into account.
    timeline.current = createIntroTimeline({
      mode: isStill ? "still" : "full",
      sceneMs: introReadingTime(["Ваша роль", roleLine, sceneLine], SPEECH_INTRO_MIN_MS),
      onPhase: (next, how) => enterPhase(next, how.fast),
    });
  });

  useEffect(() => {
    if (!layer.current) return undefined;
    let isShown = true;
    guardSecondPress();
    const leave = enterModal(layer.current, () => goOn());
    focusModalStart(layer.current);
    // If the intro is closed before the pictures arrive, `begin` must not run: the cleanup is
    // already over, and nothing would dispose of the new timeline.
    void loadArt().then(() => isShown && begin());
    return () => {
      isShown = false;
      // The timeline may still be null here, when the layer goes away during loading.
      timeline.current?.dispose();
      leave();
      guardSecondPress();
    };
  }, []);

  // The portal puts the layer directly in the body, outside the prompter's own elements. Screen
  // readers get the role and scene from the status paragraph; the animated scene is hidden from
  // them, so the words aren't read twice.
  return createPortal(
    <div
      ref={layer}
      className={classNames(
        "sv-intro sv-speech-intro",
        `is-${phase}`,
        fast && "is-fast",
        !motionAllowed() && "is-still",
      )}
      role="dialog"
      aria-modal="true"
      aria-label="Ваша роль"
    >
      <p className="sv-sr-only" role="status">{`${roleLine}. Сцена «${pick.scene.title}».`}</p>
      {phase !== "loading" && (
        <div className="sv-intro__scene" aria-hidden="true">
          <div className="sv-intro__hero is-round">
            <IntroPicture art={roleIntroArt(pick)} />
          </div>
          <div className="sv-intro__text">
            <p className="sv-eyebrow">Ваша роль</p>
            <IntroWords text={roleLine} />
            <p className="sv-small">{sceneLine}</p>
          </div>
          <IntroPicture art={sceneIntroArt(pick)} className="sv-speech-intro__scene" />
        </div>
      )}
      <button type="button" className="sv-intro__skip sv-link" onClick={skip}>
        Нажмите, чтобы пропустить
      </button>
    </div>,
    document.body,
  );
}
