import { useEffect, useState } from "react";

/** A sheet that somebody waits for. A question that is still open when its screen goes is answered no. */
export function useQuestion() {
  const [isOpen, setOpen] = useState(false);
  const [question] = useState(() => {
    let resolve: ((answer: boolean) => void) | null = null;
    function answer(given: boolean) {
      resolve?.(given);
      resolve = null;
      setOpen(false);
    }
    function ask() {
      resolve?.(false);
      setOpen(true);
      return new Promise<boolean>((settle) => {
        resolve = settle;
      });
    }
    return { ask, answer };
  });
  useEffect(() => () => question.answer(false), [question]);
  return { isOpen, ...question };
}
