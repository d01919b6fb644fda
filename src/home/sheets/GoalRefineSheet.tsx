import type { ProfileStats } from "../../api/profile";

export interface GoalRefineSheetProps {
  accessToken: string;
  open: boolean;
  onClose: () => void;
  onFocusChange?: (focusKey: ProfileStats["focusKey"]) => void;
  onRequizAnswers?: (answers: Record<string, string>) => void;
  /** The way to the goal begins anew: its percentage is 0 now, and the server knows the next one. */
  onRefined: () => void;
}

/** Keep it mounted while it is closed: it remembers how far somebody got. */
export function GoalRefineSheet(_props: GoalRefineSheetProps) {
  return null;
}
