import type { ReactNode } from "react";
import "./HomePin.css";

/** Holds one button at the bottom of the tab, above the bar; what scrolls beneath fades out. */
export const HomePin = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className="sv-home-pin" data-home-cta={name}>
    {children}
  </div>
);
