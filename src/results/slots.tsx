/*
 * Builds the places where results appear. A factory turns a picker and a label into a slot; the
 * slot suspends into a skeleton until the shared module of views is loaded, and an error lands in
 * a boundary whose button resets the late components and renders again. Beside the view, a slot
 * can tell an already loaded wait game that the result is ready. ResultSlotFrame covers the time
 * before that, adding a skeleton or a wait screen to the trainer's own content as two switches
 * decide.
 */
import { Component, type ComponentType, type ReactNode, Suspense } from "react";
import { Button } from "../ui/kit/Button";
import { FailureText } from "../ui/kit/FailureText";
import { createLateComponent } from "../ui/lazy/late-component";
import { useTrainerResultV2, useTrainerWaitV11 } from "../ui/switches/trainer-looks";
import type { WaitTrainer } from "../voice/poll/wait-model";
import { loadResultViews, loadWaitGame } from "./late-code";
import { LateResultV3 } from "./late-result-v3";
import { ResultSkeleton } from "./ResultSkeleton";
import { WaitV11Slot } from "./wait/WaitV11Slot";
import "./slots.css";

/*
 * Where trainers show their results. A slot takes the props of its view, and loads the views' code
 * with the first one.
 */

type Views = Awaited<ReturnType<typeof loadResultViews>>;

const RESULT = "Готовим результат…";
const DONE = "Готовим итог…";

export const ImpromptuResultSlot = createSlot((views) => views.ImpromptuResultV2, RESULT, [
  "impromptu",
]);
export const CoachResultSlot = createSlot((views) => views.CoachResultV2, RESULT, [
  "diagnosis",
  "persuasion",
]);
export const CoachMissResultSlot = createSlot((views) => views.CoachMissResultV2, RESULT);
export const CoachCompareSlot = createSlot((views) => views.CoachCompareV2, RESULT, [
  "diagnosis",
  "persuasion",
]);
export const SpeechDoneSlot = createSlot((views) => views.SpeechDoneV2, DONE);
export const RetellResultSlot = createSlot((views) => views.RetellResultV2, RESULT, ["retell"]);
export const VoiceResultSlot = createSlot((views) => views.VoiceResultV2, DONE);
export const SynonymResultSlot = createSlot((views) => views.SynonymResultV2, RESULT, [
  "erudition",
]);
export const StoryResultSlot = createSlot((views) => views.StoryResultV2, DONE, ["erudition"]);
export const DictionDoneSlot = createSlot((views) => views.DictionDoneV2, DONE);

/**
 * Call it at module level: each call makes a new late component, so a call during render would
 * remount the view every time. Without `waitGames` the slot never hands over.
 */
function createSlot<Props extends object>(
  pick: (views: Views) => ComponentType<Props>,
  label: string,
  waitGames: readonly WaitTrainer[] = [],
) {
  const View = createLateComponent(loadResultViews, pick);
  function retry() {
    View.retry();
    // The third look is a late component inside the coach's view, with no boundary of its own
    // there. Its failure ends up in this slot's boundary, so it has to be reset along with the
    // views.
    LateResultV3.retry();
  }

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  return function ResultSlot(props: Props) {
    // The slot doesn't start loading the game. If its code isn't there at this render, there is
    // nothing to hand over.
    const game = waitGames.length > 0 && loadWaitGame.loaded();
    return (
      <>
        {game && <game.WaitGameHandoff ready={isResultSlotReady(props)} trainers={waitGames} />}
        <ResultSlotBoundary onRetry={retry}>
          <Suspense fallback={<ResultSkeleton label={label} />}>
            <View {...props} />
          </Suspense>
        </ResultSlotBoundary>
      </>
    );
  };
}

/** Views without a `result` of their own appear when there is one. */
export function isResultSlotReady(props: { waiting?: boolean; result?: unknown }): boolean {
  // A missing `result` key and an empty result differ: {} is ready, while { result: null } and {
  // result: undefined } are not. `waiting: true` holds back even a result that is there.
  return props.waiting !== true && !("result" in props && props.result == null);
}

interface ResultSlotBoundaryProps {
  onRetry: () => void;
  children: ReactNode;
}

/** Mostly the views' code that didn't come. */
class ResultSlotBoundary extends Component<ResultSlotBoundaryProps> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  retry = () => {
    // The late components are reset first, because clearing the flag renders the children again,
    // and a component that still held its failure would throw straight back into this boundary.
    this.props.onRetry();
    this.setState({ hasFailed: false });
  };

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <div className="sv-result-failed" role="alert">
        <p>
          <FailureText text="Не удалось показать результат. Проверьте связь." />
        </p>
        <Button variant="secondary" full onClick={this.retry}>
          Повторить
        </Button>
      </div>
    );
  }
}

interface ResultSlotFrameProps {
  /** What is being waited for. */
  label: string;
  active?: boolean;
  /** The trainer's own view of the wait. */
  children: ReactNode;
  /** What the wait screen may say of the take. */
  wait?: { trainer: WaitTrainer; durationSec?: number; queued?: boolean };
}

/** Stands around what a trainer shows while its take is analysed. */
export function ResultSlotFrame({ label, active = true, children, wait }: ResultSlotFrameProps) {
  // The switch is a hook, so it is called before `active` is looked at; the other way round, the
  // number of hooks would change with `active`.
  const showsSkeleton = useTrainerResultV2() && active;
  const hasWaitScreen = useTrainerWaitV11() && active;
  const own = showsSkeleton ? (
    <div className="sv-result-pending">
      {children}
      <ResultSkeleton label={label} announce={false} />
    </div>
  ) : (
    children
  );
  // The wait screen needs its switch, an active take and `wait`. When it is drawn, the usual
  // content goes along as its fallback.
  if (!hasWaitScreen || !wait) return own;
  return (
    <WaitV11Slot
      fallback={own}
      trainer={wait.trainer}
      kind="voice"
      stage={wait.queued ? "queued" : null}
      durationSec={wait.durationSec}
    />
  );
}
