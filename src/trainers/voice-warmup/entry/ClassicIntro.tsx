/*
 * Draws the intro from the day's summary and the chosen format, and keeps no state of its own.
 * Whether the day's limit is reached is worked out once and then steers the quota label, the card
 * and the start button together, so they can't disagree. Starting and changing the format are left
 * to the callbacks passed in.
 */
import { BREATH_RHYTHM, type VoiceWarmupState } from "../../../api/schemas/voice-warmup";
import { onThisDeviceRu } from "../../../core/host/kind";
import { DAY_LIMIT_NEXT, DAY_LIMIT_TITLE } from "../../../core/texts";
import { StreakFlame } from "../../../ui/brand/StreakFlame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { TrainerPage } from "../../framework/head/TrainerPage";
import type { VoiceWarmupFlowProps } from "../flow/props";
import { isDayLimitReached } from "../flow/warmup-state";
import { TextCard } from "../steps/TextCard";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import "./ClassicIntro.css";

/**
 * The summary may be null, for instance before the day is known. The page then still renders, with
 * no streak and no note about an earlier warm-up.
 */
export interface IntroProps {
  screen: VoiceWarmupFlowProps;
  summary: VoiceWarmupState | null;
  onStart: () => void;
}

/**
 * Shown on this page when today has a warm-up and the limit still leaves room for another.
 */
export const REPEAT_NOTE =
  "Можно повторить: цифры дня заменятся новыми, день практики останется одним.";

/**
 * Renders nothing when no callback is given, so a caller can place it without a check. The screen
 * passes none when the format is switched by the lever instead.
 */
export const FormatButton = ({ experience, onChangeExperience }: VoiceWarmupFlowProps) =>
  onChangeExperience && (
    <button type="button" className="sv-link" onClick={onChangeExperience}>
      {`${VOICE_WARMUP_COPY.formats[experience]} · сменить формат`}
    </button>
  );

/** The warm-up's own first page, where trainers have no shared entry. */
export function ClassicIntro({ screen, summary, onStart }: IntroProps) {
  // The limit goes before the repeat note: of the two cards at most one is shown, even when today
  // already has a warm-up.
  const isLimited = isDayLimitReached(summary);
  // A missing summary counts as 0 days. The streak line needs more than 0, and comparing gives a
  // boolean, so React doesn't print a bare zero.
  const streakDays = summary?.streakDays ?? 0;
  return (
    <TrainerPage
      trainer="voice_warmup"
      screen={screen}
      description={`Три шага по минуте: дыхание ${BREATH_RHYTHM}, резонанс «м-м-м» и диапазон. Звук остаётся ${onThisDeviceRu()} — сохраняются только цифры.`}
      quota={isLimited ? { label: DAY_LIMIT_TITLE, unlimited: false } : null}
    >
      <div className="sv-warmup-intro">
        <FormatButton {...screen} />
        {screen.experience === "game" && (
          <p className="sv-small">
            <BoundText text="Пройдите три шага и отметьте ощущение голоса. Измерения появятся только при достаточном сигнале микрофона." />
          </p>
        )}
        {isLimited && <TextCard title={DAY_LIMIT_TITLE} text={DAY_LIMIT_NEXT} />}
        {!isLimited && summary?.today && (
          <TextCard title="Сегодня уже была разминка" text={REPEAT_NOTE} />
        )}
        {streakDays > 0 && (
          <p className="sv-warmup-intro__streak">
            <StreakFlame inline /> {VOICE_WARMUP_COPY.daysInRow(streakDays)}
          </p>
        )}
        <Button size="lg" full disabled={isLimited} onClick={onStart}>
          {VOICE_WARMUP_COPY.start[screen.experience]}
        </Button>
        <p className="sv-small">
          <BoundText
            text={`Микрофон нужен только для второго и третьего шага: измеряем ровность и высоту голоса ${onThisDeviceRu()}. Запись не ведётся.`}
          />
        </p>
      </div>
    </TrainerPage>
  );
}
