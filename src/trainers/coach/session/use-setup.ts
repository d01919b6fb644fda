/*
 * Assembles what a coach session stands on: the looks, the store of the run, the situations on
 * offer and the one in use. The level gate narrows the family's scenarios to the offered list, the
 * run's scenarioId picks from that list, and an effect writes the pick back to the store when the
 * two differ. The reading, the take and the usage hooks accept the returned object, so this hook
 * has to run before them.
 */
import { useLayoutEffect, useMemo, useState } from "react";
import { scenarioSpeechLimitSec } from "../../../api/trainers/trainer-constants";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useStore } from "../../../core/store";
import { playStepSound } from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";
import { useOwedChallenge } from "../../../ui/state/levels/challenge";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import {
  useResultsUnified,
  useResultV3,
  useSecondAttemptCoach,
  useSelfIntroB10,
  useTrainerEntryV2,
  useTrainerLevelGatesV2,
  useTrainerResultV2,
  useTrainerRoundV11,
} from "../../../ui/switches/trainer-looks";
import { persuasionMinLevel } from "../../framework/catalog/persuasion";
import { useTrainerLevel } from "../../framework/entry/trainer-level";
import { shownTrainerLevel } from "../../levels/locks";
import { familyOf } from "../family";
import { useTextCoachChoice } from "../picker/use-text-coach-choice";
import type { TextCoachSessionProps } from "../props";
import { SELF_INTRO_SCENARIO, type TextCoachScenario } from "../scenarios";
import { scenarioAsOf } from "./request";
import { createRunStore } from "./run-store";

function useLooks() {
  const round = useTrainerRoundV11();
  // Read into a constant first: a hook call placed after || would be skipped whenever the left
  // side is true, and React needs the same hooks on each render.
  const thirdResult = useResultV3();
  const result = useTrainerResultV2() || thirdResult;
  return {
    entry: useTrainerEntryV2(),
    round,
    selfIntroStage: useSelfIntroB10() && round,
    result,
    thirdResult,
    unified: useResultsUnified() && result,
    stepHints: useSecondAttemptCoach(),
  };
}

export type CoachLooks = ReturnType<typeof useLooks>;

/** What the take, the request and the views all stand on: the run, its task and its looks. */
export function useSetup(props: TextCoachSessionProps) {
  const { accessToken, initialScenarioId } = props;
  const family = familyOf(props.lockScenario);
  const all: readonly TextCoachScenario[] = family.scenarios;
  const isChallenged = useOwedChallenge(family.trainer) !== null;
  // The store is created for the first render and then kept, so a later change of props or of
  // isChallenged does not start another run.
  const [store] = useState(() => createRunStore(props, isChallenged));
  const run = useStore(store.state);
  const [hasSound] = useState(() => readTrainerPrefs().soundEnabled);

  const level = useTrainerLevel("situation", accessToken);
  const hasGates = useTrainerLevelGatesV2() && family.kind === "persuasion";
  const gateLevel = shownTrainerLevel("situation", level, hasGates);
  const linkId = all.find(({ id }) => id === initialScenarioId)?.id ?? null;
  // A null gateLevel lets everything through. At gate level 2 a situation that needs level 3 drops
  // out, unless it is the linked one or the one the run keeps open.
  const offered = useMemo(
    () =>
      all.filter(
        ({ id }) =>
          gateLevel === null ||
          persuasionMinLevel(id) <= gateLevel ||
          id === linkId ||
          id === run.keptOpenId,
      ),
    [all, gateLevel, linkId, run.keptOpenId],
  );
  const listed =
    offered.find(({ id }) => id === run.scenarioId) ?? offered[0] ?? SELF_INTRO_SCENARIO;
  // The render already uses the listed situation, and the store follows before the browser paints.
  // Once the ids agree nothing more is dispatched, which is what ends the cycle.
  useLayoutEffect(() => {
    if (listed.id !== run.scenarioId)
      store.dispatch({ type: "set", change: { scenarioId: listed.id } });
  }, [store, listed.id, run.scenarioId]);
  const scenario = useMemo(
    () => scenarioAsOf(listed, run.origin?.kind === "repeat" ? run.origin : null),
    [listed, run.origin],
  );

  const picks = useTextCoachChoice({
    family,
    accessToken,
    scenarios: offered,
    situationGates: gateLevel !== null,
    currentTitle: scenario.title,
    initialChoice: props.initialPracticeChoice ?? null,
    v3: props.onSwitchExperience !== undefined,
  });

  function tapFeedback() {
    // Read from the store and not from the render, so a tap just after recording began is already
    // silent and puts no sound into the take.
    if (store.get().mic === "recording") return;
    unlockUiAudio();
    playStepSound(hasSound);
    hapticImpact("light");
  }

  return {
    props,
    family,
    looks: useLooks(),
    store,
    run,
    scenario,
    limitSec: scenarioSpeechLimitSec(scenario.id),
    offered,
    linkId,
    picks,
    hasSound,
    tapFeedback,
  };
}

export type CoachSetup = ReturnType<typeof useSetup>;
