/*
 * Draws the screen that the run's state names and turns what the person does into actions. The
 * store in `context.run` holds the answers and the current screen: a handler dispatches, the store
 * changes, and this component draws again. The first take and its microphone come from
 * `useTakeOne`, which is shared by the situation, record, text and analysis screens. The hooks run
 * whatever the screen, so the take's state is not tied to one screen being drawn.
 */
import { useEffect, useState } from "react";
import { messengerWebApp } from "../../../core/host/platform";
import { useStore } from "../../../core/store";
import type { RoleKey } from "../../shared/answers";
import { WowAnalysis } from "../../wow/wow-screens";
import { T10After } from "../after/T10After";
import { T10Step, type T10StepMotion } from "../chrome/T10Step";
import { useTypedText } from "../take/typed-take";
import type { T10Context } from "./run";
import {
  T10GoalScreen,
  T10HowToScreen,
  T10MicOffScreen,
  T10NameScreen,
  T10ProblemsScreen,
  T10RecordScreen,
  T10RoleScreen,
  T10SituationScreen,
  T10StartScreen,
  T10TextTakeScreen,
} from "./screens";
import { useTakeOne } from "./use-take-one";

export { preloadT10Screens } from "./screens";

/** The pick is seen for this long before the next question comes. */
const T10_ROLE_ADVANCE_MS = 180;

interface T10RunProps {
  context: T10Context;
  step: T10StepMotion;
  onLater?: () => void;
}

/** The run after its welcome: the questions, take 1, and then what follows it. */
export function T10Run({ context, step, onLater }: T10RunProps) {
  const { run, platform, still } = context;
  const { dispatch } = run;
  const state = useStore(run.state);
  const first = useTakeOne(context);
  const { take, mic } = first;
  const { text, type } = useTypedText(context, 1);
  // Read once per mount, so the suggested name can't change under the person's hands.
  const [profileName] = useState(messengerFirstName);
  const pickRole = useRolePick(context, state.screen === "role");

  const next = () => dispatch({ type: "next" });
  const back = () => dispatch({ type: "back" });
  const page = { platform, still, onBack: back };
  // Skipping a question is the same action as going on; the answer just stays as it is.
  const question = { ...page, onNext: next, onSkip: next };

  function acceptName() {
    // Null means the field was never touched, so the suggested name shown in it is stored before
    // moving on. A cleared field is "" and not null, so the suggestion isn't put back against the
    // person's wish.
    if (state.name === null && profileName) dispatch({ type: "name", name: profileName });
    next();
  }

  // Called as a plain function and not used as a component. A component defined in here would be a
  // new type on each render, and React would remount the screen, losing the focus of the text
  // fields.
  function drawScreen() {
    const { situation } = state;
    switch (state.screen) {
      case "name":
        // `??` and not `||`: an emptied field must stay empty instead of filling with the profile
        // name again.
        return (
          <T10NameScreen
            {...page}
            name={state.name ?? profileName}
            fromTelegram={profileName !== ""}
            onChange={(name) => dispatch({ type: "name", name })}
            onNext={acceptName}
          />
        );
      case "role":
        return (
          <T10RoleScreen {...question} name={state.name} role={state.role} onPick={pickRole} />
        );
      case "problems":
        return (
          <T10ProblemsScreen
            {...question}
            problems={state.problems}
            onToggle={(key) => dispatch({ type: "problem", key })}
          />
        );
      case "goal":
        return (
          <T10GoalScreen
            {...question}
            situation={situation}
            weekDays={state.weekDays}
            onSituation={(key) => dispatch({ type: "situation", situation: key })}
            onWeekDays={(weekDays) => dispatch({ type: "week_days", weekDays })}
          />
        );
      case "howto":
        return <T10HowToScreen {...question} />;
      // Both states draw the situation screen, and "intro" adds the start screen to it, so the
      // situation remains in place behind the start.
      case "situation":
      case "intro":
        return (
          <>
            <T10SituationScreen
              {...page}
              situation={situation}
              starting={mic.starting}
              onRecord={first.askForMic}
              onText={first.switchToText}
              onLater={onLater}
            />
            {state.screen === "intro" && (
              <T10StartScreen situation={situation} onStart={first.record} onCancel={first.close} />
            )}
          </>
        );
      case "record":
        return (
          <T10RecordScreen
            platform={platform}
            still={still}
            attempt={1}
            situation={situation}
            take={take}
            mic={mic}
            onRecord={first.record}
            onText={first.switchToText}
            onClose={first.close}
          />
        );
      case "text":
        // A failed send shows its message as the notice beside the text, which is kept so it can
        // be sent again.
        return (
          <T10TextTakeScreen
            {...page}
            attempt={1}
            text={text}
            notice={take.failure?.message}
            onChange={type}
            onSubmit={() => take.sendText(text)}
          />
        );
      case "analysis":
        // The screen counts as ready once there is a result, not when the take is sent. Skipping
        // and leaving both finish the whole run, while `onDone` goes on to the result.
        return (
          <WowAnalysis
            still={still}
            startedAt={take.waitStartedAt}
            isAsked={take.isAsked}
            ready={first.result !== null}
            reward={null}
            features={take.features}
            isWritten={take.isWritten}
            isUnkept={take.isUnkept}
            failure={take.failure}
            onResend={take.resend}
            onRetake={first.retake}
            onSkip={run.finish}
            onLeave={run.finish}
            onDone={first.showResult}
          />
        );
      case "result":
        return <T10After context={context} firstTake={first.result} reward={first.reward} />;
      // States without a screen here, such as the welcome, draw nothing.
      default:
        return null;
    }
  }

  // The microphone sheet stands outside `T10Step`, whose content is mounted anew when the step's
  // key changes, so the sheet isn't remounted with it.
  return (
    <>
      <T10Step step={step} still={still}>
        {drawScreen()}
      </T10Step>
      {mic.isSheetOpen && (
        <T10MicOffScreen
          host={mic.host}
          onText={first.switchToText}
          onRetry={first.retryMic}
          onClose={mic.closeSheet}
        />
      )}
    </>
  );
}

/**
 * Outside a messenger, or without a user, the chain gives undefined and the result is "". The type
 * check covers a host that sends something other than a string.
 */
function messengerFirstName(): string {
  const name = messengerWebApp()?.initDataUnsafe?.user?.first_name;
  return typeof name === "string" ? name.trim() : "";
}

/** A role moves on by itself. Another pick waits anew; leaving the screen calls the wait off. */
function useRolePick({ run }: T10Context, isShown: boolean) {
  // A mutable holder that lasts between renders; changing its timer doesn't cause a render.
  const [wait] = useState<{ timer?: ReturnType<typeof setTimeout> }>({});
  // The cleanup reads the timer when it runs, so it clears the latest one. Without it, a pick
  // followed by a quick skip would send a second "next" and jump over the problems.
  useEffect(() => (isShown ? () => clearTimeout(wait.timer) : undefined), [isShown, wait]);

  // The role is stored first so that its tile is marked during the wait. Taps at 0 and 100 ms give
  // one "next", at 280 ms, with the second role kept.
  return (role: RoleKey) => {
    run.dispatch({ type: "role", role });
    clearTimeout(wait.timer);
    wait.timer = setTimeout(() => run.dispatch({ type: "next" }), T10_ROLE_ADVANCE_MS);
  };
}
