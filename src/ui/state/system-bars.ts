import { tellNativeShell } from "../../core/host/shell-plugin";

/** Behind the first screens, until they can be shown. */
export const FIRST_RUN_BACKDROP =
  "radial-gradient(circle at 50% 30%, #3a1520 0, #22101a 62%, #140a10 100%)";

let holds = 0;

/** Dark screens want light signs in the phone's own bars. The last one to leave turns them back. */
export function holdLightSystemBars(): () => void {
  let isHeld = true;
  holds += 1;
  applyStyle();
  return () => {
    if (!isHeld) return;
    isHeld = false;
    holds -= 1;
    applyStyle();
  };
}

const applyStyle = () =>
  void tellNativeShell("setSystemBars", { style: holds > 0 ? "light" : "dark" });
