/*
 * Records the first phrase, with a level wave above and either a pressable dial or a countdown
 * ring in the middle. A switch picks dial or ring, and whether the messenger shows its own button
 * decides who carries the action. Recording state comes from the props, and pressing calls
 * onRecord or onStop; nothing here starts or stops the microphone itself. The wave is the
 * exception to plain rendering: it samples the level on a timer and draws straight to the page.
 */
import { useEffect, useRef, useState } from "react";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { clamp } from "../../../core/util/clamp";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { Button } from "../../../ui/kit/Button";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import { ACHIEVEMENT_MASCOTS } from "../../../ui/trainer-tables";
import { formatDuration } from "../../../voice/mic/audio";
import { RecordDial, RecordStatus } from "../../../voice/speaking/RecordDial";
import { PhraseTask, SpeakLinks, StopMark } from "../../first-take/PhrasePieces";
import {
  PHRASE_TASK,
  PHRASE_TITLE,
  recordStatusView,
  type SpeakScreenProps,
  secondsLeftLabel,
} from "../../first-take/record-status";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { useTelegramMainButton } from "../../shared/use-main-button";
import { V11TopBar } from "../../shared/V11TopBar";
import { CountdownRing, PHRASE_ART, PHRASE_PROMPT, SpeakNote, secondsLeft } from "../SpeakPieces";
import "./v11.css";

interface V11SpeakScreenProps extends SpeakScreenProps {
  platform: FirstRunPlatform;
  still: boolean;
}

export function V11SpeakScreen(props: V11SpeakScreenProps) {
  const { platform, recording, starting, notice, refused, onRecord, onStop, onClose } = props;
  // Fixed at mount, so a dial can't turn into a ring halfway through a recording.
  const [hasDial] = useState(isFirstRunPolish);
  const left = secondsLeft(props.elapsed);
  // One native button changes its role with the recording, so both text and handler must change
  // together.
  const isInMessenger = useTelegramMainButton(
    recording
      ? { text: "Готово", onClick: onStop }
      : { text: "Записать", onClick: onRecord, loading: starting },
    { enabled: platform === "telegram" },
  );

  // Becomes false inside the messenger, where the native button already stops the recording; the
  // page then shows no action of its own during a take.
  const stop = !isInMessenger && (
    <Button full size="lg" variant="secondary" iconSlot={<StopMark />} onClick={onStop}>
      Готово
    </Button>
  );
  // The page's own record button is needed just for the ring, which can't be pressed; with the
  // dial, the dial is the button. The links stay in either case.
  const begin = (
    <>
      {!isInMessenger && !hasDial && (
        <Button full size="lg" icon="mic" haptic={false} loading={starting} onClick={onRecord}>
          Записать
        </Button>
      )}
      <SpeakLinks {...props} />
    </>
  );
  // Where to allow the microphone needs the room of the calming words.
  const isDenied = hasDial && refused && !recording && !starting;

  return (
    <TakeFrame
      className="sv-phrase sv-v11-speak"
      bar={
        <V11TopBar
          title={PHRASE_TITLE}
          action={{ kind: "close", label: "Закрыть", onClick: onClose }}
        />
      }
      head={
        <PhraseTask
          art={hasDial ? ACHIEVEMENT_MASCOTS.firstPractice : PHRASE_ART}
          task={PHRASE_TASK}
        >
          {PHRASE_PROMPT}
        </PhraseTask>
      }
      clock={
        <div className={isDenied && !notice ? "sv-goes-next" : undefined}>
          <V11LevelWave {...props} active={recording} />
          <SpeakNote notice={notice} recording={recording} />
        </div>
      }
      action={recording ? stop : begin}
    >
      <TakeRoom>
        {hasDial ? (
          <V11RecordButton {...props} left={left} pressable={!isInMessenger} />
        ) : (
          <CountdownRing
            size={200}
            radius={92}
            left={left}
            isOn={recording}
            caption="осталось"
            mark={recording ? "идёт запись" : undefined}
          />
        )}
      </TakeRoom>
    </TakeFrame>
  );
}

