import { Icon } from "./Icon";
import "./Chevron.css";

interface ChevronProps {
  /** Right leads on, left leads back, down opens; it turns up by itself while its holder is open. */
  to?: "right" | "left" | "down" | "up";
}

/** The angle of rows, links, back buttons and whatever folds out. */
export const Chevron = ({ to = "right" }: ChevronProps) => (
  <Icon name="chevron" size={to === "left" ? 24 : 15} className={`sv-chevron sv-chevron--${to}`} />
);
