/*
 * Turns the callbacks a result was given into its buttons. A missing callback means a missing
 * action, so the caller decides what is on offer by what it passes.
 */
import { retryLabelForFocus } from "../../../voice/feedback/focus";
import type { FocusFeedback } from "../../../voice/feedback/focus-feedback";
import type { ResultAction } from "../../frame/props";
import type { ImpromptuResultProps } from "./props";

type Callbacks = Pick<
  ImpromptuResultProps,
  "onAgain" | "onRepeat" | "onBack" | "onNewTopic" | "onShare" | "onChallenge"
>;

const REPEAT = "Повторить эту тему";
const back = (onClick: () => void): ResultAction => ({
  label: "Вернуться к темам",
  glyph: "arrowLeft",
  onClick,
});

/** While there is no analysis, a repeat is a new round. */
export function pendingAction({ onRepeat, onBack }: Callbacks): ResultAction | null {
  // The repeat wins over the way back; with neither there is no action.
  if (onRepeat) return { label: REPEAT, icon: "again", onClick: onRepeat };
  return onBack ? back(onBack) : null;
}

/** With a focus, the button says what to try this time. */
export function nextAttempt(
  { onAgain, onRepeat, onBack }: Callbacks,
  focus: FocusFeedback | null,
): ResultAction | null {
  // A second attempt on the same topic is preferred; a new round is the fallback.
  const again = onAgain ?? onRepeat;
  if (again) {
    const label = focus ? retryLabelForFocus(focus, REPEAT) : REPEAT;
    return { label, icon: "again", onClick: again };
  }
  return onBack ? back(onBack) : null;
}

/**
 * The order here is the order on screen. Passing `onShare: null` leaves sharing out, as the
 * unified look does.
 */
export function otherActions({ onNewTopic, onShare, onChallenge }: Callbacks): ResultAction[] {
  const actions: (ResultAction | null | undefined)[] = [
    onNewTopic && { label: "Новая тема", icon: "new-topic", onClick: onNewTopic },
    onShare && { label: "Поделиться", glyph: "share", onClick: onShare },
    onChallenge && { label: "Позвать друга", glyph: "user", onClick: onChallenge },
  ];
  // The loose comparison drops both null and undefined, which absent callbacks leave behind.
  return actions.filter((action) => action != null);
}
