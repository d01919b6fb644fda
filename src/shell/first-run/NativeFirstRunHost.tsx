/*
 * Takes a person through two screens on the first run and keeps the stage reached in storage,
 * under the account id. The stage goes from trajectory to setup to done, and the microphone's
 * answer waits in state until done hands it to onFinish. A step is stored before it is shown, so a
 * later mount begins at the same screen.
 */
import { useEffect, useRef, useState } from "react";
import { asRecord, oneOf } from "../../api/readers";
import type { PermissionState } from "../../core/host/native-permissions";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { completeFirstRun } from "../../onboarding/shared/complete-run";
import { FirstRunPathScreen } from "./FirstRunPathScreen";
import { FirstRunSetupScreen } from "./FirstRunSetupScreen";

export interface NativeFirstRunHostProps {
  accessToken: string;
  accountId: string;
  firstMinute: boolean;
  followVoice: boolean;
  onFinish: (result: { microphone: PermissionState | null }) => void;
}

const STAGES = ["trajectory", "setup", "done"] as const;
type Stage = (typeof STAGES)[number];

const NATIVE_START_ONBOARDING_VERSION = "onboarding-ios-start-v1";

const stageKey = (accountId: string) => `sanvel.native.first-run.v1:${accountId}`;
/**
 * An account with no stored stage starts at trajectory.
 */
const readStage = (accountId: string): Stage =>
  readStoredJson(stageKey(accountId), (stored) => oneOf(asRecord(stored).stage, STAGES)) ??
  "trajectory";

/** Where the phone's app begins for somebody who has signed in for the first time. */
export function NativeFirstRunHost(props: NativeFirstRunHostProps) {
  const { accessToken, accountId, firstMinute, followVoice, onFinish } = props;
  const [stage, setStage] = useState(() => readStage(accountId));
  const [microphone, setMicrophone] = useState<PermissionState | null>(null);
  // The effect below runs again whenever microphone or onFinish changes, for example when the
  // parent passes a new function. The ref keeps it from reporting the same run twice.
  const isFinished = useRef(false);

  function goOn(next: Stage) {
    writeStoredJson(stageKey(accountId), { stage: next });
    setStage(next);
  }
  useEffect(() => {
    if (stage !== "done" || isFinished.current) return;
    isFinished.current = true;
    // Nobody waits for the server: the next start asks it whether it knows.
    void completeFirstRun(accessToken, NATIVE_START_ONBOARDING_VERSION, {});
    // The answer isn't stored with the stage: a mount that starts at done passes null here.
    onFinish({ microphone });
  }, [stage, accessToken, microphone, onFinish]);

  if (stage === "trajectory") {
    return <FirstRunPathScreen firstMinute={firstMinute} onContinue={() => goOn("setup")} />;
  }
  return (
    stage === "setup" && (
      <FirstRunSetupScreen
        followVoice={followVoice}
        onMicrophone={setMicrophone}
        onContinue={() => goOn("done")}
      />
    )
  );
}
