import { useEffect, useState } from "react";
import type { MascotPose } from "./Machine";

const CHEER_MS = 1200;

/** The bird helps to pull, and is glad of what has come out. */
export function useMascotPose(isPulling: boolean): MascotPose {
  const [isCheering, setCheering] = useState(false);

  useEffect(() => (isPulling ? () => setCheering(true) : undefined), [isPulling]);
  useEffect(() => {
    if (!isCheering) return undefined;
    const timer = setTimeout(() => setCheering(false), CHEER_MS);
    return () => clearTimeout(timer);
  }, [isCheering]);

  if (isPulling) return "pull";
  return isCheering ? "cheer" : "ready";
}
