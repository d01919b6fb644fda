import { BoundText } from "./BoundText";
import { useFailureText } from "./failure-text";

interface FailureTextProps {
  text: string;
  /** As in `BoundText`. */
  bound?: boolean;
}

/**
 * Why something failed, in whatever markup. Every such text is drawn by this, also one that can't be about
 * the network yet: what it says of the line then holds.
 */
export function FailureText({ text, bound = false }: FailureTextProps) {
  const said = useFailureText(text);
  return bound ? <BoundText text={said} /> : said;
}