/** A phrase is over much sooner than other takes. */
const PHRASE_LAST_STRETCH_SEC = 5;

/**
 * The dial counts time used, not time left: progress is 0 with the full time remaining, 0.5 at
 * half and 1 when none is left.
 */
function V11RecordButton(props: SpeakScreenProps & { left: number; pressable: boolean }) {
  const { recording, starting, pressable, left, onRecord, onStop } = props;
  const { state, ...lines } = recordStatusView({ ...props, host: props.micHost });
  // Passed to the dial unless a start is under way, when a second press could ask for the
  // microphone again, or the messenger's button is in charge.
  const press = recording ? onStop : onRecord;
  return (
    <RecordDial
      state={state}
      progress={1 - left / FIRST_RUN_PHRASE_MAX_SEC}
      lastStretch={left <= PHRASE_LAST_STRETCH_SEC}
      meter={recording}
      onPress={pressable && !starting ? press : undefined}
      pressLabel={recording ? "Закончить запись" : "Записать"}
      timerLabel={secondsLeftLabel(left)}
    >
      <RecordStatus time={formatDuration(left)} {...lines} />
    </RecordDial>
  );
}

/**
 * At 90 ms a reading, 24 bars hold the last 2.16 seconds of the voice.
 */
const BARS = Array.from({ length: 24 }, (_, index) => index);
const FLOOR = 0.12;
/**
 * The resting shape is the floor and not zero, since a bar scaled to zero would vanish.
 */
const FLAT = BARS.map(() => FLOOR);
/** Where the voice can't be followed. */
const PROFILE = BARS.map((index) => 0.3 + 0.25 * Math.abs(Math.sin(0.9 * index)));
const FRAME_MS = 90;
/**
 * Lifts quiet speech before clamping: a level of 0.5 draws 0.7, 0.05 gives 0.07 and is raised to
 * 0.12, and 0.8 gives 1.12 and is cut to 1.
 */
const GAIN = 1.4;

type WaveProps = Pick<V11SpeakScreenProps, "level" | "live" | "still"> & { active: boolean };

/**
 * The bars scroll from right to left while the voice can be read. Hidden from screen readers, as
 * the wave is decoration.
 */
function V11LevelWave({ active, level, live, still }: WaveProps) {
  const wave = useRef<HTMLDivElement>(null);

  useEffect(() => {
    // Writes the transforms directly, so about eleven updates a second cause no render. The bars
    // carry no style prop, so a render does not overwrite them; heights must have one entry per
    // bar.
    function draw(heights: readonly number[]) {
      wave.current?.querySelectorAll("i").forEach((bar, index) => {
        bar.style.transform = `scaleY(${heights[index]})`;
      });
    }
    // Gives an active wave the fixed profile at once. That shape remains for still, or for as long
    // as live() stays false.
    draw(active ? PROFILE : FLAT);
    if (!active || still) return undefined;

    // Starts flat, so the first real reading replaces the whole profile with floor bars and one
    // new bar at the right end.
    let history = FLAT;
    const timer = setInterval(() => {
      // With no live signal the last drawn shape stays, rather than sinking to the floor as if the
      // person were silent.
      if (!live()) return;
      history = [...history.slice(1), clamp(GAIN * level(), FLOOR, 1)];
      draw(history);
    }, FRAME_MS);
    // A change of any dependency also lands here and begins a new history, so level and live need
    // a stable identity for the wave to scroll on.
    return () => clearInterval(timer);
  }, [active, still, level, live]);

  return (
    <div ref={wave} className={active ? "sv-v11-wave is-on" : "sv-v11-wave"} aria-hidden="true">
      {BARS.map((index) => (
        <i key={index} />
      ))}
    </div>
  );
}
