import { classNames } from "../class-names";
import { LaunchMark } from "./LaunchMark";
import "./PlumStage.css";
import "./LaunchVeil.css";

/** Covers the phone app from its launch picture until there is something to see. */
export function LaunchVeil({ mark = false, still = false }: { mark?: boolean; still?: boolean }) {
  return (
    <div
      className={classNames("sv-plum-stage launch-veil", still && "is-static")}
      aria-hidden="true"
    >
      {mark && <LaunchMark lit={false} />}
    </div>
  );
}
