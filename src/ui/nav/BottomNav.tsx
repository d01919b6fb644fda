import { type CSSProperties, type MouseEvent, useEffect, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import { useWhenOnline } from "../../core/util/use-when-online";
import { classNames } from "../class-names";
import { startPress } from "../kit/press-mark";
import { recordTabOrigin } from "./tab-origin";
import "./BottomNav.css";

const TABS: readonly { id: TabKey; label: string; art: string }[] = [
  { id: "home", label: "Главная", art: "home" },
  { id: "courses", label: "Курсы", art: "courses" },
  { id: "practice_hub", label: "Практика", art: "practice" },
  { id: "knowledge", label: "Материалы", art: "materials" },
  { id: "profile", label: "Профиль", art: "profile" },
];

interface BottomNavProps {
  /** A screen that is no tab leaves all of them unlit. */
  active: ScreenKey;
  /** Also for the tab that is active already. */
  onSelect: (tab: TabKey) => void;
  /** A finger is on its way: time to begin loading. */
  onPrefetch?: (tab: TabKey) => void;
  /** An answer from support is waiting in the profile. */
  profileDot?: boolean;
}

/** The bar of the five main screens. Practice stands out in the middle. */
export function BottomNav({ active, onSelect, onPrefetch, profileDot = false }: BottomNavProps) {
  const isOverContent = useSurfaceScrolled();

  function select(tab: TabKey, event: MouseEvent) {
    if (tab !== active) {
      hapticSelection();
      recordTabOrigin(event.currentTarget);
    }
    onSelect(tab);
  }

  return (
    <nav
      className={classNames("bottom-nav", isOverContent && "is-over-content")}
      aria-label="Навигация приложения"
    >
      <span className="bottom-nav-surface" aria-hidden="true">
        <i />
        <i />
        <i />
      </span>
      <span
        className="bottom-nav-pill"
        style={{ "--slot": TABS.findIndex(({ id }) => id === active) } as CSSProperties}
        data-hidden={active === "practice_hub" ? "" : undefined}
        aria-hidden="true"
      />
      {TABS.map(({ id, label, art }) => {
        const isActive = id === active;
        const hasDot = id === "profile" && profileDot;
        const prefetch = isActive ? undefined : () => onPrefetch?.(id);
        const classes = ["bottom-nav-item", id === "practice_hub" && "bottom-nav-main"];
        return (
          <button
            key={id}
            type="button"
            className={classNames(...classes, isActive && "active")}
            aria-current={isActive ? "page" : undefined}
            aria-label={hasDot ? "Профиль, есть ответ поддержки" : undefined}
            onPointerDown={(event) => {
              startPress(event);
              prefetch?.();
            }}
            onTouchStart={prefetch}
            onClick={(event) => select(id, event)}
          >
            <span className="bottom-nav-art" aria-hidden="true">
              <MenuPicture className="is-idle" src={`/menu/${art}-idle.webp`} />
              <MenuPicture className="is-lit" src={`/menu/${art}-active.webp`} />
            </span>
            <span className="bottom-nav-label">{label}</span>
            {hasDot && <span className="bottom-nav-dot" aria-hidden="true" />}
          </button>
        );
      })}
    </nav>
  );
}

/** Its label says enough until the picture comes. */
function MenuPicture({ className, src }: { className: string; src: string }) {
  const [isMissing, setMissing] = useState(false);
  useWhenOnline(isMissing, () => setMissing(false));
  if (isMissing) return null;
  return (
    <img
      className={className}
      src={src}
      alt=""
      draggable={false}
      onError={() => setMissing(true)}
    />
  );
}

/** Whether something of the page has gone under the bar. The page scrolls in its surface. */
function useSurfaceScrolled(): boolean {
  const [isScrolled, setScrolled] = useState(false);

  useEffect(() => {
    const look = ({ target }: { target: EventTarget | null }) => {
      if (!(target instanceof Element) || !target.classList.contains("app-surface")) return;
      setScrolled(target.scrollTop > 2);
    };
    // With the next frame, for which the page is laid out anyway.
    const frame = requestAnimationFrame(() =>
      look({ target: document.querySelector(".app-surface") }),
    );
    // Scrolling doesn't bubble.
    document.addEventListener("scroll", look, { capture: true, passive: true });
    return () => {
      cancelAnimationFrame(frame);
      document.removeEventListener("scroll", look, { capture: true });
    };
  }, []);

  return isScrolled;
}
