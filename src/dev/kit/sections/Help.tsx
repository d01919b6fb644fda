import { HelpButton } from "../../../ui/help/HelpButton";
import type { KitSection } from "../kit-section";

export default {
  group: "Основа",
  title: "Помощь",
  content: (
    <p>
      <HelpButton bare className="section-help-trigger" aria-label="Как работает этот раздел" />{" "}
      <HelpButton
        bare
        className="section-help-trigger is-unread"
        aria-label="Как работает этот раздел, есть новое"
      />
    </p>
  ),
} satisfies KitSection;
