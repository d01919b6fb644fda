/*
 * Plays the device lines one after another, with LINE_SEC seconds for each. A press and the
 * interval both end in decide, which notes the answer, restarts the stopwatch and moves on to the
 * next line. The answers gather in a ref, as nothing on screen shows them, and go out through
 * onDone once the last line is decided. A line whose time ran out has no entry, so the list can be
 * shorter than items.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type DuelDeviceAnswer,
  type DuelRoundOf,
  DUEL_DEVICE_LINE_SEC as LINE_SEC,
} from "../../../../api/schemas/duels";
import { stopwatch } from "../../../../core/api/wall-clock";
import { hapticImpact, hapticSelection } from "../../../../core/bridge/haptics";
import { TakeFrame, TakeRoom } from "../../../../ui/frames/TakeFrame";
import { BoundText } from "../../../../ui/kit/BoundText";
import { playStepSound } from "../../../../ui/sound/cues";
import { MiniRing } from "../../../framework/head/MiniRing";
import { DEVICE_COPY } from "../duel-copy";
import type { RoundProps } from "./round-props";
import "./Rounds.css";

const TICK_MS = 200;

interface DeviceRoundProps extends RoundProps {
  items: DuelRoundOf<"device">["items"];
  onDone: (answers: DuelDeviceAnswer[]) => void;
}

/** Lines that put somebody under pressure: which trick is it? */
export function DeviceRound({ items, bar, head, soundEnabled, onDone }: DeviceRoundProps) {
  const [index, setIndex] = useState(0);
  const [remaining, setRemaining] = useState(LINE_SEC);
  const spentMs = useRef(stopwatch());
  const answers = useRef<DuelDeviceAnswer[]>([]);
  /** The line that was decided last. A second press comes before the next picture. */
  const decided = useRef(-1);
  const item = items[index];

  function decide(deviceId: string | null) {
    // A press and a tick can both come before React has drawn the next line. With index 2, the
    // first sets decided to 2 and another call from the same picture stops at 2 >= 2; the next
    // picture has index 3 and passes.
    if (!item || decided.current >= index) return;
    decided.current = index;
    if (deviceId) answers.current.push({ key: item.key, deviceId });
    // index stays on the last line, so the check against decided keeps later presses and ticks
    // from calling onDone again.
    if (index === items.length - 1) {
      onDone(answers.current);
      return;
    }
    spentMs.current = stopwatch();
    setRemaining(LINE_SEC);
    setIndex(index + 1);
    playStepSound(soundEnabled);
  }

  // An effect event sees the index of the latest render, though the interval is set up with the
  // first one.
  const tick = useEffectEvent(() => {
    if (decided.current >= index) return;
    // The elapsed time comes from the stopwatch, not from counted ticks, so a late tick can't
    // stretch the line.
    const left = LINE_SEC - spentMs.current() / 1000;
    setRemaining(Math.max(0, left));
    if (left > 0) return;
    hapticImpact("light");
    decide(null);
  });
  useEffect(() => {
    const timer = setInterval(() => tick(), TICK_MS);
    return () => clearInterval(timer);
  }, []);

  if (!item) return null;
  return (
    <TakeFrame
      hue="persuasion"
      bar={bar}
      head={head}
      action={
        <fieldset className="sv-device-options" key={item.key}>
          <legend>{DEVICE_COPY.question}</legend>
          {item.options.map(({ id, title }) => (
            <button
              key={id}
              type="button"
              onClick={() => {
                hapticSelection();
                decide(id);
              }}
            >
              <BoundText text={title} />
            </button>
          ))}
        </fieldset>
      }
    >
      <div className="sv-device-clock">
        <span>{`${index + 1} / ${items.length}`}</span>
        <MiniRing
          remaining={remaining}
          total={LINE_SEC}
          label={DEVICE_COPY.seconds}
          ariaLabel={DEVICE_COPY.left}
        />
      </div>
      <TakeRoom>
        <blockquote className="sv-device-line" aria-live="polite">
          <BoundText text={item.line} />
        </blockquote>
      </TakeRoom>
    </TakeFrame>
  );
}
