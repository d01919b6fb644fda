/*
 * Decides which screen somebody sees: the question of game or practice, a picker, or the running
 * session. The exported component turns the token and the scenario lock into a React key, and the
 * inner one holds the decision. It combines the experience from a hook with two states of its own,
 * a chosen start and a kept rewrite; while one of the three calls for a session, the pickers stay
 * hidden. Pickers report back through begin, choose and askAgain, which change that state and so
 * lead to the next screen.
 */
import { useState } from "react";
import { tokenSubject } from "../../core/token-subject";
import { useWaitingChallenge } from "../../ui/state/levels/challenge";
import type { TrainerExperience } from "../framework/entry/props";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { useRootBack } from "../framework/use-root-back";
import { familyOf } from "./family";
import { ExperienceQuestion, PersuasionForm, SelfIntroLibrary } from "./picker/ClassicPickers";
import type { PracticeStart } from "./picker/choice";
import { TextCoachPracticeEntry } from "./picker/TextCoachPracticeEntry";
import { comesFromHistory, type TextCoachScreenProps } from "./props";
import { REWRITE_DRAFTS } from "./rewrite-draft";
import { keptRewriteOf } from "./session/run-store";
import { issuedChoice } from "./session/use-challenge-take";
import { TextCoachSession } from "./views/TextCoachSession";

/** Self-presentation and persuasion. Another account finds nothing of the one before. */
export function TextCoachScreen(props: TextCoachScreenProps) {
  // Without a readable subject the token itself stands for the account, so a changed token then
  // remounts the picker, too.
  const account = tokenSubject(props.accessToken) ?? props.accessToken;
  return <TextCoachPicker key={`${account}:${familyOf(props.lockScenario).trainer}`} {...props} />;
}

/** Settles how somebody practises: a game draws the situation, in practice they pick it first. */
function TextCoachPicker(props: TextCoachScreenProps) {
  const { accessToken, onBack, showHelp = true } = props;
  const family = familyOf(props.lockScenario);
  const isContinued = comesFromHistory(props);
  const { hasLever, experience, ...memory } = useTrainerExperience(
    accessToken,
    family.trainer,
    isContinued ? "game" : null,
  );
  const [start, setStart] = useState<PracticeStart | null>(null);
  const challenge = useWaitingChallenge(family.trainer);
  // Also in practice the new version that somebody was writing opens again by itself.
  const [isKept, setKept] = useState(() => keptRewriteOf(props, challenge !== null) !== null);
  // A game needs no start. In practice the session opens after a pick or for a kept rewrite.
  const hasSession = experience === "game" || start !== null || isKept;

  // Begun from the list of practice, a challenge needs a session, too.
  const issued = challenge && !hasSession ? issuedChoice(challenge, family) : null;
  // Setting state while rendering is allowed here because it ends by itself: with start set,
  // hasSession is true and issued becomes null on the next pass.
  if (issued) setStart({ choice: issued });

  function begin(next: PracticeStart) {
    REWRITE_DRAFTS[family.trainer].save(null);
    setStart(next);
  }
  // Both have to be reset, as either one alone would keep hasSession true.
  function leaveSession() {
    setStart(null);
    setKept(false);
  }
  function choose(next: TrainerExperience) {
    leaveSession();
    memory.choose(next);
  }
  function askAgain() {
    leaveSession();
    memory.askAgain();
  }

  // Stands above the early returns because hooks must run on every render. During a session
  // nothing is registered from here; the session gets onRegisterBackHandler through the spread
  // props.
  useRootBack(
    hasSession ? undefined : props.onRegisterBackHandler,
    experience === "practice" && !hasLever ? askAgain : onBack,
  );

  if (hasSession) {
    // The key remounts the session for another scenario or experience. A start with only a choice
    // has no scenarioId, so in practice its key is "practice:".
    return (
      <TextCoachSession
        key={`${experience}:${start?.scenarioId ?? ""}`}
        {...props}
        initialScenarioId={start?.scenarioId ?? props.initialScenarioId}
        initialPracticeChoice={start?.choice}
        initialRole={start?.role}
        onChangeMode={!isContinued && !hasLever ? askAgain : undefined}
        onSwitchExperience={!isContinued && hasLever && !start ? choose : undefined}
      />
    );
  }
  if (!experience) return <ExperienceQuestion family={family} onChoose={choose} onBack={onBack} />;

  const picker = { accessToken, onBack, onStart: begin };
  if (hasLever) {
    return (
      <TextCoachPracticeEntry
        {...picker}
        family={family}
        showHelp={showHelp}
        onExperience={choose}
      />
    );
  }
  const Classic = family.kind === "self" ? SelfIntroLibrary : PersuasionForm;
  return <Classic {...picker} onChangeMode={askAgain} />;
}
