import { Component, type ReactNode, Suspense, useState } from "react";
import { createChunkPort } from "../lazy/chunk-port";
import type { AppSurveyAnswer } from "./use-app-survey";

export interface AppSurveySheetProps {
  open: boolean;
  onDismiss: (mode: "later" | "never") => void;
  onSubmit: (answer: AppSurveyAnswer) => Promise<void>;
  onClose: () => void;
}

const surveySheet = createChunkPort<{ AppSurveySheet: AppSurveySheetProps }>();
export const plugInAppSurveySheet = surveySheet.plugIn;
const AppSurveySheet = surveySheet.component("AppSurveySheet");

/** Once the survey was open it stays mounted, and with it what was written into it. */
export function AppSurveySheetHost(sheet: AppSurveySheetProps) {
  const [wasOpened, setOpened] = useState(sheet.open);
  if (sheet.open && !wasOpened) setOpened(true);
  if (!wasOpened) return null;
  return (
    <SurveyBoundary open={sheet.open} onFailure={sheet.onClose}>
      <Suspense>
        <AppSurveySheet {...sheet} />
      </Suspense>
    </SurveyBoundary>
  );
}

interface SurveyBoundaryProps {
  open: boolean;
  onFailure: () => void;
  children: ReactNode;
}

/** A sheet that doesn't come counts as closed, and comes anew when it is opened again. */
class SurveyBoundary extends Component<SurveyBoundaryProps> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch() {
    this.props.onFailure();
  }

  override componentDidUpdate(previous: SurveyBoundaryProps) {
    const isReopened = this.props.open && !previous.open;
    if (isReopened && this.state.hasFailed) this.setState({ hasFailed: false });
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
