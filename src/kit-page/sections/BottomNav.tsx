/*
 * Shows the app's bottom navigation on the kit page in two states, each in its own small screen:
 * the first tab active, and the middle one active. The markup is static and the buttons have no
 * handlers.
 */
import type { CSSProperties } from "react";
import { Glyph } from "../Glyph";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * Order matters, as tabs are told apart by index below: 2 is the main button and 4 carries the
 * dot.
 */
const TABS = [
  { name: "Главная", glyph: "home" },
  { name: "Курсы", glyph: "hat" },
  { name: "Практика", glyph: "mic" },
  { name: "Материалы", glyph: "book" },
  { name: "Профиль", glyph: "person" },
] as const;

/**
 * With 0 active, the pill is shown at slot 0. With 2 active, data-hidden is set to an empty
 * string, which still puts the attribute on the pill; undefined leaves it out.
 */
export default {
  group: "Поверх экрана",
  title: "Вкладки",
  content: [0, 2].map((active) => (
    <Screen key={active} height={110}>
      <nav className="bottom-nav is-over-content" aria-label="Навигация приложения">
        <span className="bottom-nav-surface">
          <i />
          <i />
          <i />
        </span>
        <span
          className="bottom-nav-pill"
          style={{ "--slot": active } as CSSProperties}
          data-hidden={active === 2 ? "" : undefined}
        />
        {TABS.map(({ name, glyph }, index) => (
          <button
            key={name}
            type="button"
            className={`bottom-nav-item ${index === 2 ? "bottom-nav-main" : ""} ${index === active ? "active" : ""}`}
            aria-current={index === active ? "page" : undefined}
          >
            <span className="bottom-nav-art">
              <Glyph name={glyph} />
            </span>
            <span className="bottom-nav-label">{name}</span>
            {index === 4 && <span className="bottom-nav-dot" />}
          </button>
        ))}
      </nav>
    </Screen>
  )),
} satisfies KitSection;
