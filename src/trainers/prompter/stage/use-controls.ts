import { useEffect, useRef, useState } from "react";

export type RailPanel = "none" | "speed" | "font" | "jump";

const SHOWN_MS = 2500;

/** While the text runs, the rail is out of the way unless somebody has just asked for it. */
export function useControls(isPlaying: boolean) {
  const [isAskedFor, setAskedFor] = useState(false);
  const [panel, setPanel] = useState<RailPanel>("none");
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  function hide() {
    clearTimeout(timer.current);
    setAskedFor(false);
    setPanel("none");
  }

  function show() {
    if (!isPlaying) return;
    clearTimeout(timer.current);
    setAskedFor(true);
    timer.current = setTimeout(hide, SHOWN_MS);
  }

  const toggle = () => (isPlaying && isAskedFor ? hide() : show());
  return { areHidden: isPlaying && !isAskedFor, panel, setPanel, show, hide, toggle };
}

export type Controls = ReturnType<typeof useControls>;
