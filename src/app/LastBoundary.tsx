import { Component, type ReactNode } from "react";
import { dropPersistedCopies } from "../core/api/cache";
import { reloadPage } from "../core/reload-page";
import { useStore } from "../core/store";
import { AppDidNotOpen } from "../ui/lazy/ChunkErrorBoundary";
import { BootErrorPage } from "./boot/BootErrorPage";
import type { PageRoots } from "./boot/page-roots";
import { reportDrawingError } from "./report-drawing-error";
import { RootProvider } from "./root/root";

/**
 * Catches what no screen's boundary has, so that the page is never empty. The error page leads to the
 * messenger: the phone shell gets the plain one, and so does whoever meets an error on the error page.
 */
export function LastBoundary({
  roots,
  children,
}: {
  roots: PageRoots | null;
  children: ReactNode;
}) {
  return (
    <Catch instead={<AppDidNotOpen />}>
      {roots ? <Catch instead={<ErrorPage roots={roots} />}>{children}</Catch> : children}
    </Catch>
  );
}

/** What broke the drawing is still in memory, so another try loads the page anew. */
const ErrorPage = ({ roots }: { roots: PageRoots }) => (
  <RootProvider value={useStore(roots.current).root}>
    <BootErrorPage onRetry={reloadPage} />
  </RootProvider>
);

class Catch extends Component<{ instead: ReactNode; children: ReactNode }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(error: unknown) {
    reportDrawingError(error, "app_error_boundary", "boot");
    // One of them may be the cause, and would break every start of the day.
    dropPersistedCopies();
  }

  override render = () => (this.state.hasFailed ? this.props.instead : this.props.children);
}
