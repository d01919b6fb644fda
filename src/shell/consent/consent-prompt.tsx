/*
 * Renders the consent sheet into a React root outside the app's own tree and hands back a promise
 * of the choice with a function to dismiss it. The root, the note's timer and the last dismiss
 * function are shared by all prompts, so a new prompt first settles the old one and then takes
 * over the root.
 */
import { createRoot, type Root } from "react-dom/client";
import { AI_CONSENT_COPY } from "../../api/coach/ai-consent-copy";
import { type AiConsentPort, AiConsentSheet } from "./AiConsentSheet";
import "./consent-prompt.css";

export type AiConsentChoice = "allowed" | "declined" | "dismissed";

const NOTE_MS = 5000;

/** A root of its own: the question comes from a call, whatever is on the screen. */
let layer: { host: HTMLElement; root: Root } | undefined;
let noteTimer: ReturnType<typeof setTimeout> | undefined;
let promptCount = 0;
let dismissLast: (() => void) | undefined;

function layerRoot(): Root {
  if (!layer?.host.isConnected) {
    layer?.root.unmount();
    const host = document.body.appendChild(document.createElement("div"));
    host.dataset.aiConsentHost = "";
    layer = { host, root: createRoot(host) };
  }
  return layer.root;
}

/** Shows the sheet. One that is still open gives way, and its caller hears "dismissed". */
export function showAiConsentPrompt(port: AiConsentPort) {
  dismissLast?.();
  // Otherwise the timer of an earlier note would empty the root while the new sheet is open.
  clearTimeout(noteTimer);
  promptCount += 1;
  const root = layerRoot();

  let resolve: ((choice: AiConsentChoice) => void) | undefined;
  const choice = new Promise<AiConsentChoice>((tell) => {
    resolve = tell;
  });
  function settle(outcome: AiConsentChoice) {
    // Only the first outcome counts. A late dismiss of an old prompt stops here and can't wipe a
    // newer sheet from the shared root.
    if (!resolve) return;
    resolve(outcome);
    resolve = undefined;
    if (outcome !== "declined") return root.render(null);
    root.render(
      <p className="sv-ai-consent-note" role="status" aria-live="polite">
        {AI_CONSENT_COPY.declinedNote}
      </p>,
    );
    noteTimer = setTimeout(() => root.render(null), NOTE_MS);
  }
  const dismiss = () => settle("dismissed");

  dismissLast = dismiss;
  // A new key makes React mount a fresh sheet, so no state of the previous one carries over.
  root.render(<AiConsentSheet key={promptCount} port={port} onChoice={settle} />);
  return { choice, dismiss };
}
