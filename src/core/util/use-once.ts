import { useRef } from "react";

/** For what may end in several ways, some of them at once: only the first call goes through. */
export function useOnce(call: () => void): () => void {
  const isDone = useRef(false);
  return () => {
    if (isDone.current) return;
    isDone.current = true;
    call();
  };
}
