/*
 * Passes progress and the word of the day to the phone's widgets whenever they change. Both hooks
 * wait until their data is complete, then go through one helper that loads the widget code on
 * demand and only in the native shell.
 */
import { useEffect } from "react";
import type { WordOfDay } from "../../api/home/home";
import type { PracticeProgress } from "../../api/schemas/progress";
import { moscowDayKey } from "../../core/app-day";
import { runsInNativeShell } from "../../core/host/kind";

/** The phone's widgets show what home shows; elsewhere their code isn't even loaded. */
function tellPhone(
  publish: (widgets: typeof import("../../shell/device/home-widgets")) => void,
): void {
  // A failed load is swallowed by the empty second handler, so home carries on without this
  // update.
  if (runsInNativeShell()) import("../../shell/device/home-widgets").then(publish, () => {});
}

export function useProgressWidget(progress: PracticeProgress | null, isStale: boolean): void {
  useEffect(() => {
    if (!progress || isStale) return;
    tellPhone(({ publishProgressWidget, progressWidgetInput }) =>
      publishProgressWidget(progressWidgetInput(progress, moscowDayKey())),
    );
  }, [progress, isStale]);
}

/** `streak` is undefined until it is known. */
export function useWordWidget(word: WordOfDay | null, streak: number | undefined): void {
  useEffect(() => {
    // The comparison is with undefined, not falsiness, so that a known streak of 0 is still
    // published.
    if (!word || streak === undefined) return;
    tellPhone(({ publishWordWidget, wordWidgetInput }) =>
      publishWordWidget(wordWidgetInput({ word: word.word, meaning: word.meaning, streak })),
    );
  }, [word, streak]);
}
