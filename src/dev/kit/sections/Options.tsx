/*
 * Shows tiles where the order of choosing matters, frozen after two picks. A picked tile has
 * aria-pressed true and its number in sv-mark, and the second one adds is-second. The number and
 * the class are written by hand, so they have to be changed together. The last tile shows the
 * disabled look, unpressed and without a number.
 */
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

export default {
  group: "Ввод",
  title: "Плитки с порядком",
  content: (
    <div className="sv-options">
      <button type="button" className="sv-option" aria-pressed="true">
        <span>Много «э-э» и&nbsp;«ну»</span>
        <Picture src="/trainers/mascot-v1/diction-160.webp" />
        <i className="sv-mark">1</i>
      </button>
      <button type="button" className="sv-option is-second" aria-pressed="true">
        <span>Мысль уходит в&nbsp;сторону</span>
        <Picture src="/trainers/mascot-v1/speech-structure-160.webp" />
        <i className="sv-mark">2</i>
      </button>
      <button type="button" className="sv-option" aria-pressed="false">
        <span>Трудно убедить</span>
        <Picture src="/trainers/mascot-v1/persuasion-160.webp" />
      </button>
      <button type="button" className="sv-option" aria-pressed="false" disabled>
        <span>Теряюсь, если спрашивают</span>
        <Picture src="/trainers/mascot-v1/impromptu-160.webp" />
      </button>
    </div>
  ),
} satisfies KitSection;
