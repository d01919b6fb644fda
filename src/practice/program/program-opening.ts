/*
 * Works out the state in which the program screen opens, and on the way does what the person came
 * back for: ticking a step, taking in a repeated minute or building a program. `openProgramAt`
 * follows just one of these paths, in a fixed order, and a plain load is both the last path and
 * the fallback of some others. Refused requests become states for the screen instead of
 * rejections.
 */
import {
  buildProgram,
  completeProgramStep,
  getProgram,
  repeatProgramDay,
} from "../../api/practice/program";
import { PROGRAM_COPY } from "../../api/practice/program-copy";
import type { Program, ProgramComparison } from "../../api/schemas/program";
import { isApiError } from "../../core/api/errors";
import { hapticNotify } from "../../core/bridge/haptics";
import { track } from "../../core/telemetry/queue";
import {
  type ProgramEntry,
  type ProgramStepRef,
  takeProgramStep,
} from "../../ui/state/practice/program-requests";
import { isProgramFinished } from "./program-view";

export interface ReadyProgram {
  stage: "ready";
  program: Program;
  /** The day that something has just happened on. */
  day?: number;
  comparison?: ProgramComparison;
}

export type ProgramScreenState =
  | ReadyProgram
  | { stage: "empty"; reason: "none" | "no_analysis" }
  | { stage: "error"; message: string };

const NO_PROGRAM: ProgramScreenState = { stage: "empty", reason: "none" };

/** What the screen does as it opens: it ticks the step that was open, or else follows its entry. */
export async function openProgramAt(
  token: string,
  entry: ProgramEntry | null,
  onBuilding: () => void,
): Promise<ProgramScreenState> {
  // Comes before the entry, so a waiting step wins over a repeat or a build, and the entry isn't
  // followed in that call even if the tick fails.
  const step = takeProgramStep();
  // A failed tick is not shown as an error: the program is loaded as it stands, with the step
  // still open.
  if (step) return finishStep(token, step).catch(() => loadProgram(token));
  if (entry?.repeatDone) return takeInRepeat(token, entry.repeatDone).catch(loadFailure);
  if (!entry?.buildFromSessionId) return loadProgram(token);

  try {
    const { program } = await getProgram(token);
    // A running program is shown as it is. Only a missing or finished one lets the build go on.
    if (program && !isProgramFinished(program)) return shown(program);
  } catch (error) {
    // Stops here, because without an answer it isn't known whether a program is running.
    return loadFailure(error);
  }
  onBuilding();
  return build(token, entry.buildFromSessionId, entry.source);
}

/**
 * `loadFailure` is the second argument of `then`, so it turns a failed request into a state and
 * the promise still resolves.
 */
export const loadProgram = (token: string): Promise<ProgramScreenState> =>
  getProgram(token).then(({ program }) => shown(program), loadFailure);

const shown = (program: Program | null): ProgramScreenState =>
  program ? { stage: "ready", program } : NO_PROGRAM;

/**
 * A feature that is switched off looks like having no program; other failures show the load error.
 */
const loadFailure = (error: unknown): ProgramScreenState =>
  isApiError(error, { status: 404, code: "FEATURE_DISABLED" })
    ? NO_PROGRAM
    : { stage: "error", message: PROGRAM_COPY.loadError };

const dayOf = ({ days }: Program, number: number) => days.find(({ day }) => day === number);

async function finishStep(
  token: string,
  { day, index }: ProgramStepRef,
): Promise<ProgramScreenState> {
  const { program, dayCompleted } = await completeProgramStep(token, day, index);
  // Ticking a step that doesn't finish the day gives no vibration and no event.
  if (dayCompleted) {
    hapticNotify("success");
    track("program_day_complete", { day: String(day), kind: dayOf(program, day)?.kind ?? "steps" });
  }
  return { stage: "ready", program, day };
}

async function takeInRepeat(
  token: string,
  { day, sessionId }: { day: number; sessionId: string },
): Promise<ProgramScreenState> {
  const { program, comparison } = await repeatProgramDay(token, day, sessionId);
  // The event depends on the day's state in the returned program, so a repeat that leaves the day
  // undone isn't counted.
  if (dayOf(program, day)?.state === "done")
    track("program_day_complete", { day: String(day), kind: "repeat" });
  return { stage: "ready", program, day, comparison };
}

async function build(
  token: string,
  sessionId: string,
  source: string,
): Promise<ProgramScreenState> {
  try {
    const program = await buildProgram(token, sessionId);
    track("program_build", { source, focus: program.focus.join(":") });
    hapticNotify("success");
    return shown(program);
  } catch (error) {
    // Must come before the check for 409 alone, which matches this error too and would go looking
    // for a program instead of asking for a first minute.
    if (isApiError(error, { status: 409, code: "PROGRAM_NO_ANALYSIS" }))
      return { stage: "empty", reason: "no_analysis" };
    // Another device may have been quicker.
    const existing = isApiError(error, { status: 409 }) ? await loadProgram(token) : null;
    // If that load finds nothing or fails, the person sees the build error and not the state of
    // the load.
    return existing?.stage === "ready"
      ? existing
      : { stage: "error", message: PROGRAM_COPY.buildError };
  }
}
