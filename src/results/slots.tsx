import { Component, type ComponentType, type ReactNode, Suspense } from "react";
import { Button } from "../ui/kit/Button";
import { lazyWithRetry } from "../ui/lazy/lazy-with-retry";
import { useTrainerResultV2 } from "../ui/state/trainer-looks";
import type { WaitTrainer } from "../voice/wait-model";
import { loadResultViews } from "./late-code";
import { ResultSkeleton } from "./ResultSkeleton";

/*
 * Where trainers show their results. A slot takes the props of its view, and loads the views' code
 * with the first one.
 */

type Views = Awaited<ReturnType<typeof loadResultViews>>;
type PropsOf<Name extends keyof Views> = Parameters<Views[Name]>[0];

const RESULT = "Готовим результат…";
const DONE = "Готовим итог…";

export const ImpromptuResultSlot = createSlot("ImpromptuResultV2", RESULT, ["impromptu"]);
export const CoachResultSlot = createSlot("CoachResultV2", RESULT, ["diagnosis", "persuasion"]);
export const CoachMissResultSlot = createSlot("CoachMissResultV2", RESULT);
export const CoachCompareSlot = createSlot("CoachCompareV2", RESULT, ["diagnosis", "persuasion"]);
export const SpeechDoneSlot = createSlot("SpeechDoneV2", DONE);
export const RetellResultSlot = createSlot("RetellResultV2", RESULT, ["retell"]);
export const VoiceResultSlot = createSlot("VoiceResultV2", DONE);
export const SynonymResultSlot = createSlot("SynonymResultV2", RESULT, ["erudition"]);
export const StoryResultSlot = createSlot("StoryResultV2", DONE, ["erudition"]);
export const DictionDoneSlot = createSlot("DictionDoneV2", DONE);

function createSlot<Name extends keyof Views>(
  name: Name,
  label: string,
  _waitGames: readonly WaitTrainer[] = [],
) {
  type Props = PropsOf<Name>;
  const View = lazyWithRetry<Props>(async () => ({
    default: (await loadResultViews())[name] as ComponentType<Props>,
  }));

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  return function ResultSlot(props: Props) {
    return (
      <ResultSlotBoundary onRetry={View.retry}>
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
