import { useEffect, useRef, useState } from "react";
import type { UsageCounters } from "../../api/trainers/usage";
import { motionReduced } from "../../core/device/motion";
import { runDeferred } from "../../core/run-deferred";
import { useStore } from "../../core/store";
import { lateScreen } from "../../ui/lazy/late-screen";
import { T10Skeleton } from "./chrome/T10Skeleton";
import { T10Step, useT10StepMotion } from "./chrome/T10Step";
import { createT10Run, type T10RunSetup, t10StepKey } from "./run/run";
import { T10Welcome } from "./welcome/T10Welcome";

/** It brings the recorder and the coach's calls, which the welcome doesn't wait for. */
const loadRun = () => import("./run/T10Run");
const T10Run = lateScreen(loadRun, "T10Run", { Placeholder: T10Skeleton });

interface FirstRunT10HostProps extends T10RunSetup {
  /** Who comes back, or can't record, may put the run off. */
  leavable: boolean;
  weekSchedule?: UsageCounters["schedule"];
}

/** The first run in which a newcomer speaks twice and sees the difference. */
export function FirstRunT10Host({ leavable, weekSchedule, ...setup }: FirstRunT10HostProps) {
  const latest = useRef(setup);
  latest.current = setup;
  const [run] = useState(() => createT10Run(() => latest.current));
  const [still] = useState(() => motionReduced());
  const { screen, micRefused } = useStore(run.state);

  const step = useT10StepMotion(
    t10StepKey(screen),
    screen,
    // The screens after the first take bring their own motion.
    (_, to) => (to === "result" ? "none" : run.lastMotion()),
    screen === "welcome",
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each screen
  useEffect(() => {
    run.screenShown();
    runDeferred(() => void preloadRun());
  }, [screen]);

  const { platform, accessToken, accountId, replay } = setup;
  const mayLeave = leavable && !replay && (run.isResumed || micRefused);
  const onLater = mayLeave ? run.finish : undefined;

  if (screen !== "welcome") {
    const context = { run, platform, accessToken, accountId, replay, still, weekSchedule };
    return <T10Run context={context} step={step} onLater={onLater} />;
  }
  return (
    <T10Step step={step} still={still}>
      <T10Welcome
        platform={platform}
        still={still}
        track={run.track}
        onStart={() => run.dispatch({ type: "start" })}
        onLater={onLater}
      />
    </T10Step>
  );
}

/** All of it at once, so that a network that dies on the way finds the screens here. */
async function preloadRun() {
  if (await T10Run.preload()) await (await loadRun()).preloadT10Screens();
}
