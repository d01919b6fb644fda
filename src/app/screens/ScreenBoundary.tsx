import { Children, Component, type ReactNode } from "react";
import { reloadPage } from "../../core/reload-page";
import { isChunkLoadError } from "../../core/telemetry/issues";
import { ChunkErrorBoundary } from "../../ui/lazy/ChunkErrorBoundary";
import { forwardChunkFailure } from "../../ui/lazy/chunk-recovery";
import { LoadErrorScreen } from "../../ui/lazy/LoadErrorScreen";
import { retryLateScreens } from "../../ui/lazy/late-screen";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { ScreenLoadingSection } from "./ScreenLoadingSection";
import { SectionErrorBoundary } from "./SectionErrorBoundary";

interface ScreenBoundaryProps {
  screen?: string;
  onReport?: () => void;
  children: ReactNode;
}

/**
 * A screen whose code doesn't come, or that fails to draw, leaves the header, the tabs and the way back
 * where they are.
 */
export const ScreenBoundary = ({ children, ...report }: ScreenBoundaryProps) => (
  <SectionErrorBoundary eyebrow="Sanvel" onRetry={retryLateScreens} {...report}>
    <ChunkErrorBoundary
      pending={<ScreenLoadingSection label="Загружаем…" />}
      section={(retry) => <LoadErrorScreen title="Экран не открылся" onRetry={retry} />}
      onRetry={retryLateScreens}
    >
      {children}
    </ChunkErrorBoundary>
  </SectionErrorBoundary>
);

interface EachApartProps {
  /** What was asked to open. Another wish is another try for those that had failed. */
  wish: object;
  children: ReactNode;
}

/** Sheets, hosts and notices: none of them takes the page along when its code doesn't come. */
export const EachApart = ({ wish, children }: EachApartProps) =>
  Children.map(children, (child) => <SheetBoundary wish={wish}>{child}</SheetBoundary>);

class SheetBoundary extends Component<EachApartProps> {
  override state: { error: unknown } = { error: null };

  static getDerivedStateFromError = (error: unknown) => ({ error });

  override componentDidCatch(error: unknown) {
    if (!isChunkLoadError(error)) return;
    forwardChunkFailure(error);
    enqueueToast({
      message: "Не получилось открыть. Проверьте интернет.",
      action: { label: "Повторить", onClick: reloadPage },
    });
  }

  override componentDidUpdate({ wish }: EachApartProps) {
    if (!this.state.error || wish === this.props.wish) return;
    retryLateScreens();
    this.setState({ error: null });
  }

  override render() {
    const { error } = this.state;
    if (error && !isChunkLoadError(error)) throw error;
    return error ? null : this.props.children;
  }
}
