/*
 * Shows newly reached levels in a modal layer over the page and calls back once it is left. A tap,
 * the button, the back button, the modal's own closing and a timer all lead to the same `finish`.
 * The highest level supplies the emblem, while the heading and the list depend on how many levels
 * and trainers are in the batch.
 */
import { useEffect, useEffectEvent, useId, useState } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../../core/bridge/back-handlers";
import { hapticNotify } from "../../../core/bridge/haptics";
import { motionReduced } from "../../../core/device/motion";
import { useOnce } from "../../../core/util/use-once";
import { classNames } from "../../../ui/class-names";
import { scrollStop } from "../../../ui/focus/scroll-stop";
import { Button } from "../../../ui/kit/Button";
import { useExitGhost } from "../../../ui/sheet/exit-ghost";
import { useModal } from "../../../ui/sheet/use-modal";
import { playRewardSound } from "../../../ui/sound/cues";
import { type LevelCeremony, levelUpKey } from "../../../ui/state/levels/levels";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { useMotionFixes } from "../../../ui/switches/switches";
import { LevelEmblem } from "../LevelEmblem";
import { LEVELS_COPY, levelTitleLine, newLevelsPhrase } from "../texts";
import { ceremonyDurationMs, expandCeremonies } from "./ceremony";
import "../../../ui/patterns/Ceremony.css";
import "./LevelCeremonyOverlay.css";

/**
 * The ceremonies are expected to stay the same while mounted; the host changes the key for a new
 * batch, which mounts a new overlay.
 */
interface LevelCeremonyOverlayProps {
  ceremonies: readonly LevelCeremony[];
  /** Called once, however it is left. */
  onDone: () => void;
}

export function LevelCeremonyOverlay({ ceremonies, onDone }: LevelCeremonyOverlayProps) {
  // Read once on mount, so a change of the motion setting doesn't switch the look halfway through.
  const [isStill] = useState(() => motionReduced());
  const fadesOut = useMotionFixes() && !isStill;
  const ghost = useExitGhost();
  const eyebrowId = useId();
  const rows = expandCeremonies(ceremonies);

  // Ways out can coincide: a click on the button also bubbles up to the section's handler, and the
  // timer may fire close to a tap. Passing the bare `onDone` would acknowledge a batch twice.
  const finish = useOnce(onDone);
  const panel = useModal(finish);
  useBackButtonHandler(true, finish);
  useTimeWhileSeen(ceremonyDurationMs(rows.length), finish);
  // The empty dependency list plays haptics and sound once per mount, not again on a render.
  useEffect(() => {
    hapticNotify("success");
    playRewardSound(readTrainerPrefs().soundEnabled);
  }, []);

  // Sorts a copy, since sort works in place and the list below shows `rows` in their own order. Of
  // equal levels the earlier one stays on top.
  const [top] = [...rows].sort((a, b) => b.level - a.level);
  // Stands after the hooks because React needs them called in the same order on each render, also
  // when there are no rows.
  if (!top) return null;
  const isSeveral = rows.length > 1;
  // Two levels of one trainer put its title in the heading and leave it out of the lines. Levels
  // of two trainers put the count there instead, as in "2 новых уровня", and name the trainer on
  // each line.
  const isMixed = rows.some(({ trainer }) => trainer !== top.trainer);

  return createPortal(
    <div className="sv-level-ceremony-layer" ref={fadesOut ? ghost : undefined}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: keys have Escape and the button */}
      <section
        ref={panel}
        className={classNames("sv-ceremony sv-level-ceremony", isStill && "is-still")}
        role="dialog"
        aria-modal="true"
        aria-labelledby={eyebrowId}
        tabIndex={-1}
        data-level-ups={ceremonies.map(levelUpKey).join(" ")}
        onClick={finish}
      >
        <div className="sv-ceremony-words">
          <div className="sv-ceremony-light">
            <LevelEmblem level={top.level} size={132} />
          </div>
          <span id={eyebrowId} className="sv-eyebrow">
            {isSeveral ? LEVELS_COPY.ceremonyEyebrowMany : LEVELS_COPY.ceremonyEyebrow}
          </span>
          <h2>{isMixed ? newLevelsPhrase(rows.length) : top.title}</h2>
          {isSeveral ? (
            <ul ref={scrollStop}>
              {rows.map((row) => (
                <li key={levelUpKey(row)} data-level-up={levelUpKey(row)}>
                  <LevelEmblem level={row.level} size={28} />
                  <span>
                    {isMixed && <b>{row.title} </b>}
                    <span className="sv-keep">{levelTitleLine(row)}</span>
                  </span>
                </li>
              ))}
            </ul>
          ) : (
            <p>{levelTitleLine(top)}</p>
          )}
        </div>
        <Button variant="gold" size="lg" full onClick={finish}>
          {LEVELS_COPY.ceremonyNext}
        </Button>
      </section>
    </div>,
    document.body,
  );
}

/** The time begins anew whenever the page comes back into sight. */
function useTimeWhileSeen(durationMs: number, onEnd: () => void) {
  // Lets the timer call the newest `onEnd` without making it a dependency, so a render with a new
  // callback doesn't start the time again.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Clears first, so at most one timer runs. While the page is hidden none is set, and coming
    // back gives the full duration rather than the rest of it.
    function restart() {
      clearTimeout(timer);
      if (!document.hidden) timer = setTimeout(() => end(), durationMs);
    }
    // Visibility events tell of changes only, so the first run has to be started by hand.
    restart();
    document.addEventListener("visibilitychange", restart);
    // Without this a ceremony that was left early would still have its timer fire later.
    return () => {
      clearTimeout(timer);
      document.removeEventListener("visibilitychange", restart);
    };
  }, [durationMs]);
}
