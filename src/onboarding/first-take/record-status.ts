/*
 * Holds the words of the record screen and the props that its looks share. `recordStatusView`
 * turns the flags of a situation into one state with a status and a detail line. Several flags may
 * be true at once, so the order of its checks decides which one is told. The function keeps
 * nothing between calls.
 */
import { secondsLeftRu } from "../../core/plural-ru";
import { type MicHost, micSettingsHint } from "../../voice/mic/mic-permission";

export interface RecordStatusView {
  state: "recording" | "ready" | "denied";
  status: string;
  detail: string;
}

export interface RecordSituation {
  recording: boolean;
  starting: boolean;
  silent: boolean;
  refused: boolean;
  host: MicHost;
  /** Whether the dial itself is the button. */
  pressable: boolean;
}

export function recordStatusView(situation: RecordSituation): RecordStatusView {
  const { recording, starting, silent, refused, host, pressable } = situation;
  // `silent` counts only during a recording; left over after one, it changes nothing.
  if (recording && silent) {
    return { state: "recording", status: "Не слышим вас", detail: "Проверьте микрофон" };
  }
  if (recording) {
    const detail = pressable ? "Нажмите, чтобы закончить" : "Говорите, мы слушаем";
    return { state: "recording", status: "Идёт запись", detail };
  }
  // Comes before the refusal, so a new try after a denied one shows that the microphone is being
  // turned on and not the old denial. The state is still "ready", since no time is being counted.
  if (starting) return { state: "ready", status: "Включаем микрофон", detail: "Время ещё не идёт" };
  if (refused) {
    // Only a pressable dial can be named as the next thing to press; otherwise the hint gets no
    // such step.
    const next = pressable ? "нажмите на микрофон ещё раз" : undefined;
    return { state: "denied", status: "Микрофон выключен", detail: micSettingsHint(host, next) };
  }
  const detail = pressable ? "Нажмите на микрофон" : "Нажмите «Записать»";
  return { state: "ready", status: "Готов к записи", detail };
}

/**
 * Rounds to the nearest second, so 4.6 seconds left reads as 5 and 0.4 as 0.
 */
export const secondsLeftLabel = (seconds: number) => secondsLeftRu(Math.round(seconds));

export const PHRASE_TITLE = "Фраза о себе";
export const PHRASE_TASK = "Как вас зовут и чем вы занимаетесь";

/** What the record screens of all looks are given. */
export interface SpeakScreenProps {
  recording: boolean;
  /** From the press until the recording begins. */
  starting: boolean;
  /** Whole seconds. */
  elapsed: number;
  notice: string | null;
  silent: boolean;
  refused: boolean;
  micHost: MicHost;
  /**
   * A function and not a number, so a screen can read the level as often as it draws, without new
   * props.
   */
  level: () => number;
  live: () => boolean;
  onRecord: () => void;
  onStop: () => void;
  onSkip: () => void;
  onLater?: () => void;
  onClose: () => void;
}
