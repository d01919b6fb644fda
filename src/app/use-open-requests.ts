import { useEffect } from "react";
import { onDialogsLaunchRequest } from "../ui/state/dialogs";
import { onProgramOpen } from "../ui/state/program-requests";
import { readProgramSwitches } from "../ui/state/switches";
import { openDialogsScreen } from "./navigation";
import { openScreen } from "./open-screen";
import { useRoot } from "./root/root";

/** The program and the talks are opened from many places, which know nothing of the root. */
export function useOpenRequests(): void {
  const root = useRoot();
  useEffect(
    () =>
      onProgramOpen((programEntry) => {
        if (!readProgramSwitches().programV1) return;
        root.opening.set({ programEntry });
        openScreen(root, "program");
      }),
    [root],
  );
  useEffect(() => onDialogsLaunchRequest((returnTo) => openDialogsScreen(root, returnTo)), [root]);
}
