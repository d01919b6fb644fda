import type { ComponentType } from "react";
import { createLateModule } from "../../core/late-module";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredText } from "../../core/storage";
import { createStore, onAccountChange, useStore } from "../../core/store";
import { noteIssueAction } from "../../core/telemetry/issue-context";

export interface LiveTalkScreenProps {
  accessToken: string;
  talkEnabled: boolean;
  onClose: () => void;
}

interface LiveTalkCode {
  LiveTalkScreen: ComponentType<LiveTalkScreenProps>;
}

/** The screen's code, which comes when its row is pressed. */
export const liveTalkChunk = createLateModule<LiveTalkCode>();

/*
 * A talk lies over the whole app, not in the screen that opened it: nothing that loads, fails or changes
 * there may end a recording. `LiveTalkHost` draws it.
 */
const opened = createStore<LiveTalkCode | "failed" | null>(null);

export const useOpenLiveTalk = () => useStore(opened);

let latestPress = 0;

/** For a screen that is left: a talk whose code is still on its way doesn't open over the next one. */
export function forgetLiveTalkPress(): void {
  latestPress += 1;
}

export async function openLiveTalk(): Promise<void> {
  latestPress += 1;
  const press = latestPress;
  noteIssueAction("open:live_talk");
  opened.set(null);
  const code = await liveTalkChunk.load().catch(() => "failed" as const);
  if (press === latestPress) opened.set(code);
}

export function closeLiveTalk(): void {
  forgetLiveTalkPress();
  opened.set(null);
}
onAccountChange(closeLiveTalk);

/** Where the ends of talks lie that the server hasn't heard of. */
export const endedTalksKey = () => accountScopedKey("sanvel.draft.take.live");

/** Only then `ended-talks.ts` has something to send. */
export const hasEndedTalks = () => readStoredText(endedTalksKey()) !== null;
