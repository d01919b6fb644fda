import { useEffect, useEffectEvent, useState } from "react";
import { IMPROMPTU_MAX_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import type { TrainerUiSettings } from "../../../api/trainers/trainer-ui-settings";
import type { UsageCounters } from "../../../api/trainers/usage";
import { useLiveState } from "../../../core/live-reducer";
import { readStoredText, writeStoredText } from "../../../core/storage";
import { readStoredToggle, writeStoredToggle } from "../../../ui/kit/stored-toggle";
import { quotaRingState } from "../../framework/quota";
import { impromptuAnalysisAvailability, isImpromptuAnalysisOn } from "../analysis/rules";
import type { Round } from "./round";
import { isEntryPhase } from "./state";

const RECORD_KEY = "sanvel.impromptu.record";

interface AnalysisSwitchOptions {
  round: Round;
  trainerUi: TrainerUiSettings;
  isEnabled: boolean;
  /** The server has said that it analyses none. */
  isRefused: boolean;
  usage: UsageCounters | null;
  isChallenge: boolean;
  isSecondTake: boolean;
}

/**
 * Whether rounds are analysed and recorded. An analysed round stays one until it is over, whatever is
 * switched meanwhile; it is always recorded, and its speech lasts a minute.
 */
export function useAnalysisSwitch({
  round,
  trainerUi,
  isEnabled,
  isRefused,
  usage,
  isChallenge,
  isSecondTake,
}: AnalysisSwitchOptions) {
  const [isWanted, setWanted] = useState(() => readStoredToggle("sanvel.impromptu.ai", true));
  const [keepsHistory, keepHistory] = useState(() =>
    readStoredToggle("sanvel.impromptu.history", true),
  );
  const [recordsAnswer, recordAnswer] = useState(() => readStoredText(RECORD_KEY) === "1");
  const [isArmed, armed] = useLiveState(() => false);

  const canRecord = trainerUi.record;
  const availability = impromptuAnalysisAvailability({ isEnabled, canRecord, isRefused });
  const ring = usage && quotaRingState(usage.counters.impromptu);
  const isCounterSpent = ring?.blocked ?? false;
  const rules = { availability, isWanted, isChallenge, isCounterSpent };
  const isOn = isImpromptuAnalysisOn({ ...rules, isSecondTake });
  const isInForce = isEntryPhase(round.state.phase) ? isOn : isArmed;
  const recordsAnyway = canRecord && recordsAnswer;

  function follow(isAnalysed: boolean) {
    const seconds = isAnalysed ? IMPROMPTU_MAX_ANALYSIS_SEC : null;
    round.dispatch({ type: "capture_preference", enabled: isAnalysed || recordsAnyway });
    round.dispatch({ type: "speak_cap", seconds });
  }
  const followSwitches = useEffectEvent(follow);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a round that was called off is unarmed, the next one may be analysed
  useEffect(() => followSwitches(isInForce), [isInForce, isArmed, recordsAnyway]);

  return {
    availability,
    isOn,
    /** As it will be for a second attempt, which costs nothing. */
    isOnForSecondTake: isImpromptuAnalysisOn({ ...rules, isSecondTake: true }),
    isInForce,
    isArmed,
    isArmedNow: armed.get,
    /** Decides for the round that begins. */
    arm(isAnalysed: boolean) {
      armed.set(isAnalysed);
      follow(isAnalysed);
    },
    ring,
    /** False: the counter is spent, and the switch stays off. */
    setOn(isNowOn: boolean): boolean {
      if (isNowOn && isCounterSpent && !isSecondTake) return false;
      setWanted(isNowOn);
      writeStoredToggle("sanvel.impromptu.ai", isNowOn);
      return true;
    },
    leaveOff: () => setWanted(false),
    recordsAnyway,
    recordsAnswer,
    setRecordsAnswer(isNowOn: boolean) {
      recordAnswer(isNowOn);
      writeStoredText(RECORD_KEY, isNowOn ? "1" : "0");
    },
    keepsHistory,
    setKeepsHistory(isNowOn: boolean) {
      keepHistory(isNowOn);
      writeStoredToggle("sanvel.impromptu.history", isNowOn);
    },
  };
}
