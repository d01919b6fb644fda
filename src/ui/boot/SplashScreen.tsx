import type { ReactNode } from "react";
import { LaunchMark } from "./LaunchMark";
import "./SplashScreen.css";

/** A whole page in the dark that says why there is no app to see yet. */
export function SplashScreen({ role, title, lead, children }: SplashScreenProps) {
  return (
    <main className="app-surface splash-screen splash-screen--edge boot-error" role={role}>
      <div className="splash-screen__stage">
        <p className="splash-screen__wordmark">Sanvel</p>
        <LaunchMark lit={false} />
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
  /** Buttons, and whatever stands below them. */
  children?: ReactNode;
}
