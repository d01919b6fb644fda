/*
 * Shows a new person the route of their first days as a numbered list whose first entry is for
 * today, with one button to go on. One flag from the owner picks both the first step and the
 * button's wording; the later steps are the same for everybody. The screen holds no state and
 * leaves the next move to the `onContinue` callback.
 */
import { type CSSProperties, useEffect } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { resolveArtFallback } from "../../ui/art-fallback";
import { LaunchMark } from "../../ui/boot/LaunchMark";
import { StreakFlame } from "../../ui/brand/StreakFlame";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { holdLightSystemBars } from "../../ui/state/system-bars";
import "../../ui/kit/Card.css";
import "../../onboarding/shared/PathStations.css";
import "./first-run.css";

interface PathStep {
  /**
   * Also the React key in the list, so the titles of the steps shown together have to differ.
   */
  title: string;
  text: string;
  art: string;
  /**
   * Only a step that has this draws the extra line with the badge and its condition.
   */
  reward?: { title: string; condition: string; art: string };
}

const FIRST_MINUTE: PathStep = {
  title: "Первая минута",
  text: "Расскажите о себе — получите первый разбор речи",
  art: "/firstrun/first-minute.webp",
  reward: {
    title: "Первая минута",
    condition: "запишите речь от минуты",
    art: "/achievements/mascot-v1/first_minute.webp",
  },
};
const FIRST_PRACTICE: PathStep = {
  title: "Первая практика",
  text: "Короткое упражнение на сегодня",
  art: "/trainers/modes/practice_day.webp",
};
/**
 * Shown in this order after today's step, whichever that is.
 */
const LATER_STEPS: PathStep[] = [
  {
    title: "Ответ без подготовки",
    text: "«Экспромт»: вопрос, минута на ответ, разбор",
    art: "/trainers/modes/impromptu.webp",
  },
  {
    title: "Мысль по порядку",
    text: "«Пересказ»: ответ с началом, серединой и концом",
    art: "/trainers/modes/retell.webp",
  },
  {
    title: "Голос, который слышно",
    text: "«Голос и дыхание»: разминка перед речью",
    art: "/trainers/modes/voice_warmup.webp",
  },
];

interface FirstRunPathScreenProps {
  /**
   * True puts the first minute at the head of the route, false the first practice. The button's
   * text follows the same flag, so the two can't disagree.
   */
  firstMinute: boolean;
  onContinue: () => void;
}

/** What the first days hold, and what is for today. */
export function FirstRunPathScreen({ firstMinute, onContinue }: FirstRunPathScreenProps) {
  // The short arrow form hands the function's return value to React as the cleanup. With braces
  // and no `return` it would be dropped, and nothing would be undone when the screen leaves. The
  // empty list makes it run once per mount.
  useEffect(() => holdLightSystemBars(), []);
  // One step for today and three later ones, so four in all. Whatever comes first here is marked
  // as today's, because `Step` goes by position.
  const steps = [firstMinute ? FIRST_MINUTE : FIRST_PRACTICE, ...LATER_STEPS];

  function goOn() {
    // The button has its own haptic turned off, so one tap is felt once, with the strength chosen
    // here.
    hapticImpact("medium");
    onContinue();
  }
  return (
    <DetailFrame
      className="sv-native-path"
      bar={
        <div className="sv-native-path__stage">
          <LaunchMark />
          <img
            src={resolveArtFallback("/trainers/mascot-v1/persuasion.webp")}
            alt=""
            width={120}
            height={120}
          />
        </div>
      }
      eyebrow="Стартовый маршрут"
      title="Ваш путь к уверенной речи"
      lead="С этого маршрута начинают все. Первый шаг — сегодня, он займёт минуту."
      action={
        <Button full size="lg" haptic={false} onClick={goOn}>
          {firstMinute ? "Начать первую минуту" : "Перейти к первой практике"}
        </Button>
      }
    >
      <p className="sv-native-path__streak">
        <StreakFlame inline /> Серия начнётся сегодня
      </p>
      <ol className="sv-card sv-card-raised sv-stations">
        {steps.map((step, index) => (
          <Step key={step.title} step={step} index={index} />
        ))}
      </ol>
    </DetailFrame>
  );
}

function Step({ step: { title, text, art, reward }, index }: { step: PathStep; index: number }) {
  // Position alone decides the badge and `aria-current`. The index also reaches the stylesheet as
  // `--i`, counted from 0.
  const isToday = index === 0;
  return (
    <li style={{ "--i": index } as CSSProperties} aria-current={isToday ? "step" : undefined}>
      <span className="sv-stations__art">
        <img src={art} alt="" width={52} height={52} />
      </span>
      <span className="sv-stations__text">
        <b>{title}</b>
        <small>
          <BoundText text={text} />
        </small>
        {reward && (
          <span className="sv-native-path__reward">
            <img src={reward.art} alt="" width={24} height={24} />
            <span>
              <BoundText text={`Почти ваше: «${reward.title}» — ${reward.condition}`} />
            </span>
          </span>
        )}
      </span>
      {isToday && <span className="sv-native-path__today">Сегодня</span>}
    </li>
  );
}
