import { createStore, useStore } from "../../core/store";

/**
 * Who has the keyboard while something lies over the page. Sheets can lie over each other; only the
 * one that was opened last answers Escape and keeps Tab inside.
 */
interface Modal {
  panel: HTMLElement;
  onEscape: () => void;
  onBack: () => void;
  returnTo: Element | null;
}

const modals: Modal[] = [];
const modalCount = createStore(0);

export const useHasModal = () => useStore(modalCount) > 0;

/** For the ways back that are no key. False when nothing lies over the page. */
export function closeTopModal(): boolean {
  const modal = modals.at(-1);
  modal?.onBack();
  return modal !== undefined;
}

export const FOCUSABLE =
  'button:not(:disabled), [href], input:not(:disabled), select:not(:disabled), textarea:not(:disabled), [tabindex]:not([tabindex="-1"])';

/** From now on the keys belong to this panel. The returned function gives the focus back. */
export function enterModal(
  panel: HTMLElement,
  onEscape: () => void,
  onBack = onEscape,
): () => void {
  const modal: Modal = { panel, onEscape, onBack, returnTo: document.activeElement };
  if (modals.length === 0) window.addEventListener("keydown", answerKey);
  modals.push(modal);
  modalCount.set(modals.length);

  return () => {
    const index = modals.indexOf(modal);
    const above = modals[index + 1];
    modals.splice(index, 1);
    modalCount.set(modals.length);
    if (modals.length === 0) window.removeEventListener("keydown", answerKey);
    if (!above) focus(modal.returnTo);
    // A modal that closes below another one hands over its place for the focus.
    else if (panel.contains(above.returnTo)) above.returnTo = modal.returnTo;
  };
}

/** Puts the focus on the first thing in the panel, unless another one lies over it. */
export function focusModalStart(panel: HTMLElement): void {
  if (modals.at(-1)?.panel !== panel) return;
  focus(panel.querySelector(`[data-autofocus], ${FOCUSABLE}`) ?? panel);
}

/** Without a scroll: the panel is still on its way up, and the page must stay where it was. */
const focus = (element: Element | null) =>
  (element as HTMLElement | null)?.focus?.({ preventScroll: true });

function answerKey(event: KeyboardEvent) {
  const modal = modals.at(-1);
  if (!modal || event.defaultPrevented || event.isComposing) return;
  if (event.key === "Escape" && !event.repeat) modal.onEscape();
  if (event.key === "Tab") keepTabInside(event, modal.panel);
  // A key held down has opened this already; it must not go on pressing what has the focus now.
  if (event.key === "Enter" && event.repeat && event.target instanceof HTMLButtonElement) {
    event.preventDefault();
  }
}

function keepTabInside(event: KeyboardEvent, panel: HTMLElement) {
  const active = document.activeElement;
  const stops = [...panel.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(isRendered);
  const wanted = event.shiftKey
    ? Node.DOCUMENT_POSITION_PRECEDING
    : Node.DOCUMENT_POSITION_FOLLOWING;
  const hasNext =
    panel.contains(active) &&
    stops.some(
      (stop) =>
        active && active.compareDocumentPosition(stop) & wanted && !isSameGroup(stop, active),
    );
  if (hasNext) return;
  event.preventDefault();
  focus((event.shiftKey ? stops.at(-1) : stops[0]) ?? panel);
}

const isRendered = (element: HTMLElement) =>
  element.offsetParent !== null &&
  element.checkVisibility?.({ visibilityProperty: true }) !== false;

/** Tab passes a group of radio buttons in one step. */
const isSameGroup = (a: Element, b: Element) =>
  a instanceof HTMLInputElement &&
  b instanceof HTMLInputElement &&
  a.type === "radio" &&
  b.type === "radio" &&
  a.name === b.name;
