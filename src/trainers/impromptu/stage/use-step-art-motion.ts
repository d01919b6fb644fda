/*
 * Turns the clock of a speech into poses, frame by frame, and writes them into the DOM past React.
 * The elements marked `data-step-art` are collected once when the effect starts, and their order
 * has to match the steps in `STEP_ART_REST`. The last drawn poses and the running blend live in
 * the effect's closure, so a change of its dependencies starts again from the rest poses.
 */
import { type RefObject, useEffect, useRef } from "react";
import { motionReduced } from "../../../core/device/motion";
import { clamp } from "../../../core/util/clamp";
import { recordElapsedMs, stepAtElapsed } from "../../../voice/speaking/step-time";
import { poseStyle } from "./StepArt";
import {
  type LayerPose,
  mixPoses,
  STEP_ART_MS,
  STEP_ART_REST,
  smootherstep,
  stepArtPose,
} from "./step-art-pose";
import { tickRedness, tickStrokeTransform } from "./tick";

/** Another step's picture takes over within this time. */
const BLEND_MS = 900;

type Poses = readonly (readonly LayerPose[])[];

/** Moves the pictures inside the element that it gives a ref for, with the clock of the speech. */
export function useStepArtMotion({
  isMoving,
  totalSec,
  endsAt,
  focusRef,
}: {
  isMoving: boolean;
  totalSec: number;
  endsAt: number | null;
  /** The step in focus. */
  focusRef: RefObject<number>;
}): RefObject<HTMLDivElement | null> {
  const around = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (!isMoving || motionReduced()) return undefined;
    const arts = [...(around.current?.querySelectorAll<HTMLElement>("[data-step-art]") ?? [])];
    const count = STEP_ART_REST.length;
    const spanMs = (totalSec * 1000) / count;
    let drawn: Poses = STEP_ART_REST;
    let blend = { focus: -1, from: drawn, startedAt: 0 };
    let frame = requestAnimationFrame(draw);

    function draw(now: number) {
      // Asked for before the work, so `frame` holds the pending request whenever the cleanup
      // cancels it.
      frame = requestAnimationFrame(draw);
      const focus = focusRef.current;
      // What was last drawn becomes the start of the new blend, so a picture interrupted midway
      // doesn't jump.
      if (focus !== blend.focus) blend = { focus, from: drawn, startedAt: now };

      const elapsedMs = recordElapsedMs(totalSec, endsAt, Date.now());
      const { index } = stepAtElapsed(elapsedMs / 1000, totalSec, count);
      // With 120 s and four steps a span is 30 s: 75 s elapsed at index 2 gives 0.5, the picture's
      // 7.5 s. At a share of 1 the time wraps to 0, where each picture looks as it does at rest.
      const share = clamp((elapsedMs - index * spanMs) / spanMs, 0, 1);
      const mix = smootherstep((now - blend.startedAt) / BLEND_MS);
      drawn = STEP_ART_REST.map((rest, step) => {
        const target = step === focus ? stepArtPose(step, share * STEP_ART_MS) : rest;
        return target.map((pose, layer) => mixPoses(blend.from[step]?.[layer] ?? pose, pose, mix));
      });
      showPoses(arts, drawn);
    }

    return () => {
      cancelAnimationFrame(frame);
      showPoses(arts, STEP_ART_REST);
    };
  }, [isMoving, totalSec, endsAt, focusRef]);

  return around;
}

/** Straight into the styles: React would be felt at every frame. */
function showPoses(arts: readonly HTMLElement[], poses: Poses) {
  arts.forEach((art, step) => {
    const layers = poses[step] ?? [];
    // An svg inside marks the tick, whose first layer's scale is its assembly and not a size.
    const tick = art.querySelector("svg");
    if (tick) showTick(tick, layers[0]?.scale ?? 1);
    else showLayers(art, layers);
  });
}

function showLayers({ children }: HTMLElement, poses: readonly LayerPose[]) {
  poses.forEach((pose, index) => {
    const layer = children[index] as HTMLElement | undefined;
    if (layer) Object.assign(layer.style, poseStyle(pose));
  });
}

function showTick(tick: SVGElement, assembly: number) {
  for (const pass of tick.querySelectorAll<SVGElement>("[data-tick-pass]")) {
    if (pass.dataset.tickPass === "red") pass.style.opacity = String(tickRedness(assembly));
    // Paths are matched to `TICK_STROKES` by their order within each pass.
    pass.querySelectorAll("path").forEach((stroke, index) => {
      stroke.style.transform = tickStrokeTransform(index, assembly);
    });
  }
}
