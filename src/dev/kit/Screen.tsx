import type { CSSProperties, ReactNode } from "react";

/** A small screen inside the page, for what covers the whole screen. */
export function Screen({ height, children }: { height: number; children: ReactNode }) {
  return (
    <div className="kit-screen" style={{ "--height": `${height}px` } as CSSProperties}>
      {children}
    </div>
  );
}
