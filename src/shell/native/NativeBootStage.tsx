/*
 * Shows the shared boot stage in its launch form and tells the launch code, once mounted, that the
 * page is ready. In the iOS shell it also loads the shell's info and adds a version line.
 */
import { useEffect, useState } from "react";
import { APP_VERSION } from "../../core/app-version";
import { isIosShell } from "../../core/host/kind";
import { iosVersionLine, loadNativeShellInfo } from "../../core/host/shell-info";
import { BootStage, type BootStageProps } from "../../ui/boot/BootStage";
import { signalLaunchReady } from "./launch-reveal";

interface NativeBootStageProps extends Partial<BootStageProps> {
  onSignIn?: () => void;
}

/** The boot stage as the phone's app begins with it; without anything given, it only waits. */
export function NativeBootStage({ step = "signin", onSignIn, ...stage }: NativeBootStageProps) {
  const [versionLine, setVersionLine] = useState<string | null>(null);
  useEffect(() => {
    signalLaunchReady();
    if (!isIosShell()) return;
    void loadNativeShellInfo().then((info) => setVersionLine(iosVersionLine(info, APP_VERSION)));
  }, []);
  return (
    <BootStage
      {...stage}
      step={step}
      fromLaunch
      versionLine={versionLine ?? undefined}
      onSignInAgain={onSignIn}
    />
  );
}
