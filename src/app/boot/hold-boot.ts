import type { Root } from "../root/root";

/** Ends a start that a newer one has overtaken, or whose root is gone. Nobody is told. */
export class BootOverError extends Error {
  override name = "BootOverError";
}

export interface HeldBoot {
  /** Lets an answer through while this start is the current one. */
  <T>(answer: T): T;
  (): void;
  isOver(): boolean;
}

/**
 * Only the newest start may touch the root. Every answer that a start has waited for passes here:
 *
 *     const sameBoot = holdBoot(root);
 *     const answer = sameBoot(await signIn());
 */
export function holdBoot(root: Root): HeldBoot {
  const { attempt } = root.boot.get();
  const isOver = () => root.page.isGone || root.boot.get().attempt !== attempt;

  function sameBoot<T>(answer?: T) {
    if (isOver()) throw new BootOverError();
    return answer as T;
  }
  sameBoot.isOver = isOver;
  return sameBoot;
}
