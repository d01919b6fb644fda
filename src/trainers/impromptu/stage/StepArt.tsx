/*
 * Draws the picture that belongs to a step of the speech. The first three steps are stacks of
 * images, each placed by its resting pose from STEP_ART_REST; a step beyond them gets the tick
 * drawn as SVG. poseStyle turns a pose into CSS and is exported, so that other code can write
 * poses in the same form.
 */
import { b10Art } from "../../../ui/brand/art-sources";
import { type LayerPose, STEP_ART_REST } from "./step-art-pose";
import { TICK_STROKES } from "./tick";
import "./StepArt.css";

/**
 * The outer index is the step, counted from 0, and the inner one the layer. The order within a
 * step has to match its poses in STEP_ART_REST, which are looked up by the same index. Names may
 * repeat, as "dot" does, so they can't serve as keys.
 */
const LAYERS = [
  ["bulb", "bulb-on"],
  ["question-top", "question-dot", "dot", "dot", "dot"],
  ["card-one", "card-two", "card-three"],
];

/**
 * translate stands before scale, so the shift isn't scaled: x of 10 with a scale of 0.5 moves the
 * layer by 10% of its full width, not 5%.
 */
export const poseStyle = ({ x, y, scale, opacity }: LayerPose) => ({
  transform: `translate(${x}%, ${y}%) scale(${scale})`,
  opacity: String(opacity),
});

/** The picture of a speech's step, in layers that can move. */
export function StepArt({ step }: { step: number }) {
  // Undefined for a step past the list, which selects the tick.
  const layers = LAYERS[step];
  // A layer without a pose gets no inline style.
  const poses = STEP_ART_REST[step] ?? [];
  return (
    <span className={`sv-step-art sv-step-art--${step + 1}`} data-step-art={step}>
      {layers ? (
        layers.map((name, index) => (
          <img
            // biome-ignore lint/suspicious/noArrayIndexKey: layers stay in their order
            key={index}
            {...b10Art(name)}
            alt=""
            draggable={false}
            style={poses[index] && poseStyle(poses[index])}
          />
        ))
      ) : (
        <ConclusionTick />
      )}
    </span>
  );
}

/** From the shadow up. */
const PASSES = ["depth", "gold", "edge", "body", "red"];

/** A thick tick of three strokes. */
const ConclusionTick = () => (
  <svg viewBox="0 0 100 100" aria-hidden="true">
    <defs>
      <linearGradient
        id="sv-tick-body"
        gradientUnits="userSpaceOnUse"
        x1="0"
        y1="30"
        x2="0"
        y2="74"
      >
        <stop className="sv-step-art__light" />
        <stop className="sv-step-art__paper" offset="0.6" />
      </linearGradient>
      <linearGradient id="sv-tick-red" gradientUnits="userSpaceOnUse" x1="0" y1="30" x2="0" y2="74">
        <stop className="sv-step-art__wine-light" />
        <stop className="sv-step-art__wine" offset="0.6" />
      </linearGradient>
    </defs>
    {PASSES.map((pass) => (
      <g key={pass} className={`sv-step-art__${pass}`} data-tick-pass={pass}>
        {TICK_STROKES.map(({ tick: [[x1, y1], [x2, y2]] }) => (
          <path key={x1} d={`M${x1} ${y1}L${x2} ${y2}`} />
        ))}
      </g>
    ))}
  </svg>
);
