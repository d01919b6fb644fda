import type { ComponentType } from "react";
import { createLateModule } from "../../core/late-module";

export interface LiveTalkScreenProps {
  accessToken: string;
  talkEnabled: boolean;
  onClose: () => void;
}

/** The screen's code, which the practice tab fetches when its row is pressed. */
export const liveTalkChunk = createLateModule<{
  LiveTalkScreen: ComponentType<LiveTalkScreenProps>;
}>();
