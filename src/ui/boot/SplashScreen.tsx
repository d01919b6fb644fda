import type { ReactNode } from "react";
import { LaunchMark } from "./LaunchMark";
import "./SplashScreen.css";

/** A whole page that says why there is no app to see yet. In the dark, unless the lights are on already. */
export function SplashScreen({
  role,
  title,
  lead,
  daylight = false,
  art,
  children,
}: SplashScreenProps) {
  const classes = "app-surface splash-screen splash-screen--edge boot-error";
  return (
    <main className={daylight ? `${classes} is-daylight` : classes} role={role}>
      <div className="splash-screen__stage">
        <p className="splash-screen__wordmark">Sanvel</p>
        {art ?? <LaunchMark lit={false} />}
        <h1 className="sv-title">{title}</h1>
        <p className="splash-screen__lead">{lead}</p>
        {children && <div className="splash-screen__actions">{children}</div>}
      </div>
    </main>
  );
}

export interface SplashScreenProps {
  role?: "alert" | "status";
  title: string;
  lead: ReactNode;
  daylight?: boolean;
  /** In the place of the dim songbird. */
  art?: ReactNode;
  /** Buttons, and whatever stands below them. */
  children?: ReactNode;
}
