import { type BootstrapBundle, getBootstrap } from "./bootstrap";
import { peekBootstrapCopy } from "./bootstrap-stored";

export interface AskedAhead {
  /** What the device had before. */
  copy: BootstrapBundle | null;
  answer: Promise<BootstrapBundle>;
}

/** Asks for the bundle while the code of the screens that need it is still on its way. */
export function askAhead(token: string): AskedAhead {
  const copy = peekBootstrapCopy(token);
  const answer = getBootstrap(token);
  // Its failure counts only if somebody comes for it.
  answer.catch(() => {});
  return { copy, answer };
}
