import type { ErrorEvent } from "@sentry/browser";
import { buildVersionString } from "./app-version";
import { createLateModule } from "./late-module";
import { runDeferred } from "./run-deferred";

/** Without an address in the build there is no monitor, and nothing of it is ever loaded. */
const ADDRESS: string | undefined = import.meta.env.VITE_ERROR_MONITOR_DSN;

/** These would send along the page's address, what the console says and the texts of what was pressed. */
const TOO_TALKATIVE = ["Breadcrumbs", "Console", "HttpContext"];

const monitor = createLateModule(async () => {
  const { addBreadcrumb, captureException, init } = await import("@sentry/browser");
  init({
    dsn: ADDRESS,
    environment: "production",
    release: buildVersionString(),
    integrations: (all) => all.filter(({ name }) => !TOO_TALKATIVE.includes(name)),
    beforeSend: withoutLaunchData,
  });
  return { addBreadcrumb, captureException };
});

type Monitor = Awaited<ReturnType<typeof monitor.load>>;

function tell(act: (monitor: Monitor) => void) {
  if (ADDRESS)
    monitor
      .load()
      .then(act)
      .catch(() => {});
}

export const startErrorMonitor = () => runDeferred(() => tell(() => {}));

/** For errors that were caught and shown. `operation` says what the person was about. */
export const captureToErrorMonitor = (error: unknown, { operation }: { operation: string }) =>
  tell(({ captureException }) => void captureException(error, { tags: { operation } }));

/** A step on the way to a later error. */
export const leaveBreadcrumb = (crumb: {
  category: string;
  message: string;
  data?: Record<string, unknown>;
}) => tell(({ addBreadcrumb }) => addBreadcrumb(crumb));

/** Errors of the page itself name its address, and there the messenger puts data to sign in with. */
function withoutLaunchData(event: ErrorEvent): ErrorEvent {
  for (const exception of event.exception?.values ?? []) {
    const frames = exception.stacktrace?.frames ?? [];
    for (const frame of frames) frame.filename = frame.filename?.split(/[?#]/)[0];
    // It quotes the answer that it couldn't read, which may be somebody's speech.
    if (exception.type === "ValiError") exception.value = "Unreadable answer";
  }
  return event;
}
