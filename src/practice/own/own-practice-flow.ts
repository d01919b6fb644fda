import {
  errorText,
  getPracticeCatalog,
  getPracticeRun,
  type MyPracticeCatalog,
  type MyPracticeEvent,
  type MyPracticeRun,
  type MyPracticeVerdict,
  newEvent,
  PracticeError,
  sendPracticeEvent,
  startPractice,
} from "../../api/practice/own-practice";
import { type HeldSession, settleInSession } from "../../core/session/hold-session";
import { createStore } from "../../core/store";
import {
  clearAcknowledgedDraft,
  readPending,
  readSelection,
  writePending,
  writeSelection,
} from "./own-storage";

interface OwnPracticeState {
  catalog: MyPracticeCatalog | null;
  /** Without one the catalog shows. */
  run: MyPracticeRun | null;
  /** Blocks the run's step until the server has confirmed it. */
  pending: MyPracticeEvent | null;
  isBusy: boolean;
  error: string | null;
}

/** Gives the run as the server has confirmed it, or null. */
export type Submit = (
  type: MyPracticeEvent["type"],
  value?: unknown,
  selfReport?: MyPracticeVerdict,
) => Promise<MyPracticeRun | null>;

const LINK_IS_GONE = "Сохранённая практика по ссылке недоступна. Выберите своё занятие ниже.";
/** An event that was answered like this can never be applied. */
const FINAL_REFUSALS = [400, 403, 404];

/** Null for a run that the catalog doesn't list. */
async function loadSavedPractice(token: string, { runs }: MyPracticeCatalog, runId: string | null) {
  const listed = runs.find(({ id }) => id === runId);
  return listed ? (await getPracticeRun(token, listed.id)).run : null;
}

/** The catalog, the open run and its outbox. Every event is on the device before it is sent. */
export function createOwnPractice(token: string, linkedRunId?: string | null) {
  const state = createStore<OwnPracticeState>({
    catalog: null,
    run: null,
    pending: null,
    isBusy: false,
    error: null,
  });
  const change = (changes: Partial<OwnPracticeState>) => state.set({ ...state.get(), ...changes });
  let requestedRunId = linkedRunId;

  /** One call at a time: a second press meanwhile does nothing. */
  async function alone<Result>(
    work: (sameSession: HeldSession) => Promise<Result>,
  ): Promise<Result | null> {
    if (state.get().isBusy) return null;
    change({ isBusy: true, error: null });
    const end = await settleInSession(token, work);
    change({ isBusy: false, ...(end?.stage === "failed" && { error: errorText(end.error) }) });
    return end?.stage === "ready" ? end.data : null;
  }

  function show(run: MyPracticeRun) {
    writeSelection(run.id);
    change({ run, pending: readPending(run.id) });
  }

  function keepPending(runId: string, pending: MyPracticeEvent | null) {
    writePending(runId, pending);
    change({ pending });
  }

  const load = () =>
    alone(async (sameSession) => {
      const catalog = sameSession(await getPracticeCatalog(token));
      change({ catalog, run: null, pending: null });
      if (!catalog.enabled) return;

      const wantedId = requestedRunId || readSelection();
      const run = sameSession(await loadSavedPractice(token, catalog, wantedId));
      if (run) {
        show(run);
        requestedRunId = null;
      } else if (requestedRunId) change({ error: LINK_IS_GONE });
    });

  const send = (runId: string, event: MyPracticeEvent) =>
    alone(async (sameSession) => {
      try {
        const { run } = sameSession(await sendPracticeEvent(token, runId, event));
        clearAcknowledgedDraft(runId, event);
        change({ run });
        keepPending(runId, null);
        return run;
      } catch (error) {
        if (error instanceof PracticeError && FINAL_REFUSALS.includes(error.status))
          keepPending(runId, null);
        throw error;
      }
    });

  const submit: Submit = async (...action) => {
    const { run, pending, isBusy } = state.get();
    if (!run || pending || isBusy) return null;
    const event = newEvent(run, ...action);
    keepPending(run.id, event);
    return send(run.id, event);
  };

  return {
    state,
    load,
    submit,
    start: (scenarioId: string) =>
      alone(async (sameSession) => show(sameSession(await startPractice(token, scenarioId)).run)),
    open: (runId: string) =>
      alone(async (sameSession) => show(sameSession(await getPracticeRun(token, runId)).run)),

    /** Under the same id, by which the server applies it once. */
    async resend() {
      const { run, pending } = state.get();
      if (run && pending) await send(run.id, pending);
    },

    refresh: () =>
      alone(async (sameSession) => {
        const { run: shown, pending } = state.get();
        if (!shown) return;
        const { run } = sameSession(await getPracticeRun(token, shown.id));
        change({ run });
        if (pending && run.revision > pending.revision) keepPending(run.id, null);
      }),

    /** An unconfirmed event stays with its run. */
    async chooseAnother() {
      requestedRunId = null;
      writeSelection(null);
      change({ run: null, pending: null });
      await load();
    },
  };
}
