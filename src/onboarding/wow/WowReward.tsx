/*
 * Plays the ceremony for the first award: darkness spreads from the lamp's place, the award lands,
 * and confetti, day marks and the final state follow on timers. useBeats owns the stage, which
 * goes from "playing" to "final" or "skipped", and sees to it that sound and haptic come once on
 * either path. With motion off the stage is "final" from the start, so no confetti is shown. On
 * finishing, the award's rect and picture can be handed to the next screen.
 */
import {
  type CSSProperties,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { hapticNotify, hapticSelection } from "../../core/bridge/haptics";
import { readMotionPrefs } from "../../core/device/motion";
import { AchievementReveal } from "../../ui/brand/AchievementReveal";
import { achievementArtPath, mascotLayerSources } from "../../ui/brand/achievement-art";
import { StreakFlame } from "../../ui/brand/StreakFlame";
import { classNames } from "../../ui/class-names";
import { putScreenHandoff, takeScreenHandoffOnce } from "../../ui/kit/screen-handoff";
import { playRewardSound } from "../../ui/sound/cues";
import { AwardStage, CeremonyDialog } from "../shared/CeremonyDialog";
import type { FirstReward } from "../shared/first-progress";
import { type FirstRunPlatform, useDarkSurroundings } from "../shared/run-platform";
import { runConfetti } from "./confetti";
import { centerOf, floodBox, floodFrom } from "./flood";
import { REWARD_COPY } from "./reward-copy";
import "./WowReward.css";

/** The style sheet keeps to the same beats. */
export const REWARD_MS = { flash: 700, landing: 760, confetti: 760, marks: 1500, final: 1900 };
const REWARD_DAY_MARKS = [1, 2, 3, 4, 5, 6, 7];

interface WowRewardProps {
  platform: FirstRunPlatform;
  reward: FirstReward;
  still: boolean;
  sound: boolean;
  action?: string;
  /** Whether the award's picture flies on into the next screen. */
  handoff?: boolean;
  onDone: () => void;
}

/** The first award: the dark floods in from the lamp, and the bird lands in the light. */
export function WowReward(props: WowRewardProps) {
  const { platform, reward, sound, action = REWARD_COPY.action, handoff = true, onDone } = props;
  useDarkSurroundings(platform);
  // Decided once at the first render, so a changed motion setting does not switch the ceremony
  // halfway.
  const [isStill] = useState(() => props.still || readMotionPrefs().uiLite);
  // Passed as an initializer: the handoff is taken on the first render and the flood keeps its
  // centre afterwards.
  const [flood] = useState(rewardOrigin);
  // Null means that only the flat picture is used, either because the code has no layers or
  // because AchievementReveal reported a fallback.
  const [layers, setLayers] = useState(() => mascotLayerSources(reward.code));
  const { stage, hasConfetti, endConfetti, skip } = useBeats(isStill, layers !== null, sound);
  const art = useRef<HTMLDivElement>(null);
  const picture = achievementArtPath(reward.code);
  const hero = layers?.hero ?? picture;

  // The rect is measured before onDone, while the award is still on the screen. The picture handed
  // over is the one in use now, so after a fallback it is the flat one. With motion off nothing is
  // put, and the next screen has nothing to fly.
  function finish() {
    const rect = art.current?.getBoundingClientRect();
    if (rect && handoff && !isStill) putScreenHandoff({ rect, src: hero });
    onDone();
  }

  // The dialog counts as final in both "final" and "skipped", so a skip leads straight to the
  // closing action. The flood and the lamp share one centre, and only the lamp has a fixed radius
  // of 120.
  return (
    <CeremonyDialog
      className={classNames(
        "sv-wow-reward",
        stage === "skipped" && "is-skipped",
        isStill && "is-still",
        layers && "is-layered",
      )}
      style={{ "--sv-reward-hero": `url("${hero}")` } as CSSProperties}
      label={`${REWARD_COPY.eyebrow}: ${reward.title}`}
      isFinal={stage !== "playing"}
      escape="skips"
      action={action}
      onSkip={skip}
      onFinish={finish}
    >
      <div className="sv-wow-reward__dark">
        <i className="sv-wow-reward__flood" style={floodBox(flood)} />
        <i className="sv-wow-reward__ground" />
        <i className="sv-wow-reward__lamp" style={floodBox({ ...flood, radius: 120 })} />
      </div>
      {hasConfetti && <Confetti art={art} onEnd={endConfetti} />}
      <div className="sv-ceremony-words">
        <AwardStage>
          {!layers && <i className="sv-wow-reward__beam" />}
          <div ref={art} className="sv-wow-reward__art">
            <img className="sv-wow-reward__shadow" src={layers?.silhouette ?? picture} alt="" />
            <AchievementReveal
              code={reward.code}
              unlocked
              layered={layers !== null}
              onFallback={() => setLayers(null)}
            />
            <i className="sv-wow-reward__sheen" />
          </div>
        </AwardStage>
        <span className="sv-eyebrow">{REWARD_COPY.eyebrow}</span>
        <h2>{reward.title}</h2>
        <p>{REWARD_COPY.line}</p>
        <div className="sv-wow-reward__days" aria-hidden="true">
          {REWARD_DAY_MARKS.map((day) => (
            <i key={day} style={{ "--i": day } as CSSProperties}>
              {day === 1 && <StreakFlame size="sm" />}
            </i>
          ))}
        </div>
      </div>
    </CeremonyDialog>
  );
}

/**
 * Without a lamp from the screen before, the dark starts from the middle of the width and 38%
 * down: in a window of 400 by 800 that is x 200, y 304.
 */
function rewardOrigin() {
  const lamp = takeScreenHandoffOnce();
  const { innerWidth, innerHeight } = window;
  return floodFrom(lamp ? centerOf(lamp.rect) : { x: innerWidth / 2, y: 0.38 * innerHeight });
}

function useBeats(isStill: boolean, isLayered: boolean, sound: boolean) {
  const [stage, setStage] = useState<"playing" | "final" | "skipped">(
    isStill ? "final" : "playing",
  );
  const [hasConfetti, setConfetti] = useState(false);
  // Chosen once: 760 ms with layers, 700 ms without. It is a dependency of the effect below, so if
  // it followed a later fallback to the flat picture, all the timers would start over in the
  // middle of the ceremony.
  const [successAt] = useState(isLayered ? REWARD_MS.landing : REWARD_MS.flash);
  const hasSounded = useRef(false);

  // Can be reached twice, from its timer and again when the stage changes, so the ref lets only
  // the first call through. As an effect event it reads the latest sound setting.
  const succeed = useEffectEvent(() => {
    if (hasSounded.current) return;
    hasSounded.current = true;
    hapticNotify("success");
    playRewardSound(sound);
  });
  // Each change of stage clears the timers of the stage before. A skip at 300 ms therefore drops
  // the coming confetti and marks, and the success sounds at once; a skip at 1 000 ms finds it
  // already sounded and adds nothing. With motion off the success sounds right after mounting.
  useEffect(() => {
    if (stage !== "playing") return succeed();
    const timers = [
      setTimeout(() => succeed(), successAt),
      setTimeout(() => setConfetti(true), REWARD_MS.confetti),
      setTimeout(hapticSelection, REWARD_MS.marks),
      setTimeout(() => setStage("final"), REWARD_MS.final),
    ];
    return () => timers.forEach(clearTimeout);
  }, [stage, successAt]);

  return {
    stage,
    hasConfetti,
    endConfetti: () => setConfetti(false),
    // Changes the stage alone: confetti that has already begun plays on until it reports its end.
    skip: () => setStage("skipped"),
  };
}

function Confetti({ art, onEnd }: { art: RefObject<HTMLElement | null>; onEnd: () => void }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  // endConfetti is a new function on every render, so it is called through an effect event; as a
  // dependency it would start the confetti again each time.
  const end = useEffectEvent(onEnd);

  useEffect(() => {
    if (!canvas.current) return undefined;
    // The canvas draws in its own coordinates, so its corner is subtracted from positions in the
    // window. With the canvas top at 20 and an award 200 px high at 120, the burst starts at 120 +
    // 90 - 20 = 190, a little above the award's middle. If there is no award to measure, a point
    // 38% down the canvas is used.
    const box = canvas.current.getBoundingClientRect();
    const from = art.current?.getBoundingClientRect();
    const origin = from
      ? { x: centerOf(from).x - box.left, y: from.top + 0.45 * from.height - box.top }
      : { x: box.width / 2, y: 0.38 * box.height };
    // The returned stop function is the effect's cleanup, so leaving the ceremony early also ends
    // the drawing.
    return runConfetti(canvas.current, origin, { onEnd: () => end() }).stop;
  }, [art]);

  return <canvas ref={canvas} className="sv-wow-reward__confetti" />;
}
