/*
 * Keeps the state of the talks screen in one store and holds the rules for moving between its
 * views. A talk goes from the list, by way of an age question where needed, to the intro, the run,
 * its result and the next step. Every change of view passes through `show`, whose counter lets
 * slow answers find out that their view was left. Catalog and hooks are loaded beside this and
 * don't change the view.
 */
import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import type {
  DialogCatalog,
  DialogEarlyEnd,
  DialogRun,
  DialogScenario,
  DialogTrainerKey,
} from "../../api/schemas/dialogs";
import type { ManipulationTactic } from "../../api/schemas/manipulation-tactic";
import { settleInSession } from "../../core/session/hold-session";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";
import { createStore } from "../../core/store";
import {
  fetchDialogHooks,
  fetchDialogsCatalog,
  replayDialogRun,
  startDialogRun,
} from "./dialogs-api";
import { beginConversation } from "./model/conversation";
import { type DialogErrorKind, dialogsErrorKind } from "./model/failures";
import {
  type DialogMemory,
  INITIAL_DIALOG_MEMORY,
  readDialogMemory,
  storeDialogMemory,
} from "./model/memory";
import type { TrainerScenario } from "./model/scenarios";

export interface EarlyEnd {
  reason: DialogEarlyEnd;
  turn: number;
}

/**
 * Code below tells the views apart by `"scenario" in view` and `"run" in view`, so a field of
 * either name added to another view would let it pass those checks.
 */
type DialogsView =
  | { name: "home" }
  /** `next` opens once the person has said that they are of age. */
  | { name: "adult"; next: TrainerScenario | null }
  | ({ name: "intro"; declined: boolean; error: DialogErrorKind | null } & TrainerScenario)
  | ({ name: "run" | "result"; run: DialogRun } & TrainerScenario)
  | ({ name: "next"; run: DialogRun; score: number; early: EarlyEnd | null } & TrainerScenario);

export type CatalogState = "loading" | "ready" | "disabled" | "failed";

interface DialogsState {
  view: DialogsView;
  catalog: DialogCatalog | null;
  catalogState: CatalogState;
  /** What the run in the view remembers. */
  memory: DialogMemory;
  relationsAdult: boolean;
  hookCard: ManipulationTactic | null;
  /** By code. */
  hooks: Record<string, ManipulationTactic>;
  /** A run is about to begin. */
  busy: boolean;
}

const ADULT_KEY = "sanvel.dialogs.relationsAdult";
const HOME: DialogsView = { name: "home" };

