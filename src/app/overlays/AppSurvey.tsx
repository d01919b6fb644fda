import { useEffect, useEffectEvent, useLayoutEffect } from "react";
import { APP_VERSION } from "../../core/app-version";
import { messengerWebApp } from "../../core/host/platform";
import { AppSurveySheetHost } from "../../ui/survey/AppSurveySheetHost";
import { useAppSurvey } from "../../ui/survey/use-app-survey";
import { useMemberToken } from "../effects/use-member-token";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { useHomeOverlay } from "./home-overlay";

/** Asks how people like the app, in a calm moment at home or when they want to say it themselves. */
export function AppSurvey() {
  const root = useRoot();
  const token = useMemberToken();
  const onHome = useField(root.screen, "screen") === "home";
  const isHomeCovered = useField(root.screen, "homeOverlay");
  const hasCountedDay = useField(root.sheets, "countedDay") !== null;
  const isRequested = useField(root.sheets, "rateApp") === "requested";
  const { app_survey, app_survey_triggers_v2 } = useField(root.data, "flags");
  const overlayBusy = useHomeOverlay() !== null || isHomeCovered || hasCountedDay;

  const { open, canOpenManually, openManually, dismiss, submit, close } = useAppSurvey({
    token,
    onHome,
    overlayBusy,
    appVersion: APP_VERSION,
    platform: messengerWebApp()?.platform,
    triggersV2: app_survey && app_survey_triggers_v2,
  });

  const openRequested = useEffectEvent(openManually);
  useEffect(() => {
    if (isRequested) openRequested();
    root.sheets.set({ rateApp: canOpenManually ? "possible" : null });
  }, [root, canOpenManually, isRequested]);

  // Before the paint: what waits for the survey must not show beside it for a frame.
  useLayoutEffect(() => {
    root.sheets.set({ isSurveyOpen: open });
    return () => root.sheets.set({ isSurveyOpen: false });
  }, [root, open]);

  return <AppSurveySheetHost open={open} onDismiss={dismiss} onSubmit={submit} onClose={close} />;
}
