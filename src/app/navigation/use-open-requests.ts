import { useEffect } from "react";
import { onProgramOpen } from "../../ui/state/practice/program-requests";
import { onDialogsLaunchRequest } from "../../ui/switches/dialogs";
import { readProgramSwitches } from "../../ui/switches/switches";
import { useRoot } from "../root/root";
import { openDialogsScreen } from "./navigation";
import { openScreen } from "./open-screen";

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
