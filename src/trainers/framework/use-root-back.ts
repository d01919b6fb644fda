import { useEffect, useEffectEvent } from "react";

/** Takes the root's back (header, swipe, messenger) for as long as `register` is given. */
export function useRootBack(
  register: ((handler: (() => boolean) | null) => void) | undefined,
  onBack: () => void,
): void {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!register) return undefined;
    register(() => {
      goBack();
      return true;
    });
    return () => register(null);
  }, [register]);
}
