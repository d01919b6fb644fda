/*
 * Shows what stands before the warm-up's first step and turns a press there into a start. One
 * switch picks between the classic entry and the shared one. The shared one then takes one of two
 * shapes, depending on whether the screen hands over `onSwitchExperience`. In both, the entry's
 * picked values go to `choice.choose` and then `onStart` moves the run on; with the lever, that
 * pair first passes through `gameIntro.play` as a callback. A reached day limit disables the start
 * in either shape.
 */
import { useState } from "react";
import { BREATH_RHYTHM } from "../../../api/schemas/voice-warmup";
import { onThisDeviceRu } from "../../../core/host/kind";
import { DAY_LIMIT_TEXT } from "../../../core/texts";
import { BoundText } from "../../../ui/kit/BoundText";
import { useTrainerEntryV2 } from "../../../ui/switches/trainer-looks";
import "../../../ui/frames/Frame.css";
import type { EntryFact, EntryV3Props, TrainerEntryProps } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { voiceIntroScene } from "../../framework/intro/scenes";
import type { GameIntroController } from "../../framework/intro/use-game-intro";
import { isDayLimitReached } from "../flow/warmup-state";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import { ClassicIntro, FormatButton, type IntroProps, REPEAT_NOTE } from "./ClassicIntro";
import { openPracticeExercise, resonanceTopic, voicePracticeSections } from "./practice-library";
import type { ResonanceChoice } from "./use-resonance-choice";

const FACTS: EntryFact[] = [
  { icon: "clock", text: "3 минуты" },
  { icon: "mic", text: "на 2 и 3 шаге" },
];

const DONE_TODAY = "Сегодня разминка уже была.";

interface WarmupIntroProps extends IntroProps {
  /**
   * Created by the flow, not here: the second step reads the exercise from it and the save reads
   * its request, so a pick outlives this entry.
   */
  choice: ResonanceChoice;
  /**
   * Its `node` is drawn by the flow beside the page, so the scene doesn't depend on this component
   * staying mounted.
   */
  gameIntro: GameIntroController;
}

/** What stands before the three steps, in whichever entry is switched on. */
export const WarmupIntro = (props: WarmupIntroProps) =>
  useTrainerEntryV2() ? <SharedEntry {...props} /> : <ClassicIntro {...props} />;

function SharedEntry({ screen, summary, choice, gameIntro, onStart }: WarmupIntroProps) {
  const { experience, onSwitchExperience } = screen;
  // Just the id is kept. It is looked up and checked against the level again on each render, so a
  // locked id opens nothing.
  const [topicId, setTopicId] = useState<string | null>(null);
  const isGame = experience === "game";
  const isLimited = isDayLimitReached(summary);

  // The limit goes before the repeat note: with a warm-up done today and nothing remaining, just
  // the limit text shows. While the summary is still null there is neither, and the start is
  // enabled.
  const repeatText = summary?.today ? `${DONE_TODAY} ${REPEAT_NOTE}` : null;
  const noticeText = isLimited ? DAY_LIMIT_TEXT : repeatText;
  const notice = noticeText && (
    <p className="sv-small" role="status">
      <BoundText text={isLimited ? DAY_LIMIT_TEXT : DONE_TODAY} />{" "}
      {!isLimited && (
        <span className="sv-goes-next">
          <BoundText text={REPEAT_NOTE} />
        </span>
      )}
    </p>
  );
  // A streak of 0 gives undefined, the same as no summary, so no "0 days in a row" appears.
  const loot = summary?.streakDays ? VOICE_WARMUP_COPY.daysInRow(summary.streakDays) : undefined;
  const hint = isGame ? "3 шага · после трёх шагов отметьте своё ощущение" : "3 шага";
  const startLabel = VOICE_WARMUP_COPY.start[experience];
  const actionOf = (label: string, onClick: (values: string[]) => void) => ({
    label,
    onClick,
    disabled: isLimited,
  });

  function startWith(values: string[]) {
    choice.choose(values);
    onStart();
  }

  // A game gets a scene for the picked exercise, practice gets null. The choice and the start sit
  // inside the callback, so they happen together when `play` calls it.
  function startFromEntry(values: string[]) {
    const scene = isGame ? voiceIntroScene({ exercise: values[0] ?? null }) : null;
    gameIntro.play(scene, () => startWith(values), undefined, { startOnLeave: true });
  }

  // In practice there is no action until an exercise is open. Its title is then sent as the single
  // value, in the form `choose` expects, so both formats end in the same lookup.
  function withLever(onExperience: EntryV3Props["onExperience"]): Partial<TrainerEntryProps> {
    const opened = openPracticeExercise(topicId, choice.level);
    const practiceAction = opened && actionOf(startLabel, () => startFromEntry([opened.title]));
    return {
      draw: choice.draw,
      notice,
      // A short screen has room for one of the two above the action.
      loot: notice ? <span className="sv-goes-next">{loot}</span> : loot,
      hint,
      action: isGame ? actionOf("Начать", startFromEntry) : (practiceAction ?? undefined),
      v3: {
        experience,
        onExperience,
        game: { fromDraw: { kinds: ["cover"] } },
        practice: {
          sections: voicePracticeSections(choice.level),
          onOpen: (_, itemId) => setTopicId(itemId),
          // Clearing the id takes the topic and the start button away together, as both come from
          // `opened`.
          onClose: () => setTopicId(null),
          topic: opened && resonanceTopic(opened),
        },
      },
    };
  }

  function withoutLever(): Partial<TrainerEntryProps> {
    const top = (
      <>
        <FormatButton {...screen} />
        {isGame && (
          <p className="sv-small">
            <BoundText text="Испытание: пройдите три шага и отметьте, как ощущается голос. Ровность и диапазон увидите только если микрофон соберёт достаточно данных." />
          </p>
        )}
      </>
    );
    // Without the lever the start goes straight to `startWith`, with no scene before it.
    const action = actionOf(startLabel, startWith);
    if (choice.on) return { top, action, draw: choice.draw, library: choice.library, notice, hint };
    // Here there is no reel either, so `choose` stores nothing and the second step keeps the
    // default exercise.
    return {
      top,
      action,
      loot,
      today: {
        label: "Три шага по минуте",
        body: `Дыхание ${BREATH_RHYTHM} → «м-м-м» → диапазон`,
        task: noticeText,
      },
      hint: `Микрофон нужен только на втором и третьем шаге: меряем ровность и высоту голоса ${onThisDeviceRu()}. Запись не ведётся.`,
    };
  }

  return (
    <TrainerEntry
      trainer="voice_warmup"
      accessToken={screen.accessToken}
      onBack={screen.onBack}
      showHelp={screen.showHelp}
      facts={FACTS}
      more={[
        {
          label: "Курс «Ларимонт»",
          line: "Уроки про дыхание, резонанс и подачу",
          art: "courses",
          onClick: screen.onOpenCourses,
        },
      ]}
      {...(onSwitchExperience ? withLever(onSwitchExperience) : withoutLever())}
    />
  );
}
