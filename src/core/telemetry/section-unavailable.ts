import { createListeners } from "../util/listeners";
import { reportError } from "./issues";

/** The phone shell has no route for something that the web offers: a gap in the app, not in the network. */
export class NativeOperationUnavailableError extends Error {
  override name = "NativeOperationUnavailableError";
  readonly code = "NATIVE_OPERATION_UNAVAILABLE";

  /** `operation` is the method and the path that the web would have used. */
  constructor(readonly operation: string) {
    super("Раздел пока недоступен в этой версии");
    reportError({
      error: this,
      code: "section_blank",
      source: "miniapp",
      screen: operation.slice(0, 64),
      fallbackMessage: "native route missing",
    });
  }
}

const listeners = createListeners();

/** Tells the person, through whoever listens. Quiet requests leave it out. */
export const notifySectionUnavailable = () => listeners.tell();
export const onSectionUnavailable = listeners.add;
