/*
 * Picks the screen for the current stage of the first run and lays the messages sheet and the
 * award ceremony over it. The hooks for the push ask, the reminder offer and the ceremony are
 * called here, above the switch, so their state outlives the change from one screen to the next.
 * The run's stage drives the choice, and the screens answer through the callbacks they are given.
 * The ceremony keeps its own small state and opens over the stage where it is due.
 */
import { useEffect, useState } from "react";
import { V9AnalysisWait } from "../../first-take/V9AnalysisWait";
import { V11MessagesSheet } from "../../shared/MessagesSheet";
import { LightPlaceholder } from "../../shared/Placeholders";
import {
  type LookProps,
  quizProps,
  roleProps,
  useGreeting,
  useMessages,
  usePath,
} from "../flow/screen-props";
import { ROLE_TITLE_ID } from "../RoleQuestion";
import { FirstRunQuizV11, QUIZ_TITLE_ID } from "./FirstRunQuizV11";
import { usePushAsk, useReminderAsk } from "./use-phone-asks";
import { V11AchievementCeremony } from "./V11AchievementCeremony";
import { V11HelloScreen } from "./V11HelloScreen";
import { V11PathScreen } from "./V11PathScreen";
import { V11RemindersScreen } from "./V11RemindersScreen";
import { RESULT_TITLE_ID, V11ResultScreen } from "./V11ResultScreen";
import { V11RoleScreen } from "./V11RoleScreen";
import { V11SpeakScreen } from "./V11SpeakScreen";

export function V11Look(props: LookProps) {
  const { run, phrase, award } = props;
  const { platform, still } = run;
  const greeting = useGreeting(props);
  const push = usePushAsk(run);
  const reminders = useReminderAsk(run);
  // True once a reminder offer has loaded and the push ask has not been answered in this run; an
  // answered push ask means the hour was already dealt with.
  const path = usePath(props, Boolean(reminders) && !push.isHandled);
  const messages = useMessages(run);
  const ceremony = useCeremony(props);

  function screen() {
    switch (run.state.stage) {
      case "hello":
        return <V11HelloScreen {...greeting} />;
      case "speak":
        return <V11SpeakScreen {...phrase.speak} platform={platform} still={still} />;
      case "analyzing":
        return <V9AnalysisWait {...phrase.wait} />;
      case "result":
        return (
          <V11ResultScreen
            {...phrase.result}
            platform={platform}
            still={still}
            covered={ceremony.isOpen}
            onContinue={push.leaveResult}
          />
        );
      // The push screen is falsy until the ask is known to be available, so nothing is drawn here
      // meanwhile; the hook leaves this stage by itself when the answer is no.
      case "push_ask":
        return push.screen && <V11RemindersScreen {...push.screen} phraseDone={phrase.isDone} />;
      case "role":
        if (run.quizSteps) return <FirstRunQuizV11 {...quizProps(props)} />;
        return <V11RoleScreen {...roleProps(props)} />;
      case "path":
      case "messages":
        return <V11PathScreen {...path} />;
      case "reminders":
        // Covers both the wait for the offer and the moment before the hook moves past a null one.
        if (!reminders) return <LightPlaceholder />;
        return <V11RemindersScreen {...reminders} phraseDone={phrase.isDone} />;
      default:
        return null;
    }
  }

  return (
    <>
      {screen()}
      {messages && <V11MessagesSheet {...messages} />}
      {ceremony.isOpen && award.reward && (
        <V11AchievementCeremony
          platform={platform}
          reward={award.reward}
          still={still}
          onDone={ceremony.close}
        />
      )}
    </>
  );
}

/** The result is read first; after a sign-in, the word that the day is saved. */
const AFTER_RESULT_MS = 1500;
const AFTER_SIGN_IN_MS = 3800;

/**
 * Goes from ahead to open to over and never back, so the award is shown at most once while this
 * look stays mounted.
 */
function useCeremony({ run, award }: LookProps) {
  const [stage, setStage] = useState<"ahead" | "open" | "over">("ahead");
  const place = award.isFromGuest ? "role" : "result";
  const isDue = stage === "ahead" && award.reward !== null && run.state.stage === place;
  // The wait after a sign-in, 3800 ms, holds even when still is set; otherwise still opens the
  // ceremony with no delay and the usual wait is 1500 ms.
  const delayMs = award.isFromGuest ? AFTER_SIGN_IN_MS : run.still ? 0 : AFTER_RESULT_MS;

  // Leaving the stage before the time is up cancels the timer but keeps the stage at ahead, so a
  // return starts the full wait again.
  useEffect(() => {
    if (!isDue) return undefined;
    const timer = setTimeout(() => setStage("open"), delayMs);
    return () => clearTimeout(timer);
  }, [isDue, delayMs]);

  // Focus goes to the title of the screen beneath, so that keyboard and screen reader users carry
  // on from there. The frame's delay lets the closing render come first, and a title that is not
  // in the page is passed over.
  function close() {
    setStage("over");
    const questionId = run.quizSteps ? QUIZ_TITLE_ID : ROLE_TITLE_ID;
    const titleId = place === "role" ? questionId : RESULT_TITLE_ID;
    requestAnimationFrame(() => document.getElementById(titleId)?.focus({ preventScroll: true }));
  }
  return { isOpen: stage === "open", close };
}
