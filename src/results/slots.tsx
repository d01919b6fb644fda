import { Component, type ComponentType, type ReactNode, Suspense } from "react";
import { Button } from "../ui/kit/Button";
import { useTrainerResultV2 } from "../ui/state/trainer-looks";
import type { WaitTrainer } from "../voice/wait-model";
import { loadResultViews } from "./late-code";
import { createLateComponent } from "./late-component";
import { LateResultV3 } from "./late-result-v3";
import { ResultSkeleton } from "./ResultSkeleton";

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

function createSlot<Props extends object>(
  pick: (views: Views) => ComponentType<Props>,
  label: string,
  waitGames: readonly WaitTrainer[] = [],
) {
  const View = createLateComponent(loadResultViews, pick);
  function retry() {
    View.retry();
    LateResultV3.retry();
  }

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  return function ResultSlot(props: Props) {
    return (
      <ResultSlotBoundary onRetry={retry}>
        <Suspense fallback={<ResultSkeleton label={label} />}>
          <View {...props} />
        </Suspense>
      </ResultSlotBoundary>
    );
  };
}

class ResultSlotBoundary extends Component<{ onRetry: () => void; children: ReactNode }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  retry = () => {
    this.props.onRetry();
    this.setState({ hasFailed: false });
  };

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <div role="alert">
        <p>Не удалось показать результат. Проверьте связь.</p>
        <Button variant="secondary" full onClick={this.retry}>
          Повторить
        </Button>
      </div>
    );
  }
}

interface ResultSlotFrameProps {
  label: string;
  active?: boolean;
  /** The trainer's own view of the wait. */
  children: ReactNode;
  /** For the wait screen. */
  wait?: { trainer: WaitTrainer; durationSec?: number; queued?: boolean };
}

/** Stands around what a trainer shows while its take is analysed. */
export function ResultSlotFrame({ label, active = true, children }: ResultSlotFrameProps) {
  const showsSkeleton = useTrainerResultV2() && active;
  if (!showsSkeleton) return children;
  return (
    <div>
      {children}
      <ResultSkeleton label={label} announce={false} />
    </div>
  );
}
