/*
 * Prints the icon set: every glyph as it is, a few of them filled, and the entry action icons.
 */
import { EntryActionIcon } from "../../../ui/icons/EntryActionIcon";
import { GLYPHS } from "../../../ui/icons/glyphs";
import { Icon } from "../../../ui/icons/Icon";
import type { IconName } from "../../../ui/icons/icon-name";
import type { KitSection } from "../kit-section";

/**
 * Read from GLYPHS, so a new glyph shows up here by itself; the cast is needed because Object.keys
 * returns plain strings.
 */
const NAMES = Object.keys(GLYPHS) as IconName[];
/**
 * Listed by hand but checked by type: a name missing from IconName fails to compile.
 */
const SOLID: IconName[] = ["home", "spark", "user", "star", "heart", "bolt", "moon", "bell"];

export default {
  group: "Основа",
  title: "Значки",
  content: (
    <>
      <div className="kit-line">
        {NAMES.map((name) => (
          <span key={name} title={name}>
            <Icon name={name} />
          </span>
        ))}
      </div>
      <div className="kit-line">
        {SOLID.map((name) => (
          <Icon key={name} name={name} filled />
        ))}
      </div>
      <div className="kit-line">
        {(["spin", "pick", "more", "again", "new-topic", "save", "more-text"] as const).map(
          (name) => (
            <EntryActionIcon key={name} name={name} />
          ),
        )}
      </div>
    </>
  ),
} satisfies KitSection;
