/*
 * Covers the page with one large button that shows whole seconds counting down, then calls
 * `onDone`, unless a press or the modal layer calls `onCancel` first. Three effects share the
 * work: one holds the modal state, one runs the clock, and one gives a tap for each figure if
 * `premium` is set. Neither ending removes the layer from here, so the parent has to unmount it,
 * and that is what releases the modal and stops the clock.
 */
import { type MouseEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { hapticImpact } from "../../core/bridge/haptics";
import { classNames } from "../../ui/class-names";
import { PROMPTER_COUNTDOWN_S } from "../../ui/kit/prompter";
import { enterModal, focusModalStart } from "../../ui/sheet/modal-focus";
import { guardSecondPress } from "../../ui/sheet/second-press";
import "./PrompterCountdown.css";

interface PrompterCountdownProps {
  onDone: () => void;
  onCancel: () => void;
  /** Darker, with a ring behind each figure that can be felt, too. */
  premium?: boolean;
  /** By `performance.now()`: an earlier press was meant for what stood here before. */
  pressableAt?: number;
}

/** 3, 2, 1. A press anywhere calls it off. */
export function PrompterCountdown({
  onDone,
  onCancel,
  premium = false,
  pressableAt = 0,
}: PrompterCountdownProps) {
  const [remaining, setRemaining] = useState(PROMPTER_COUNTDOWN_S);
  const layer = useRef<HTMLButtonElement>(null);
  // Effect events call the callbacks of the latest render, so a parent that passes new functions
  // each time doesn't restart the count.
  const finish = useEffectEvent(onDone);
  const callOff = useEffectEvent(onCancel);

  useEffect(() => {
    if (!layer.current) return undefined;
    guardSecondPress();
    const leave = enterModal(layer.current, () => callOff());
    focusModalStart(layer.current);
    return () => {
      leave();
      guardSecondPress();
    };
  }, []);

  useEffect(() => {
    const startedAt = performance.now();
    let frame = requestAnimationFrame(function count() {
      // Taken from the clock and not from the number of frames, so slow frames can't stretch the
      // count: after 1.4 s this is 1, and a count of 3 shows 2.
      const passedSec = Math.floor((performance.now() - startedAt) / 1000);
      if (passedSec >= PROMPTER_COUNTDOWN_S) return finish();
      setRemaining(PROMPTER_COUNTDOWN_S - passedSec);
      frame = requestAnimationFrame(count);
    });
    // `frame` is replaced on each pass, so this cancels the pending request, and `onDone` can't
    // come after unmounting.
    return () => cancelAnimationFrame(frame);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for every figure
  useEffect(() => {
    if (premium) hapticImpact("light");
  }, [premium, remaining]);

  function cancel(event: MouseEvent) {
    // React passes events of a portal on to its React parents, so without this a press would also
    // reach click handlers around the component.
    event.stopPropagation();
    if (performance.now() >= pressableAt) onCancel();
  }

  return createPortal(
    <button
      ref={layer}
      type="button"
      className={classNames("sv-start-count", premium && "is-premium")}
      aria-label={`Начнём через ${remaining}. Нажмите, чтобы отменить`}
      onClick={cancel}
    >
      <b key={remaining}>{remaining}</b>
      <span>Нажмите, чтобы отменить</span>
    </button>,
    document.body,
  );
}
