/**
 * The focus never falls to the page's body, where a keyboard begins from the top again and a screen
 * reader says nothing. Screens do nothing for this; one that knows a better place than its first
 * heading marks it with `data-autofocus`, or focuses it itself.
 */
import { wasPointerUsedLast } from "./input-way";

const OUT_OF_USE = "[hidden], [inert], [aria-hidden='true']";
const PLACES = ["[data-autofocus]", "h1, h2", ".sv-button-primary"];

/** What had the focus last, and after it all that stood around it then. */
let trail: HTMLElement[] = [];
/** Holds the focus only until something better is there: the busy button again, or a heading. */
let waitingRoom: HTMLElement | null = null;
let isNewScreen = false;
/** What had the focus went out of use. It may be back before the next frame, but without the focus. */
let wasOutOfUse = false;
let frame = 0;

/** Until the returned function is called. */
export function keepFocus(): () => void {
  const listeners = new AbortController();
  const { signal } = listeners;
  document.addEventListener("focusin", follow, { signal });
  // What a style hides changes nothing that can be observed.
  document.addEventListener("focusout", lookSoon, { signal });
  const changes = new MutationObserver(() => {
    if (trail[0] && !isInUse(trail[0])) wasOutOfUse = true;
    if (waitingRoom || wasOutOfUse) lookSoon();
  });
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ["hidden", "inert", "aria-hidden", "disabled"],
  });

  return () => {
    listeners.abort();
    changes.disconnect();
    cancelAnimationFrame(frame);
    frame = 0;
    trail = [];
    waitingRoom = null;
    isNewScreen = false;
    wasOutOfUse = false;
  };
}

/** Another screen is shown: the focus leaves the tab bar or the header for it. */
export function focusNewScreen(): void {
  isNewScreen = true;
  lookSoon();
}

function follow({ target }: FocusEvent) {
  if (!(target instanceof HTMLElement) || target === waitingRoom) return;
  waitingRoom = null;
  trail = [];
  for (let part: HTMLElement | null = target; part; part = part.parentElement) trail.push(part);
}

/** With the next frame, so that a screen or a closing sheet has its say first. */
function lookSoon() {
  frame ||= requestAnimationFrame(look);
}

function look() {
  frame = 0;
  const { activeElement: focused, body } = document;
  const screen = document.querySelector<HTMLElement>("main");
  const modal = shownIn(body, "[aria-modal='true']").at(-1);
  const isHeld = focused !== body && focused !== waitingRoom && isShown(focused);
  const isInScreen = isHeld && screen?.contains(focused) && !focused?.closest(".app-header");
  const mustMove = isNewScreen && screen && !modal && !isInScreen;
  const wasTaken = waitingRoom || (wasOutOfUse && !wasPointerUsedLast());
  isNewScreen = false;
  wasOutOfUse = false;

  if (mustMove) trail = [screen];
  // A press beside all controls takes the focus away too, and that is meant.
  else if (isHeld || !trail[0] || (!wasTaken && isShown(trail[0]))) return;
  moveFocus(modal ?? screen ?? body);
}

/** To the nearest that is left of where it was. */
function moveFocus(top: HTMLElement) {
  const [last] = trail;
  const around = trail.find((part) => top.contains(part) && isShown(part)) ?? top;
  const isBusy = last?.matches(":disabled") && top.contains(last) && !last.closest(OUT_OF_USE);
  if (isBusy) {
    // Given back after a touch, it would scroll the page or raise the phone's keyboard.
    waitingRoom = wasPointerUsedLast() ? null : around;
    return rest(around);
  }
  const place = around === last && last !== top ? last : findPlace(around);
  waitingRoom = place ? null : around;
  rest(place ?? around);
}

const findPlace = (around: HTMLElement) =>
  PLACES.flatMap((selector) => shownIn(around, `:is(${selector}):not(.app-header *)`))[0];

const shownIn = (around: HTMLElement, selector: string) =>
  [...around.querySelectorAll<HTMLElement>(selector)].filter(isShown);

const isInUse = (element: Element) =>
  element.isConnected && !element.matches(":disabled") && !element.closest(OUT_OF_USE);

const isShown = (element: Element | null) =>
  element !== null &&
  isInUse(element) &&
  element.getClientRects().length > 0 &&
  element.checkVisibility?.({ visibilityProperty: true }) !== false;

/** Without a scroll: a screen that comes back stays where it was left. */
function rest(place: HTMLElement) {
  if (place === document.body) return;
  if (place.tabIndex < 0 && !place.hasAttribute("tabindex")) {
    place.tabIndex = -1;
    place.dataset.focusRest = "";
    place.addEventListener("blur", giveBack);
  }
  place.focus({ preventScroll: true });
}

/** A blur also comes when the whole window loses the focus, and then it will return here. */
function giveBack(this: HTMLElement) {
  if (document.activeElement === this) return;
  this.removeAttribute("tabindex");
  this.removeAttribute("data-focus-rest");
  this.removeEventListener("blur", giveBack);
}
