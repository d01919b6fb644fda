import { messengerWebApp } from "../core/host/platform";
import { watchTelegramActivity } from "../core/telemetry/issue-context";

/** The page's own request for the bridge, written into index.html. */
const FIRST_REQUEST = "script[data-telegram-sdk]";
const RETRY = "data-telegram-sdk-retry";

/**
 * The messenger hosts its bridge, and the page asks for it before anything else when the messenger has
 * opened it. A request that failed is made once more.
 */
export function retryMessengerBridgeScript(page: Document): void {
  if (messengerWebApp()) {
    watchTelegramActivity();
    return;
  }
  const first = page.querySelector<HTMLScriptElement>(FIRST_REQUEST);
  if (!first || page.querySelector(`script[${RETRY}]`)) return;

  first.addEventListener("load", watchTelegramActivity);
  if (first.dataset.telegramSdk === "failed") askAgain(page, first.src);
  else first.addEventListener("error", () => askAgain(page, first.src), { once: true });
}

function askAgain(page: Document, address: string) {
  const script = page.createElement("script");
  script.src = address;
  script.defer = true;
  script.setAttribute(RETRY, "1");
  script.addEventListener("load", watchTelegramActivity);
  page.head.append(script);
}
