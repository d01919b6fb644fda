/*
 * Draws score rings and a card of criteria with meters. A ring's arc is computed here from a
 * percentage, while a meter's style comes from scoreBarStyle, given the same number that is
 * printed next to it.
 */
import type { CSSProperties } from "react";
import { scoreBarStyle } from "../../../voice/feedback/criteria";
import type { KitSection } from "../kit-section";

/**
 * Text and percent are separate on purpose of display: the idle ring says 42 but is filled to 70.
 * Text is the key as well.
 */
const RINGS = [
  { text: "64", percent: 64, size: 92, kind: "" },
  { text: "81", percent: 81, size: 92, kind: "is-good" },
  { text: "42", percent: 70, size: 64, kind: "is-idle" },
];

/**
 * With pathLength 100 a dash length reads as a percentage: "64 100" paints 64 and then a gap long
 * enough to cover the rest. Radius 40 plus half the stroke is 44, which fits the 46 available.
 */
export default {
  group: "Баллы и рост",
  title: "Баллы",
  content: (
    <>
      <div className="kit-line">
        {RINGS.map(({ text, percent, size, kind }) => (
          <span
            key={text}
            className={`sv-ring ${kind}`}
            style={{ "--size": `${size}px` } as CSSProperties}
          >
            <svg viewBox="0 0 92 92" strokeWidth="8" aria-hidden="true">
              <circle cx="46" cy="46" r="40" />
              <circle cx="46" cy="46" r="40" pathLength="100" strokeDasharray={`${percent} 100`} />
            </svg>
            <b>{text}</b>
          </span>
        ))}
      </div>
      <ul className="sv-card sv-criteria">
        <li>
          <span>По делу</span>
          <small className="is-up">↑6</small>
          <b>74</b>
          <span className="sv-meter is-in" style={scoreBarStyle(74)} />
        </li>
        <li>
          <span>Ясность</span>
          <small />
          <b>68</b>
          <span className="sv-meter is-near" style={scoreBarStyle(68)} />
        </li>
        <li>
          <span>Примеры</span>
          <small />
          <b>34</b>
          <span className="sv-meter is-low" style={scoreBarStyle(34)} />
        </li>
      </ul>
    </>
  ),
} satisfies KitSection;