/** What the screen of the talks shows, and the ways between its views. The token is renewed meanwhile. */
export function createDialogsSession(getToken: () => string) {
  // The age answer is read once, here, for the account signed in at that moment; only the stored
  // text "1" counts as a yes.
  const store = createStore<DialogsState>({
    view: HOME,
    catalog: null,
    catalogState: "loading",
    memory: INITIAL_DIALOG_MEMORY,
    relationsAdult: readStoredText(accountScopedKey(ADULT_KEY)) === "1",
    hookCard: null,
    hooks: {},
    busy: false,
  });
  // Numbers the catalog requests, so that the latest one wins.
  let catalogTurn = 0;
  let hasAskedForHooks = false;
  /** What was begun in a view that has been left opens nothing any more. */
  let visit = 0;

  const update = (change: Partial<DialogsState>) => store.set({ ...store.get(), ...change });
  // The token is read again when the work begins, so a renewed one is used if the getter has it by
  // then.
  const call = <T>(work: (token: string) => Promise<T>) =>
    settleInSession(getToken(), () => work(getToken()));

  // Also clears `busy`, so leaving a view frees the next one even while the old request is still
  // running.
  function show(view: DialogsView) {
    visit += 1;
    update({ view, busy: false });
  }

  async function loadCatalog() {
    const turn = ++catalogTurn;
    const end = await call(fetchDialogsCatalog);
    // With two loads under way, the first holds turn 1 while the counter stands at 2, so its
    // answer is dropped even if it comes last.
    if (!end || turn !== catalogTurn) return;
    if (end.stage === "ready") update({ catalog: end.data, catalogState: "ready" });
    else {
      // A failure changes only the state; a catalog loaded earlier stays in the store.
      const isDisabled = dialogsErrorKind(end.error) === "disabled";
      update({ catalogState: isDisabled ? "disabled" : "failed" });
    }
  }

  function retryCatalog() {
    update({ catalogState: "loading" });
    void loadCatalog();
  }

  function goHome() {
    show(HOME);
    // The state isn't put back to "loading", unlike on a retry, so a list already shown stays
    // while it is refreshed.
    void loadCatalog();
  }

  /** False when there is nothing to go back from: the screen itself is left. */
  function goBack(): boolean {
    // An open card is closed before the view is left: with a card over a run, the first step back
    // closes it, the second goes home, and the third returns false.
    const { hookCard, view } = store.get();
    if (hookCard) update({ hookCard: null });
    else if (view.name !== "home") goHome();
    else return false;
    return true;
  }

  function openScenario(trainer: DialogTrainerKey, scenario: DialogScenario) {
    const next = { trainer, scenario };
    const needsAdult = trainer === "relations" && !store.get().relationsAdult;
    if (needsAdult) show({ name: "adult", next });
    else show({ name: "intro", ...next, declined: false, error: null });
  }

  function confirmAdult() {
    const { view } = store.get();
    writeStoredText(accountScopedKey(ADULT_KEY), "1");
    // Has to come before `openScenario`, which reads this flag again and would otherwise lead
    // straight back to the age question.
    update({ relationsAdult: true });
    const next = view.name === "adult" ? view.next : null;
    if (next) openScenario(next.trainer, next.scenario);
    else show(HOME);
  }

  function openRun({ trainer, scenario }: TrainerScenario, run: DialogRun) {
    // The memory goes in before the view, so the run is shown with its own memory from the start.
    update({ memory: readDialogMemory(run.runId) });
    show({ name: "run", trainer, scenario, run });
    void loadHooks();
  }

  async function loadHooks() {
    if (hasAskedForHooks) return;
    // Set before the request, so runs opened meanwhile don't ask twice. A failure takes it back,
    // and the next run opened tries again.
    hasAskedForHooks = true;
    const end = await call(fetchDialogHooks);
    if (end?.stage === "ready") {
      update({ hooks: Object.fromEntries(end.data.map((hook) => [hook.code, hook])) });
    } else hasAskedForHooks = false;
  }

  /** Begins the scenario of the view, or goes on with it. */
  async function start() {
    const { view, busy } = store.get();
    if (busy || !("scenario" in view)) return;
    const { trainer, scenario } = view;
    // Remembered before the first wait and compared after it. If the person goes home meanwhile,
    // `show` has raised `visit` from, say, 3 to 4, and the run that arrives is not opened.
    const startedIn = visit;
    update({ busy: true });
    // Consent comes before the start and may be declined, which is an outcome and not an error.
    // The start reads the token afresh, since it may have been renewed while consent was being
    // settled.
    const end = await call((token) =>
      beginConversation({
        consent: () => aiConsentBeforeStart(token),
        start: () => startDialogRun(getToken(), scenario.id),
      }),
    );
    if (!end || startedIn !== visit) return;

    const intro = { name: "intro", trainer, scenario, declined: false, error: null } as const;
    if (end.stage === "ready") {
      if (end.data.kind === "started") openRun({ trainer, scenario }, end.data.value);
      else show({ ...intro, declined: true });
      return;
    }
    const error = dialogsErrorKind(end.error);
    // A disabled feature leads to the list without loading the catalog again; other errors stay on
    // the intro, where the person can retry.
    show(error === "disabled" ? HOME : { ...intro, error });
    if (error === "disabled") update({ catalogState: "disabled" });
  }

  /** When it fails, the result stays. */
  async function replay(nodeId: string) {
    const { view, busy } = store.get();
    if (busy || view.name !== "result") return;
    const startedIn = visit;
    update({ busy: true });
    const end = await call((token) => replayDialogRun(token, view.run.runId, nodeId));
    // Returns without touching `busy`: leaving the view has cleared it already, and by now it may
    // belong to another start.
    if (startedIn !== visit) return;
    if (end?.stage === "ready") openRun(view, end.data);
    else update({ busy: false });
  }

  /** An answer may come when another run is open, or when this one has gone further. */
  function takeRun(run: DialogRun) {
    const { view } = store.get();
    const isShown = view.name === "run" && view.run.runId === run.runId;
    // A run at turn 3 takes an answer at turn 3, such as a resume, or at turn 4, but not a late
    // one at turn 2. This uses `update`, as the view itself is not left.
    if (isShown && run.turn >= view.run.turn) update({ view: { ...view, run } });
  }

  function takeMemory(runId: string, memory: DialogMemory) {
    const { view } = store.get();
    // Stored whichever run is in view, so a late change isn't lost; only the memory shown depends
    // on the view.
    storeDialogMemory(runId, memory);
    if ("run" in view && view.run.runId === runId) update({ memory });
  }

  function openResult() {
    const { view } = store.get();
    // Only a run in view can become a result, so a call that comes after the person has left does
    // nothing.
    if (view.name === "run") show({ ...view, name: "result" });
  }

  function openNext(score: number, early: EarlyEnd | null) {
    const { view } = store.get();
    if (view.name === "result") show({ ...view, name: "next", score, early });
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    loadCatalog,
    retryCatalog,
    goHome,
    goBack,
    openScenario,
    // Opened by itself the question has no scenario to go on to, so confirming leads back to the
    // list.
    openAdultGate: () => show({ name: "adult", next: null }),
    confirmAdult,
    start,
    replay,
    takeRun,
    takeMemory,
    openResult,
    openNext,
    openHook: (hookCard: ManipulationTactic) => update({ hookCard }),
    closeHook: () => update({ hookCard: null }),
  };
}

export type DialogsSession = ReturnType<typeof createDialogsSession>;
