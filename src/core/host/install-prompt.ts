import { runDeferred } from "../run-deferred";
import { createListeners } from "../util/listeners";

/** The browser's offer to put the app on the home screen, held until the person asks for it. */
interface InstallPromptEvent extends Event {
  prompt(): Promise<unknown>;
  userChoice: Promise<{ outcome: "accepted" | "dismissed" }>;
}

export interface HomeScreen {
  check(): Promise<"added" | "missed" | "unsupported">;
  add(): Promise<"accepted" | "dismissed" | "unavailable">;
  onAdded(listener: () => void): () => void;
}

const added = createListeners();
let heldPrompt: InstallPromptEvent | null = null;

/** The browser offers only once, so someone must listen long before a screen asks. */
if (typeof window !== "undefined") runDeferred(watchInstallPrompt);

function watchInstallPrompt() {
  window.addEventListener("beforeinstallprompt", (event) => {
    event.preventDefault();
    heldPrompt = event as InstallPromptEvent;
  });
  window.addEventListener("appinstalled", () => {
    heldPrompt = null;
    added.tell();
  });
}

export const browserHomeScreen: HomeScreen = {
  async check() {
    if (runsInstalled()) return "added";
    return heldPrompt ? "missed" : "unsupported";
  },

  async add() {
    const prompt = heldPrompt;
    // The browser shows each prompt only once.
    heldPrompt = null;
    if (!prompt) return "unavailable";
    try {
      await prompt.prompt();
      const { outcome } = await prompt.userChoice;
      return outcome === "accepted" ? "accepted" : "dismissed";
    } catch {
      return "unavailable";
    }
  },

  onAdded: added.add,
};

function runsInstalled(): boolean {
  // Safari knows only the flag, the others only the media query.
  if ((navigator as { standalone?: boolean }).standalone === true) return true;
  return window.matchMedia("(display-mode: standalone)").matches;
}
