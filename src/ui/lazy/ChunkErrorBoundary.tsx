import { Component, type ReactNode } from "react";
import { reloadPage } from "../../core/reload-page";
import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { isChunkLoadError } from "../../core/telemetry/issues";
import { SplashScreen } from "../boot/SplashScreen";
import { Button } from "../kit/Button";
import { EmptyState } from "../kit/EmptyState";
import { FailureText } from "../kit/FailureText";
import { chunkRecoveryState, forwardChunkFailure, subscribeChunkRecovery } from "./chunk-recovery";
import { isPageInUse, isRecentReload } from "./stale-build";

interface Props {
  children: ReactNode;
  /** While it is being found out what is wrong. */
  pending?: ReactNode;
  /** Around a single section: its own failure screen. Without it the boundary holds the whole app. */
  section?: (retry: () => void) => ReactNode;
  /** What shows in that section while the boundary tries by itself; a whole screen unless given. */
  trying?: ReactNode;
  /** Only a block of a page: it never loads the page anew, and tries again when the line is back. */
  isBlock?: boolean;
  /** Before the children are shown again; a lazy component must load anew, for one. */
  onRetry?: () => void;
}

interface State {
  error: unknown;
  hasError: boolean;
  /** The recovery has given up on the failed code. */
  hasFailed: boolean;
  /** The boundary tries once by itself before it asks the person to. */
  hasTried: boolean;
}

const OWN_TRY_DELAY_MS = 2500;
const RELOADED_AT_KEY = "sanvel.chunkSoft.at";

/** Catches code that didn't load, and nothing else: other errors go on to the next boundary. */
export class ChunkErrorBoundary extends Component<Props, State> {
  override state: State = { error: null, hasError: false, hasFailed: false, hasTried: false };
  private hasRetried = false;
  private timer?: ReturnType<typeof setTimeout>;
  private unsubscribe?: () => void;

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { error, hasError: true, hasFailed: chunkRecoveryState() === "failed" };
  }

  override componentDidCatch(error: unknown) {
    if (isChunkLoadError(error)) forwardChunkFailure(error);
  }

  override componentDidMount() {
    this.unsubscribe = subscribeChunkRecovery(() =>
      this.setState({ hasFailed: chunkRecoveryState() === "failed" }),
    );
    this.planOwnTry();
    window.addEventListener("online", this.tryWithLine);
  }

  override componentDidUpdate() {
    this.planOwnTry();
  }

  override componentWillUnmount() {
    this.cancelOwnTry();
    this.unsubscribe?.();
    window.removeEventListener("online", this.tryWithLine);
  }

  private planOwnTry() {
    const { hasError, hasFailed, hasTried } = this.state;
    if (hasError && hasFailed && !hasTried) {
      this.timer ??= setTimeout(this.tryAlone, OWN_TRY_DELAY_MS);
    }
  }

  private cancelOwnTry() {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private tryAlone = () => {
    this.setState({ hasTried: true });
    if (this.props.section) this.retry();
    else if (navigator.onLine !== false && reserveReload()) reloadPage();
  };

  private tryWithLine = () => {
    if (this.props.isBlock && this.state.hasError) this.retry();
  };

  private retry = () => {
    const mayReload = this.hasRetried && !this.props.isBlock;
    if (mayReload && navigator.onLine !== false && !isPageInUse()) {
      reloadPage();
      return;
    }
    this.hasRetried = true;
    this.cancelOwnTry();
    this.props.onRetry?.();
    this.setState({ error: null, hasError: false, hasTried: true });
  };

  override render() {
    const { children, pending, section, trying } = this.props;
    const { error, hasError, hasFailed, hasTried } = this.state;
    if (!hasError) return children;
    if (!isChunkLoadError(error)) throw error;
    if (!hasFailed) return pending;

    if (hasTried) return section ? section(this.retry) : <AppDidNotOpen />;
    if (!section) return <AppTriesAgain />;
    return trying ?? <SectionTriesAgain onRetry={this.retry} />;
  }
}

function reserveReload(): boolean {
  const storage = sessionStorageOrNull();
  const now = Date.now();
  if (isRecentReload(readStoredText(RELOADED_AT_KEY, storage), now)) return false;
  return writeStoredText(RELOADED_AT_KEY, String(now), storage);
}

const WEAK_CONNECTION = "Связь слабая";
const TRYING_AGAIN = "Пробуем ещё раз…";

const SectionTriesAgain = ({ onRetry }: { onRetry: () => void }) => (
  <section className="sv-screen" role="status">
    <EmptyState
      icon="restart"
      title={WEAK_CONNECTION}
      description={TRYING_AGAIN}
      action={{ label: "Повторить", size: "md", onClick: onRetry }}
    />
  </section>
);

const AppTriesAgain = () => (
  <SplashScreen role="status" title={WEAK_CONNECTION} lead={TRYING_AGAIN} />
);

export const AppDidNotOpen = () => (
  <SplashScreen
    role="alert"
    title="Не получилось открыть"
    lead={<FailureText text="Проверьте сеть и попробуйте ещё раз." />}
  >
    <Button variant="gold" size="lg" full onClick={reloadPage}>
      Повторить
    </Button>
  </SplashScreen>
);
