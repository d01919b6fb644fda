/*
 * Gives the live talk screens their common props and one name for the list.
 */
import type { ReactNode } from "react";
import type { LiveTalk, LiveTalkState } from "../live-talk";

export interface ViewProps {
  talk: LiveTalk;
  state: LiveTalkState;
  bar: ReactNode;
}

export const LIST = "Мои разговоры";
