/*
 * Shows the two ways to practise as a radio group; the caller owns the choice and hears of a
 * change through `onChange`. Presses and keys both end in `choose`, which ignores the current side
 * and a locked switch, and starts the animation and the haptic before it reports. Labels, pictures
 * and timings come from the art table, by trainer and side.
 */
import type { KeyboardEvent, MouseEvent } from "react";
import { hapticSelection } from "../../../../core/bridge/haptics";
import { motionReduced } from "../../../../core/device/motion";
import type { TrainerKey } from "../../../../core/trainer-key";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import type { TrainerExperience } from "../props";
import { ENTRY_SWITCH_ART, type SwitchSide } from "./switch-art";
import "../../../../ui/patterns/Segments.css";
import "./EntrySwitch.css";

/**
 * Also the order of the buttons in the DOM: `chooseByKey` takes the index from here to find a
 * button among its parent's children.
 */
const SIDES = ["game", "practice"] as const;

const SIDE_OF_KEY: Partial<Record<string, TrainerExperience>> = {
  ArrowLeft: "game",
  ArrowUp: "game",
  Home: "game",
  ArrowRight: "practice",
  ArrowDown: "practice",
  End: "practice",
};

interface EntrySwitchProps {
  trainer: TrainerKey;
  experience: TrainerExperience;
  isLocked: boolean;
  onChange: (experience: TrainerExperience) => void;
}

/** Draw the task, or choose it. */
export function EntrySwitch({ trainer, experience, isLocked, onChange }: EntrySwitchProps) {
  function choose(side: TrainerExperience, button: HTMLElement) {
    if (side === experience || isLocked) return;
    if (!motionReduced()) playArt(button, ENTRY_SWITCH_ART[trainer][side]);
    hapticSelection();
    onChange(side);
  }
  function chooseByKey(event: KeyboardEvent<HTMLElement>) {
    // For other keys this is undefined, no button is found, and the key keeps its normal effect,
    // so Tab still leaves the group.
    const side = SIDE_OF_KEY[event.key];
    const button = side && event.currentTarget.parentElement?.children[SIDES.indexOf(side)];
    if (!(button instanceof HTMLElement)) return;
    event.preventDefault();
    // Moved by hand, because the radios are plain buttons and only the chosen one can be reached
    // with Tab.
    button.focus();
    choose(side as TrainerExperience, button);
  }

  return (
    <div className="sv-segments sv-entry-switch" role="radiogroup" aria-label="Как заниматься">
      {SIDES.map((side) => {
        const { label, art, faces = [] } = ENTRY_SWITCH_ART[trainer][side];
        const isChosen = side === experience;
        return (
          // biome-ignore lint/a11y/useSemanticElements: a native radio can't hold the moving picture
          <button
            key={side}
            type="button"
            role="radio"
            aria-checked={isChosen}
            tabIndex={isChosen ? 0 : -1}
            disabled={isLocked}
            onClick={({ currentTarget }: MouseEvent<HTMLElement>) => choose(side, currentTarget)}
            onKeyDown={chooseByKey}
          >
            <span className="sv-entry-switch__art">
              {[art[0], art[1], ...faces.map(({ src }) => src)].map((src) => (
                <img key={src} src={resolveArtFallback(src)} alt="" draggable={false} />
              ))}
            </span>
            {label}
          </button>
        );
      })}
    </div>
  );
}

/** The picture hops and changes. The one that stays is there already; this only plays in front of it. */
function playArt(button: HTMLElement, { durationMs, liftPx, faces = [] }: SwitchSide) {
  const box = button.querySelector(".sv-entry-switch__art");
  // Without the Web Animations API nothing plays, and the choice still goes through.
  if (!box?.animate) return;
  // Follows the order of rendering: the two pictures of `art` first, then one for each of `faces`.
  const [idle, active, ...between] = box.children;
  const lifted = { transform: `translateY(${-liftPx}px)` };
  box.animate([{}, lifted, {}], { duration: durationMs, easing: "ease-in-out" });

  const [first] = faces;
  const show = { opacity: 1 };
  const hide = { opacity: 0 };
  // With no faces in between, the two pictures simply cross-fade over the whole duration.
  if (!first) {
    idle?.animate([show, hide], durationMs);
    active?.animate([hide, show], durationMs);
    return;
  }
  idle?.animate([show, show], first.fromMs);
  // Kept hidden for the whole run, or it would show together with the faces.
  active?.animate([hide, hide], durationMs);
  for (const [index, { fromMs }] of faces.entries()) {
    // Each face lasts until the next one begins, and the last until the end. Faces at 100 and 200
    // ms in a run of 300 ms are seen for 100 ms each.
    const untilMs = faces[index + 1]?.fromMs ?? durationMs;
    between[index]?.animate([show, show], { delay: fromMs, duration: untilMs - fromMs });
  }
}
