import { ENTRY_CASES } from "../../entries/cases";
import type { KitSection } from "../kit-section";

const PHONES = [
  [390, 844],
  [320, 568],
] as const;

/** Whole screens measure the window they stand in, so each has one of its own; it loads when it is opened. */
export default {
  group: "Тренажёры",
  title: "Вход в\u00a0тренажёр",
  wide: true,
  content: Object.entries(ENTRY_CASES).map(([name, entry], index) => (
    <details key={name} open={index === 0}>
      <summary className="sv-link">{`${entry?.title} · ${name}`}</summary>
      <div className="kit-phones">
        {PHONES.map(([width, height]) => (
          <iframe
            key={width}
            title={`${entry?.title}, ${width} × ${height}`}
            src={`entries.html#${name}`}
            width={width}
            height={height}
            loading="lazy"
          />
        ))}
      </div>
    </details>
  )),
} satisfies KitSection;
