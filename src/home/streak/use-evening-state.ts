/*
 * Brings the evening watch into React: the first render works out the state itself, and an effect
 * watches only while `active`, catching up at once when it starts again.
 */
import { useEffect, useState } from "react";
import { serverNow } from "../../core/server-time";
import { type EveningState, eveningStateAt, watchEveningState } from "./evening";

/** Stands still while its screen isn't `active`. */
export function useEveningState(active: boolean): EveningState {
  const [state, setState] = useState(() => eveningStateAt(new Date(serverNow())));
  useEffect(() => {
    if (!active) return undefined;
    return watchEveningState((next) => {
      // The watch repeats itself whenever the page is seen again. Keeping the held object for an
      // equal state spares a render.
      setState((held) =>
        held.dayKey === next.dayKey && held.evening === next.evening ? held : next,
      );
    }, document);
  }, [active]);
  return state;
}
