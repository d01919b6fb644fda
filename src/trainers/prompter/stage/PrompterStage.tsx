/*
 * Puts one reading on the screen and wires its parts: the rail, the scrolling text, the play bar,
 * the settings sheet and the countdown. Once the text element is mounted, a mover is made for it
 * and handed to `useReading`, which drives the motion and tells the active paragraph. Presses come
 * back here as callbacks, which act on the reading and hide the controls. Letter size, theme, flip
 * and mirror reach the page as classes on the section, while their values stay in `reader`.
 */
import { useCallback, useLayoutEffect, useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { useMotionMoment } from "../../../ui/switches/switches";
import { PrompterCountdown } from "../../framework/PrompterCountdown";
import { SpeechFollowControl } from "../follow/FollowPieces";
import type { ReadingOutcome } from "../session/round";
import type { ReadingText } from "../texts/reading-text";
import type { PrompterTextView } from "../texts/text-views";
import { FlipHint } from "./FlipHint";
import { PrompterPlayBar } from "./PrompterPlayBar";
import { PrompterRail } from "./PrompterRail";
import { PrompterSettingsSheet } from "./PrompterSettingsSheet";
import { PrompterText, pressable } from "./PrompterText";
import { createTextMover, type TextMover } from "./text-mover";
import { useControls } from "./use-controls";
import type { Reader } from "./use-reader";
import { useReading } from "./use-reading";
import "./PrompterStage.css";

interface PrompterStageProps {
  text: ReadingText;
  view: PrompterTextView;
  reader: Reader;
  /**
   * False gives the rail no theses, so its jump button and panel are left out.
   */
  hasTheses: boolean;
  onFinish: (outcome: ReadingOutcome) => void;
  onEdit: () => void;
  onBack?: () => void;
}

/** The prompter itself, for one reading of one text. */
export function PrompterStage({
  text,
  view,
  reader,
  hasTheses,
  onFinish,
  onEdit,
  onBack,
}: PrompterStageProps) {
  const { speed, settings, isFollowing } = reader;
  // Null on the first render, as the text element exists only after it; `useReading` has to take
  // that.
  const [mover, setMover] = useState<TextMover | null>(null);
  // One value for both, so the sheet and the countdown can't be open together.
  const [over, setOver] = useState<"settings" | "countdown" | null>(null);
  const hasRichCountdown = useMotionMoment("countdown");
  const reading = useReading({ text, mover, speed, isFollowing, onFinish });
  const controls = useControls(reading.motion === "playing");

  // Must keep its identity: a new function on each render would make React attach the ref again,
  // set a new mover and so render without end. The null React passes on detaching is ignored. The
  // parent element is the scroller.
  const attachText = useCallback((element: HTMLElement | null) => {
    if (element?.parentElement) setMover(createTextMover(element.parentElement, element));
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the paddings depend on the letters' size
  useLayoutEffect(() => mover?.keepPaddings(), [mover, settings.font]);

  function pause() {
    reading.stop();
    controls.hide();
  }

  function pressPlay() {
    if (reading.motion === "playing") return pause();
    controls.hide();
    hapticImpact("light");
    // The countdown comes only while there is no progress; going on after a pause starts scrolling
    // at once. With the countdown, scrolling waits for its `onDone`.
    if (settings.countdown && !reading.hasProgress()) setOver("countdown");
    else reading.startAutoScroll();
  }

  function toggleFollow() {
    reading.follow.feelToggle();
    // Stops the motion whichever way following is switched, before the new mode is set.
    pause();
    reader.setFollowing(!isFollowing);
  }

  const theses = {
    count: text.paragraphs.length,
    active: reading.activeParagraph,
    // Theses and paragraphs share an index from 0: the rail's button "3" jumps to index 2. Hiding
    // comes after the rail's own `controls.show` for that click.
    onJump(index: number) {
      reading.jumpToParagraph(index);
      controls.hide();
    },
  };

  return (
    <section
      className={classNames(
        "sv-prompter",
        `sv-prompter--${settings.font}`,
        reader.isDark && "is-dark",
        reader.isFlipped && "is-flipped",
        settings.mirror && "is-mirrored",
        isFollowing && "is-following",
        controls.areHidden && "is-bare",
      )}
      data-hue="speech-structure"
    >
      <h1 className="sv-prompter__brand">Sanvel</h1>
      {reading.motion === "tooShort" && (
        <p className="sv-prompter__notice" role="status">
          Текст слишком короткий для автопрокрутки — нажмите «Завершить чтение».
        </p>
      )}
      <FlipHint onFlip={() => reader.setFlipped(true)} />
      <div className="sv-prompter__area">
        <PrompterRail
          reader={reader}
          controls={controls}
          theses={hasTheses ? theses : null}
          isSettingsOpen={over === "settings"}
          onSettings={() => {
            // Reading is stopped before the sheet opens, and closing the sheet doesn't start it
            // again.
            pause();
            setOver("settings");
          }}
          onEdit={onEdit}
          onBack={onBack}
        />
        <div className="sv-prompter__stage">
          <div className="sv-prompter__guide" />
          {/* biome-ignore lint/a11y: `pressable` gives it its role and its keys */}
          <div
            className="sv-prompter__scroller"
            aria-label="Показать или скрыть панель управления"
            onScroll={reading.noteScroll}
            {...pressable(controls.toggle)}
          >
            <div ref={attachText} className="sv-prompter__text">
              <PrompterText
                paragraphs={text.paragraphs}
                view={view}
                active={reading.activeParagraph}
                followed={reading.follow.view}
                onSkip={reading.follow.skip}
              />
            </div>
          </div>
        </div>
      </div>
      <PrompterPlayBar
        text={text}
        reading={reading}
        followControl={
          <SpeechFollowControl
            status={reader.followStatus}
            follow={isFollowing}
            onToggle={toggleFollow}
          />
        }
        onPlay={pressPlay}
        onRestart={() => {
          reading.restartReading();
          controls.hide();
        }}
      />
      <PrompterSettingsSheet
        open={over === "settings"}
        onClose={() => setOver(null)}
        speed={speed}
        onSpeedChange={reader.changeSpeed}
        settings={settings}
        onSettingsChange={reader.changeSettings}
      />
      {over === "countdown" && (
        <PrompterCountdown
          premium={hasRichCountdown}
          onCancel={() => setOver(null)}
          onDone={() => {
            // Takes the countdown off before the start; cancelling it also closes it, but starts
            // nothing.
            setOver(null);
            reading.startAutoScroll();
          }}
        />
      )}
    </section>
  );
}
