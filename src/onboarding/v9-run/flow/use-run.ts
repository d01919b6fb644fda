import { useState } from "react";
import { motionReduced } from "../../../core/device/motion";
import { localStorageOrNull } from "../../../core/storage";
import { createStore, useStore } from "../../../core/store";
import type { FirstRunQuizAnswers } from "../../shared/answers";
import type { FirstRunPlatform } from "../../shared/run-platform";
import {
  createV9FirstRunState,
  loadV9FirstRunState,
  reduceV9FirstRun,
  resumeV9FirstRunState,
  saveV9FirstRunState,
  type V9FirstRunAction,
} from "../../shared/v9-state";
import { createRunReports } from "./run-reports";

export interface RunSetup {
  platform: FirstRunPlatform;
  accountId: string;
  accessToken: string;
  replay: boolean;
  reoffer: boolean;
  guest: boolean;
  /** The wow look wins over v11, and v11 over the plain one. */
  wow?: { consentInMicSheet: boolean };
  v11: boolean;
  pushAsk: boolean;
  /** Each undefined while its experiment is not set up. */
  helloSkip?: boolean;
  quiz?: boolean;
  /** Asks a guest to sign in; false keeps the run where it is. */
  beforeContinue?: () => Promise<boolean>;
  onFinish: (end: { answers: FirstRunQuizAnswers }) => void;
  onExit?: () => void;
}

export type Run = ReturnType<typeof useRun>;

/** Where the run stands. It goes on from there after a reload, but for a replay. */
export function useRun(setup: RunSetup) {
  const [{ store, ...run }] = useState(() => openRun(setup));
  return { ...setup, ...run, state: useStore(store) };
}

function openRun({ platform, accountId, replay, reoffer, wow, v11, helloSkip, quiz }: RunSetup) {
  const storage = replay ? null : localStorageOrNull();
  const kept = loadV9FirstRunState(accountId, storage);
  // Offered once more, it begins anew.
  const saved = reoffer && kept?.stage === "done" ? null : kept;
  const store = createStore(
    saved ? resumeV9FirstRunState(saved) : createV9FirstRunState(Date.now()),
  );

  function dispatch(action: V9FirstRunAction) {
    const next = reduceV9FirstRun(store.get(), action);
    if (next === store.get()) return;
    saveV9FirstRunState(accountId, next, storage);
    store.set(next);
  }

  const look: "wow" | "v11" | "v9" = wow ? "wow" : v11 ? "v11" : "v9";
  const quizFlag = look === "v11" ? quiz : undefined;
  const { startedAt } = store.get();
  return {
    store,
    dispatch,
    /** For whoever has waited for something. */
    currentStage: () => store.get().stage,
    look,
    quizFlag,
    /** Three questions in place of one. */
    quizSteps: look === "wow" || quizFlag === true,
    still: motionReduced(),
    resumed: saved !== null,
    entry: reoffer ? "reoffer" : saved ? "resume" : "start",
    report: createRunReports({ platform, replay, look, helloSkip, quizFlag, startedAt }),
  };
}
