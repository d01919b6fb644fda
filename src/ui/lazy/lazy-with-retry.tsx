import { type ComponentType, lazy } from "react";

/** A lazy component that can be loaded again: React's own keeps a failure for good. */
export function lazyWithRetry<Props extends object>(
  importer: () => Promise<{ default: ComponentType<Props> }>,
) {
  const load = () => lazy<ComponentType<Props>>(importer);
  let Screen = load();

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  const Retryable = (props: Props) => <Screen {...props} />;
  /** The next render asks for the code anew. */
  Retryable.retry = () => {
    Screen = load();
  };
  return Retryable;
}
