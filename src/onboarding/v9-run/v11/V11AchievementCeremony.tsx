/*
 * Plays an award as a timed run of phases inside a dialog. One phase counter drives it all: timers
 * raise it, it becomes the has-phase classes, and it decides when the sparks appear and when the
 * dialog is final. A skip jumps the counter to the end, and finishing hands control back through
 * onDone.
 */
import { useEffect, useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import { AchievementReveal } from "../../../ui/brand/AchievementReveal";
import { RewardBurst } from "../../../ui/brand/RewardBurst";
import { classNames } from "../../../ui/class-names";
import { playRewardSound } from "../../../ui/sound/cues";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { AwardStage, CeremonyDialog } from "../../shared/CeremonyDialog";
import type { FirstReward } from "../../shared/first-progress";
import { type FirstRunPlatform, useLightBarsOnShell } from "../../shared/run-platform";
import "./V11AchievementCeremony.css";

const CEREMONY_PHASE_MS = [80, 700, 1350, 1900, 2450, 2900, 3400] as const;
const FINAL = CEREMONY_PHASE_MS.length;
/** The award is lit, with sparks and the sound. */
const LIT = 4;

interface V11AchievementCeremonyProps {
  platform: FirstRunPlatform;
  reward: FirstReward;
  still: boolean;
  onDone: () => void;
}

export function V11AchievementCeremony(props: V11AchievementCeremonyProps) {
  const { platform, reward, still, onDone } = props;
  useLightBarsOnShell(platform);
  // With still set, the first render already shows the final phase, so nothing is seen to move.
  const [phase, setPhase] = useState(still ? FINAL : 0);

  useEffect(() => {
    hapticNotify("success");
    const sound = () => playRewardSound(readTrainerPrefs().soundEnabled);
    // The sound shares the delay at index 3, 1900 ms, with the step that raises the phase to 4,
    // which is LIT. Math.max keeps a late timer from undoing a skip: at phase 7 the 700 ms timer
    // proposes 2 and 7 stays.
    const timers = [
      setTimeout(sound, still ? 0 : CEREMONY_PHASE_MS[3]),
      ...CEREMONY_PHASE_MS.map((ms, index) =>
        setTimeout(() => setPhase((reached) => Math.max(reached, index + 1)), ms),
      ),
    ];
    return () => timers.forEach(clearTimeout);
  }, [still]);

  // Classes add up rather than replace one another: phase 3 gives has-phase-1, has-phase-2 and
  // has-phase-3.
  const reached = CEREMONY_PHASE_MS.slice(0, phase).map((_, index) => `has-phase-${index + 1}`);
  return (
    <CeremonyDialog
      className={classNames("sv-v11-ceremony", ...reached)}
      label={`Новое достижение: ${reward.title}`}
      isFinal={phase === FINAL}
      escape="finishes"
      action="Продолжить"
      hint="Коснитесь, чтобы пропустить"
      onSkip={() => setPhase(FINAL)}
      onFinish={onDone}
    >
      <div className="sv-ceremony-words">
        <AwardStage>
          {phase >= LIT && !still && <RewardBurst seed={reward.code.length} />}
          <AchievementReveal code={reward.code} unlocked />
        </AwardStage>
        <span className="sv-eyebrow">Новое достижение</span>
        <h2>{reward.title}</h2>
        <p>Уже в профиле, среди ваших наград.</p>
      </div>
    </CeremonyDialog>
  );
}
