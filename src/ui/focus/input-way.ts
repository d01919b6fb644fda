import { isEditableField } from "../../core/viewport/focused-field";

/**
 * Says on the page whether keys or a pointer were used last, and the focus ring follows that. Browsers
 * alone also show it where a script moved the focus after a touch.
 */
export function watchInputWay(): () => void {
  const { dataset } = document.documentElement;
  const listeners = new AbortController();
  const early = { capture: true, passive: true, signal: listeners.signal };

  function notePointer() {
    if (dataset.input !== "pointer") dataset.input = "pointer";
  }
  function noteKey({ key, target }: KeyboardEvent) {
    // A phone's keyboard sends keys too.
    const isTyping = key !== "Tab" && target instanceof Element && isEditableField(target);
    if (!isTyping) delete dataset.input;
  }
  notePointer();
  window.addEventListener("pointerdown", notePointer, early);
  window.addEventListener("keydown", noteKey, early);
  return () => {
    listeners.abort();
    delete dataset.input;
  };
}

export const wasPointerUsedLast = () => document.documentElement.dataset.input === "pointer";
