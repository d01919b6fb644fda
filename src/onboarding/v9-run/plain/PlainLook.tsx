/*
 * Picks the screen for the run's current stage in the plain look and feeds it from the shared
 * props. Presses end in the run's dispatch, and a new stage brings the next screen.
 */
import { V9AnalysisWait } from "../../first-take/V9AnalysisWait";
import { V9MessagesSheet } from "../../shared/MessagesSheet";
import {
  type LookProps,
  roleProps,
  useGreeting,
  useMessages,
  usePastGuestSave,
  usePath,
} from "../flow/screen-props";
import { V9Hello, V9Path, V9Result, V9Role, V9Speak } from "./PlainScreens";

export function PlainLook(props: LookProps) {
  const { run, phrase } = props;
  // The hooks stand above the switch because React needs them called in the same order whatever
  // the stage.
  const greeting = useGreeting(props);
  const path = usePath(props);
  const messages = useMessages(run);
  const pastGuestSave = usePastGuestSave(run);
  // No stay handler is given, so a guest who declines to sign in simply remains on the result.
  const leaveResult = () => pastGuestSave(() => run.dispatch({ type: "result_continue" }));

  switch (run.state.stage) {
    case "hello":
      return <V9Hello {...greeting} />;
    case "speak":
      return <V9Speak {...phrase.speak} />;
    case "analyzing":
      return <V9AnalysisWait {...phrase.wait} />;
    case "result":
      return <V9Result {...phrase.result} onContinue={leaveResult} />;
    case "role":
      return <V9Role {...roleProps(props)} />;
    // Both stages share one branch, so the path stays mounted beneath the sheet.
    case "path":
    case "messages":
      return (
        <>
          <V9Path {...path} />
          {messages && <V9MessagesSheet onDone={messages.onDone} />}
        </>
      );
    default:
      return null;
  }
}
