import { parseUrl } from "../util/parse-url";
import { issueContext, watchTelegramActivity } from "./issue-context";
import { reportError } from "./issues";

let isInstalled = false;

/** Reports what nobody caught. Comes before everything else that the start does. */
export function installIssueCapture(): void {
  if (isInstalled) return;
  isInstalled = true;
  window.addEventListener("error", reportUncaught);
  window.addEventListener("unhandledrejection", ({ reason }) =>
    reportError({
      error: reason,
      code: "uncaught",
      source: "miniapp",
      screen: "window",
      fallbackMessage: "unhandledrejection",
      context: issueContext("rejection", reason),
    }),
  );
  watchTelegramActivity();
}

/** Browsers say this when an element's size changes while they tell of its last change. */
const HARMLESS = /^ResizeObserver loop (completed with undelivered notifications|limit exceeded)/;

function reportUncaught({ error, message, filename }: ErrorEvent) {
  if (HARMLESS.test(message)) return;
  // Without details it came from a foreign script; in a hidden page that is the messenger's own.
  const isMasked = !error;
  if (isMasked && message === "Script error." && document.hidden) return;

  reportError({
    error: error ?? message,
    code: "uncaught",
    source: "miniapp",
    screen: "window",
    fallbackMessage: "uncaught",
    context: {
      ...issueContext("error", error),
      ...(isMasked && { masked: true, ...(filename && { src: hostOf(filename) }) }),
    },
  });
}

const hostOf = (address: string) => parseUrl(address)?.host ?? "unknown";
