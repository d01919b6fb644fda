/*
 * Shows a button once the page is scrolled more than 280 pixels down, and scrolls back up smoothly
 * on a press. It follows the app's own scrolling surface, or the window if there is none.
 */
import { useEffect, useState } from "react";
import { Icon } from "../../ui/icons/Icon";
import { appSurface } from "../../ui/sheet/scroll-lock";

const FAR_PX = 280;

/** Leads back from far down a long list. */
export function ToTopButton() {
  const [isFar, setFar] = useState(false);

  useEffect(() => {
    const surface = appSurface();
    const look = () => setFar((surface?.scrollTop ?? window.scrollY) > FAR_PX);
    // Looks once at the start, since the page may already be scrolled and no event would tell.
    look();
    const scroller = surface ?? window;
    scroller.addEventListener("scroll", look, { passive: true });
    return () => scroller.removeEventListener("scroll", look);
  }, []);

  if (!isFar) return null;
  return (
    <button
      type="button"
      className="sv-knowledge__top"
      aria-label="Наверх"
      onClick={() => (appSurface() ?? window).scrollTo({ top: 0, behavior: "smooth" })}
    >
      <Icon name="chevron" size={20} />
    </button>
  );
}
