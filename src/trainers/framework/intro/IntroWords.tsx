import type { CSSProperties } from "react";
import { bindWords } from "../../../core/bind-words";
import "./IntroWords.css";

const LONG_LINE = 44;
/** The rest of a long line comes together, or its end would keep people waiting. */
const LAST_DELAYED_WORD = 7;

/** The main line of an intro: its words come one after the other. */
export const IntroWords = ({ text }: { text: string }) => (
  <p className={`sv-intro-words${text.length > LONG_LINE ? " is-long" : ""}`}>
    {bindWords(text)
      .split(" ")
      .map((word, index) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: the words never change their order
          key={index}
          style={{ "--i": Math.min(index, LAST_DELAYED_WORD) } as CSSProperties}
        >
          {word}{" "}
        </span>
      ))}
  </p>
);
