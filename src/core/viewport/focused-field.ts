import { runsInNativeShell } from "../host/kind";
import { elementHeight } from "./layout";

const FIELD_MARGIN = 12;
const SURFACE_TOP_MARGIN = 8;
const SCREEN_BOTTOM_MARGIN = 16;

const TEXT_INPUT_TYPES = ["text", "search", "tel", "url", "password", "email", "number"];

/** Whether something would bring up the keyboard. */
export function isEditableField(element: unknown): element is HTMLElement {
  if (element instanceof HTMLInputElement) {
    return TEXT_INPUT_TYPES.includes(element.type) && !element.disabled && !element.readOnly;
  }
  if (element instanceof HTMLTextAreaElement) return !element.disabled && !element.readOnly;
  return element instanceof HTMLElement && element.isContentEditable;
}

interface Range {
  top: number;
  bottom: number;
}

/** How far to scroll so that a field stands within what can be seen; negative is up. */
export function fieldScrollDelta(
  fieldTop: number,
  fieldBottom: number,
  visibleTop: number,
  visibleBottom: number,
  margin = FIELD_MARGIN,
): number {
  if (fieldTop < visibleTop + margin) return fieldTop - visibleTop - margin;
  if (fieldBottom > visibleBottom - margin) return fieldBottom - (visibleBottom - margin);
  return 0;
}

/** The field together with what belongs to it, such as its button, if that fits on the screen. */
export function revealRange(field: Range, area: Range | null | undefined, visible: Range): Range {
  const fits = area && area.bottom - field.top <= visible.bottom - visible.top;
  return { top: field.top, bottom: fits ? area.bottom : field.bottom };
}

export function revealFocusedField(field: HTMLElement): void {
  if (field.closest(".sv-sheet-layer")) {
    field.scrollIntoView({ block: "nearest" });
    return;
  }
  const surface = field.closest(".app-surface");
  if (!surface) return;

  const { visualViewport, innerHeight } = window;
  const screenBottom = visualViewport
    ? visualViewport.offsetTop + visualViewport.height
    : innerHeight;
  // The pinned action stands below an open keyboard.
  const isKeyboardOpen = document.documentElement.dataset.keyboard === "open";
  const pinned = isKeyboardOpen ? 0 : elementHeight(".sv-sticky-action");
  const visible = {
    top: surface.getBoundingClientRect().top + SURFACE_TOP_MARGIN,
    bottom: screenBottom - SCREEN_BOTTOM_MARGIN - pinned,
  };
  const area = field.closest("[data-keyboard-reveal]")?.getBoundingClientRect();
  const { top, bottom } = revealRange(field.getBoundingClientRect(), area, visible);
  surface.scrollTop += fieldScrollDelta(top, bottom, visible.top, visible.bottom);
}

/** `sizedLayer`: the field stands in a layer that follows the keyboard by itself. */
export const needsFocusScrollReset = (page: {
  shell: boolean;
  fieldFocused: boolean;
  sizedLayer: boolean;
  offsetTop: number;
  scrollY: number;
}) =>
  page.shell &&
  page.fieldFocused &&
  page.sizedLayer &&
  (page.offsetTop > 0.5 || page.scrollY > 0.5);

/** The phone shell's web view pushes the whole page up for the keyboard; this takes it back. */
export function resetShellScroll(fieldFocused: boolean): boolean {
  const isPushed = needsFocusScrollReset({
    shell: runsInNativeShell(),
    fieldFocused,
    sizedLayer: Boolean(document.activeElement?.closest(".app-surface, .sv-sheet-layer")),
    offsetTop: window.visualViewport?.offsetTop ?? 0,
    scrollY: window.scrollY,
  });
  if (isPushed) window.scrollTo(0, 0);
  return isPushed;
}
