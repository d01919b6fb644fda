/*
 * Shows each trainer hue twice, as a large stage and as a small figure, and adds one dark stage.
 */
import { TRAINER_HUES } from "../../../ui/trainer-hue";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * The picture paths are built from the hue's name, so a new entry in TRAINER_HUES appears here by
 * itself but needs two files: the plain .webp and the one ending in -160.webp.
 */
export default {
  group: "Основа",
  title: "Сцены и оттенки",
  wide: true,
  content: (
    <>
      <div className="kit-grid">
        {TRAINER_HUES.map((hue) => (
          <span
            key={hue}
            className="sv-stage"
            data-hue={hue}
            style={{ height: 96, borderRadius: "var(--sv-radius-tile)" }}
          >
            <Picture src={`/trainers/mascot-v1/${hue}.webp`} />
          </span>
        ))}
      </div>
      <div className="kit-line">
        {TRAINER_HUES.map((hue) => (
          <span key={hue} className="sv-figure" data-hue={hue}>
            <Picture src={`/trainers/mascot-v1/${hue}-160.webp`} />
          </span>
        ))}
      </div>
      <span
        className="sv-stage sv-stage-dark"
        style={{ height: 160, borderRadius: "var(--sv-radius-card)" }}
      >
        <Picture src="/states/comeback.webp" />
      </span>
    </>
  ),
} satisfies KitSection;
