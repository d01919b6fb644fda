import { BoundText } from "./BoundText";
import { useFailureText } from "./failure-text";

interface FailureTextProps {
  text: string;
  /** As in `BoundText`. */
  bound?: boolean;
}

/**
 * Why something failed, for any markup: a text that blames the line says so only while the line is to
 * blame. Use it for every failure, whatever its text says today.
 */
export function FailureText({ text, bound = false }: FailureTextProps) {
  const said = useFailureText(text);
  return bound ? <BoundText text={said} /> : said;
}
