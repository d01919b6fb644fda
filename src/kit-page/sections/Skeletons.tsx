/*
 * Static samples of loading placeholders: a section with a row and a grid of two tiles, and below
 * it a card built from the shared skeleton classes.
 */
import type { KitSection } from "../kit-section";

/**
 * The inline sizes imitate the content that is awaited, such as a 40 by 40 icon beside a longer
 * and a shorter line. The hue names are put into a CSS variable name, so "diction" reads
 * --sv-trainer-diction-tint, and a new hue needs a variable of that form.
 */
export default {
  group: "Сообщения",
  title: "Пока грузится",
  content: (
    <>
      <div className="sv-skel">
        <div className="sv-skel-section">
          <div className="sv-skel-row">
            <span className="sv-skel-block" style={{ width: 40, height: 40, borderRadius: 12 }} />
            <div className="sv-skel-col">
              <span className="sv-skel-bar" style={{ width: "72%" }} />
              <span className="sv-skel-bar" style={{ width: "40%", height: 10 }} />
            </div>
          </div>
          <div className="sv-skel-grid">
            {["diction", "impromptu"].map((hue) => (
              <div key={hue} className="sv-skel-col">
                <span
                  className="sv-skel-block"
                  style={{ height: 96, background: `var(--sv-trainer-${hue}-tint)` }}
                />
                <span className="sv-skel-bar" style={{ width: "80%" }} />
              </div>
            ))}
          </div>
        </div>
      </div>
      <div className="sv-skeleton-card sv-skel">
        <span className="sv-skel-block sv-skeleton-block" />
        <span className="sv-skel-bar" />
        <span className="sv-skel-bar short" />
      </div>
    </>
  ),
} satisfies KitSection;
