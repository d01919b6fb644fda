import { type CSSProperties, Fragment } from "react";
import { classNames } from "../../../ui/class-names";
import { bindWords } from "../../../ui/kit/BoundText";
import "./IntroWords.css";

const LONG_LINE = 44;
/** The rest of a long line comes together, or its end would keep people waiting. */
const LAST_DELAYED_WORD = 7;

/** The main line of an intro: its words come one after the other. */
export const IntroWords = ({ text }: { text: string }) => (
  <p className={classNames("sv-intro-words", text.length > LONG_LINE && "is-long")}>
    {bindWords(text).map((words, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the words never change their order
      <Fragment key={index}>
        {index > 0 && " "}
        <span style={{ "--i": Math.min(index, LAST_DELAYED_WORD) } as CSSProperties}>{words}</span>
      </Fragment>
    ))}
  </p>
);
