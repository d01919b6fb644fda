/*
 * Puts the help button, close mark and chevron in one row to compare their variants.
 */
import { HelpButton } from "../../../ui/help/HelpButton";
import { Chevron } from "../../../ui/icons/Chevron";
import { CloseMark } from "../../../ui/sheet/CloseMark";
import type { KitSection } from "../kit-section";

/**
 * The help buttons get no children, so aria-label names them. The second label also says there is
 * something new, since a class name isn't read aloud.
 */
export default {
  group: "Основа",
  title: "Помощь, крестик и уголок",
  content: (
    <p style={{ display: "flex", alignItems: "center", gap: 12 }}>
      <HelpButton bare aria-label="Как работает этот раздел" />
      <HelpButton bare className="is-unread" aria-label="Как работает этот раздел, есть новое" />
      <CloseMark />
      <CloseMark tone="disc" size={32} />
      <Chevron to="left" />
      <Chevron />
      <Chevron to="down" />
    </p>
  ),
} satisfies KitSection;
