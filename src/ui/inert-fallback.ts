/**
 * `inert` came with iOS 15.5 and WebView 102. Before that, this keeps the focus and screen readers out
 * of what carries the attribute; `base.css` keeps the fingers out.
 */
export function installInertFallback(): void {
  if (Object.hasOwn(HTMLElement.prototype, "inert")) return;

  Object.defineProperty(HTMLElement.prototype, "inert", {
    configurable: true,
    get(this: HTMLElement) {
      return this.hasAttribute("inert");
    },
    set(this: HTMLElement, isInert: boolean) {
      this.toggleAttribute("inert", Boolean(isInert));
    },
  });

  document.addEventListener("focusin", ({ target }) => {
    if (target instanceof HTMLElement && target.closest("[inert]")) target.blur();
  });

  const hidden = new Set<Element>();
  new MutationObserver(() => {
    for (const element of hidden) {
      if (element.isConnected && element.hasAttribute("inert")) continue;
      element.removeAttribute("aria-hidden");
      hidden.delete(element);
    }
    for (const element of document.querySelectorAll("[inert]:not([aria-hidden])")) {
      element.setAttribute("aria-hidden", "true");
      hidden.add(element);
    }
  }).observe(document.body, { subtree: true, childList: true, attributeFilter: ["inert"] });
}
