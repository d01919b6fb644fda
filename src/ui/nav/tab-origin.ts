import { clamp } from "../../core/util/clamp";

/** The middle of a tab, in shares of the window: what grows out of it and sinks back into it. */
export interface TabOrigin {
  x: string;
  y: string;
}

interface TabMove {
  from: TabOrigin | null;
  to: TabOrigin | null;
}

/** Between the press on a tab and the change of the screen. */
let pending: TabMove | null = null;

export function tabOriginOf(
  element: Element | null | undefined,
  viewport: { width: number; height: number },
): TabOrigin | null {
  if (!element || !viewport.width || !viewport.height) return null;
  const box = element.getBoundingClientRect();
  if (!box.width || !box.height) return null;
  const x = (box.left + box.width / 2) / viewport.width;
  const y = (box.top + box.height / 2) / viewport.height;
  return Number.isFinite(x) && Number.isFinite(y) ? { x: percent(x), y: percent(y) } : null;
}

export function recordTabOrigin(tapped: Element): void {
  const viewport = { width: window.innerWidth, height: window.innerHeight };
  pending = {
    from: tabOriginOf(document.querySelector(".bottom-nav-item.active"), viewport),
    to: tabOriginOf(tapped, viewport),
  };
}

/** Hands the last press to the style sheets, for the way in which this change is drawn. */
export function applyTabOrigin(mode: "css" | "view-transition" = "css"): void {
  const move = pending;
  pending = null;
  if (!move) return;

  const drawsSnapshots = mode === "view-transition";
  if (drawsSnapshots) writeSnapshotRules(move);
  const root = document.documentElement.style;
  for (const [name, value] of properties(move)) {
    if (value && !drawsSnapshots) root.setProperty(name, value);
    else root.removeProperty(name);
  }
}

const properties = ({ from, to }: TabMove) =>
  [
    ["--sv-tab-origin-x", to?.x],
    ["--sv-tab-origin-y", to?.y],
    ["--sv-tab-origin-from-x", from?.x],
    ["--sv-tab-origin-from-y", from?.y],
  ] as const;

/** On the snapshots alone: a property of the root element would have the whole page styled anew. */
function writeSnapshotRules({ from, to }: TabMove) {
  const rules = [
    to && `::view-transition-new(root){--sv-tab-origin-x:${to.x};--sv-tab-origin-y:${to.y}}`,
    from &&
      `::view-transition-old(root){--sv-tab-origin-from-x:${from.x};--sv-tab-origin-from-y:${from.y}}`,
  ];
  const text = rules.filter(Boolean).join("");
  const style = document.head.querySelector("style[data-sv-tab-origin]") ?? createStyle();
  if (style.textContent !== text) style.textContent = text;
}

function createStyle(): HTMLStyleElement {
  const style = document.createElement("style");
  style.dataset.svTabOrigin = "";
  document.head.append(style);
  return style;
}

const percent = (share: number) => `${Math.round(clamp(share, 0, 1) * 1000) / 10}%`;
