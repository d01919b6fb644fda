export interface FeedbackPromptSheetProps {
  accessToken: string;
  open: boolean;
  onClose: () => void;
}

export function FeedbackPromptSheet(_props: FeedbackPromptSheetProps) {
  return null;
}
