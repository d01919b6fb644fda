/*
 * A guest is asked to sign in when a press runs into something that needs an account. What the app asks
 * the server by itself is refused just the same, and must not open anything.
 */

/** So long after a press, a refusal still counts as its answer. */
const GUEST_PROMPT_WINDOW_MS = 1500;

let opener: (() => void) | null = null;
let lastTapAt = Number.NEGATIVE_INFINITY;
let spentTapAt = Number.NEGATIVE_INFINITY;
const holds = new Set<object>();

export function registerGuestPromptOpener(next: () => void): () => void {
  opener = next;
  return () => {
    if (opener === next) opener = null;
  };
}

/** Changing tabs asks the server for a lot that no guest has asked for. */
export const isNavigationTarget = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest("nav, [role=tab], [role=tablist]") !== null;

export function noteTap(time = Date.now(), onNavigation = false): void {
  lastTapAt = time;
  if (onNavigation) spendLastTap();
}

/** The last press opens no sign-in prompt any more. */
export function spendLastTap(): void {
  spentTapAt = lastTapAt;
}

/** The first run asks by itself, in its own time: until the release nobody else prompts the guest. */
export function holdGuestSignInPrompt(): () => void {
  const hold = {};
  holds.add(hold);
  return () => {
    if (holds.delete(hold)) spendLastTap();
  };
}

/** True when the guest is being asked. */
export function promptIfGuestRequired(isGuest: boolean, time = Date.now()): boolean {
  const isAnswer = lastTapAt > spentTapAt && time - lastTapAt <= GUEST_PROMPT_WINDOW_MS;
  if (!isGuest || holds.size > 0 || !isAnswer || !opener) return false;
  opener();
  return true;
}
