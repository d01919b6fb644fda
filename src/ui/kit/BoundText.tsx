import { Fragment, type ReactNode } from "react";

/**
 * For large type and short texts: no line ends in a short word or begins with a dash, and a number
 * keeps its unit. The text itself stays as it is for whoever searches or copies it. What is no
 * plain text passes untouched.
 */
export const BoundText = ({ text }: { text: ReactNode }) =>
  typeof text !== "string"
    ? text
    : bindWords(text).map((words, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: words have no other name than their place
        <Fragment key={index}>
          {index > 0 && " "}
          {words.includes(" ") ? <span style={{ whiteSpace: "nowrap" }}>{words}</span> : words}
        </Fragment>
      ));

/** "1." at the head of an item is a number too. */
const SHORT_OR_NUMBER = /(^|[\s«(])(\p{L}{1,2}|\S*\d)$|^\d\.$/u;

/** The words, those that belong together in one piece. */
export function bindWords(text: string): string[] {
  const groups: string[] = [];
  for (const word of text.split(" ")) {
    const last = groups.at(-1);
    if (last !== undefined && (word === "—" || SHORT_OR_NUMBER.test(last))) {
      groups[groups.length - 1] = `${last} ${word}`;
    } else groups.push(word);
  }
  return groups;
}
