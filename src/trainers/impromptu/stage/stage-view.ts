import type { RecordDialState } from "../../../voice/speaking/RecordDial";
import type { ImpromptuPhase } from "../session/state";

/** What the dial shows, and the two lines under its time. */
export interface RecordingStageView {
  state: RecordDialState;
  status: string;
  detail: string;
  /** The take has ended, and its recording is being closed. */
  saving: boolean;
}

/** Why there is no recording. */
type RecordingFault = "unsupported" | "denied" | "broken";

export interface StageMoment {
  phase: ImpromptuPhase;
  micGate: boolean;
  isMicStarting: boolean;
  /** What the microphone or the recorder failed with. */
  fault: RecordingFault | null;
  micCheck: "listening" | "silent" | null;
  isRecording: boolean;
  isFinishing: boolean;
  hasRecording: boolean;
  /** The take is on its way, and somebody waits for it. */
  isSending: boolean;
}

const view = (
  state: RecordDialState,
  status: string,
  detail: string,
  saving = false,
): RecordingStageView => ({ state, status, detail, saving });

/** Null where there is nothing to record: the round then shows its topic and its time. */
export function impromptuStageView(moment: StageMoment): RecordingStageView | null {
  switch (moment.phase) {
    case "ready_gate":
      return moment.micGate ? gateView(moment) : null;
    case "speak":
      return speechView(moment);
    case "done":
      return moment.isSending ? view("sending", "Отправляем", "Запись готова") : null;
    default:
      return null;
  }
}

function gateView({ fault, micCheck, isMicStarting }: StageMoment): RecordingStageView {
  if (fault === "unsupported") {
    return view("denied", "Запись недоступна", "Можно продолжить без записи");
  }
  if (fault === "denied")
    return view("denied", "Микрофон недоступен", "Разрешите доступ в настройках");
  if (micCheck === "silent") return view("error", "Не слышим вас", "Проверьте микрофон");
  if (micCheck) return view("ready", "Проверяем микрофон", "Скажите пару слов");
  if (isMicStarting) return view("ready", "Включаем микрофон", "Время речи ещё не идёт");
  return view("ready", "Готов к записи", "Включите микрофон");
}

function speechView(moment: StageMoment): RecordingStageView | null {
  if (moment.isRecording) {
    return moment.isFinishing
      ? view("recording", "Сохраняем запись", "Ещё секунду", true)
      : view("recording", "Идёт запись", "Нажмите, чтобы закончить");
  }
  if (moment.hasRecording) return view("done", "Запись готова", "");
  if (moment.fault === "broken")
    return view("error", "Не удалось записать", "Начните новую попытку");
  return null;
}
