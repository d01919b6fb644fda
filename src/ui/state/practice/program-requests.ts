import { asRecord } from "../../../api/readers";
import { readStoredJson, sessionStorageOrNull, writeStoredJson } from "../../../core/storage";
import { createStore, onAccountChange } from "../../../core/store";

/** What other screens ask of the program, and what it keeps while one of its steps is open. */

const OPEN_EVENT = "sanvel:program:open";

/** How the program was opened, and what it has to do first. */
export interface ProgramEntry {
  source: "first_minute" | "repeat" | "profile";
  /** The minute to make a program from. */
  buildFromSessionId?: string;
  /** A minute that was said again for this day. */
  repeatDone?: { day: number; sessionId: string };
}

export function openProgram(detail: ProgramEntry): void {
  window.dispatchEvent(new CustomEvent(OPEN_EVENT, { detail }));
}

export function onProgramOpen(listener: (detail: ProgramEntry) => void): () => void {
  const pass = (event: Event) => {
    const { detail } = event as CustomEvent<unknown>;
    if (typeof detail === "object" && detail) listener(detail as ProgramEntry);
  };
  window.addEventListener(OPEN_EVENT, pass);
  return () => window.removeEventListener(OPEN_EVENT, pass);
}

const repeat = createStore<{ day: number } | null>(null);

/** A day of the program is to be recorded once more. */
export const setProgramRepeat = (day: number): void => repeat.set({ day });
export const readProgramRepeat = repeat.get;
export const clearProgramRepeat = (): void => repeat.set(null);

onAccountChange(clearProgramRepeat);

export interface ProgramStepRef {
  programId: string;
  day: number;
  index: number;
}

const STEP_KEY = "sanvel.program.step.v1";

export const saveProgramStep = (step: ProgramStepRef): void =>
  void writeStoredJson(STEP_KEY, step, sessionStorageOrNull());

/** The step that was open. Given out once, so that it is gone on with at most once. */
export function takeProgramStep(): ProgramStepRef | null {
  const storage = sessionStorageOrNull();
  const { programId, day, index } = readStoredJson(STEP_KEY, asRecord, storage);
  writeStoredJson(STEP_KEY, null, storage);
  if (typeof programId !== "string") return null;
  return isInteger(day) && isInteger(index) ? { programId, day, index } : null;
}

const isInteger = (value: unknown): value is number => Number.isInteger(value);
