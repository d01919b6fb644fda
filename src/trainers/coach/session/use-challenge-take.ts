/*
 * Turns a launched level challenge into a voice take on the coach screen. The launch names a
 * listener or a character, issuedChoice finds it in the catalog of the family, and the hook puts
 * the choice and the challenge into the session before it calls start.
 */
import {
  type ChallengeLaunch,
  useChallengeBeginning,
  useOwedChallenge,
} from "../../../ui/state/levels/challenge";
import { PERSUASION_CHARACTERS } from "../../framework/catalog/persuasion";
import { SELF_INTRO_SITUATIONS } from "../../framework/catalog/self-intro";
import type { CoachFamily } from "../family";
import { entrySettingOf, findSelfIntroChoice, type TextCoachChoice } from "../picker/choice";
import type { CoachSetup } from "./use-setup";

/** The listener or the character for whom the challenge is spoken. */
export function issuedChoice({ issued: [id = null] }: ChallengeLaunch, family: CoachFamily) {
  if (family.kind === "self") {
    const situation = SELF_INTRO_SITUATIONS.find(({ listeners }) => id && listeners.includes(id));
    return situation ? findSelfIntroChoice(situation.id, id) : null;
  }
  const character = PERSUASION_CHARACTERS.find((entry) => entry.id === id);
  return character ? ({ kind: "persuasion", character } satisfies TextCoachChoice) : null;
}

/** Begins the take of a level challenge, from the press that launched it. */
export function useChallengeTake(setup: CoachSetup, start: () => void): void {
  const { family, store, run, scenario, picks } = setup;
  // A launch mustn't break into a recording, a sending or a later stage.
  const isStill = run.stage === "draft" && run.mic === "idle" && !run.isSending;

  useChallengeBeginning(useOwedChallenge(family.trainer), isStill, (launch) => {
    const { attemptId, takeIds } = launch;
    const choice = issuedChoice(launch, family);
    const setting = entrySettingOf(choice);
    const [takeId] = takeIds;
    // Checked before anything is changed: an incomplete launch leaves the session as it was.
    if (!takeId || !choice || !setting) return;

    picks.choose(
      choice.kind === "self"
        ? [choice.situation.title, choice.listener.title]
        : [scenario.title, choice.character.title],
    );
    // The take id is kept with the run because useAnalysis compares it with the arriving take to
    // know that the verdict is due. Voice mode and the closed entry are also set before start.
    store.dispatch({ type: "challenge_changed", challenge: { takeId, attemptId, setting } });
    store.dispatch({ type: "mode_chosen", mode: "voice" });
    store.dispatch({ type: "set", change: { isEntryOpen: false } });
    start();
  });
}
