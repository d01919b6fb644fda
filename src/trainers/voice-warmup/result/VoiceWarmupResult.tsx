/*
 * Lays out a saved day from top to bottom: figures, hints, reflection, tip, course, history and
 * the buttons. It holds no state: the words come from helpers fed with the summary, and each press
 * goes out through a callback in the props. Blocks without data are left out.
 */
import { DayStats, WarmupCourse, WarmupHistory } from "../../../results/VoiceWarmupDay";
import type { VoiceResultProps } from "../../../results/views/drills/props";
import {
  firstBreathHint,
  isUnmeasured,
  streakLine,
  VOICE_SHARE_LABELS,
} from "../../../results/voice-warmup-words";
import { StreakFlame } from "../../../ui/brand/StreakFlame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { unmeasuredWarmupAdvice } from "../../../voice/feedback/trainer-focus";
import "../../../ui/patterns/Notice.css";
import "./VoiceWarmupResult.css";

/** The day's result in the classic look. */
export function VoiceWarmupResult(props: VoiceResultProps) {
  const { summary, shareState, reflection, onRepeat, onChangeMode } = props;
  const { today, yesterday, history } = summary;
  // A summary may come without a day, and then nothing is drawn. Past this line today can be read
  // without further checks.
  if (!today) return null;

  // Steers the notice, the tip and the weight of the buttons. Without measures "Repeat" is the
  // primary button and "Done" steps back to secondary. If onRepeat is absent too, "Done" stays
  // primary, so exactly one action button is primary in each case.
  const hasNoMeasures = isUnmeasured(today);
  const breathHint = firstBreathHint(today.breathingCycles);
  const streak = streakLine(summary.streakDays);
  // False on an unmeasured day, undefined when there is no tip; both leave the tip out. So the tip
  // and the notice about missing measures never stand together.
  const tip = !hasNoMeasures && summary.tip?.text;

  return (
    <div className="sv-warmup-result">
      <Card tone="raised">
        <DayStats today={today} yesterday={yesterday} />
      </Card>
      {breathHint && (
        <p className="sv-small">
          <BoundText text={breathHint} />
        </p>
      )}
      {streak && (
        <p className="sv-warmup-result__streak">
          <StreakFlame inline /> {streak}
        </p>
      )}
      {hasNoMeasures && (
        <p className="sv-notice">{`Нет измерений голоса. ${unmeasuredWarmupAdvice()}`}</p>
      )}
      {reflection}
      {tip && <p className="sv-notice is-hue">{tip}</p>}
      <Card>
        <WarmupCourse onOpenCourses={props.onOpenCourses} />
      </Card>
      {history && (
        <Card>
          <WarmupHistory history={history} />
        </Card>
      )}
      <div className="sv-warmup-result__actions">
        {onRepeat && (
          <Button variant={hasNoMeasures ? "primary" : "secondary"} full onClick={onRepeat}>
            {hasNoMeasures ? "Повторить с микрофоном" : "Повторить разминку"}
          </Button>
        )}
        {onChangeMode && (
          <Button variant="ghost" full onClick={onChangeMode}>
            Сменить формат
          </Button>
        )}
        <Button variant="secondary" full onClick={props.onShare}>
          {VOICE_SHARE_LABELS[shareState]}
        </Button>
        {shareState === "failed" && (
          <p className="sv-notice is-error" role="alert">
            Не удалось поделиться. Попробуйте ещё раз.
          </p>
        )}
        <Button
          variant={hasNoMeasures && onRepeat ? "secondary" : "primary"}
          full
          onClick={props.onDone}
        >
          Готово
        </Button>
      </div>
    </div>
  );
}
