import { onThisDeviceRu } from "../core/host/kind";
import type { RecordDialState } from "../voice/speaking/RecordDial";

/** What went wrong with the microphone, by the recorder's own words; null when nothing did. */
export function classifyMicError(errorText: string | null | undefined): "denied" | "broken" | null {
  if (!errorText) return null;
  return errorText.startsWith("Не удалось включить микрофон") ? "denied" : "broken";
}

interface RecorderFacts {
  error?: "unsupported" | "denied" | "broken" | null;
  /** The answer may be written instead. */
  textAllowed?: boolean;
  recording?: boolean;
  /** The take has ended, and its recording is still on its way. */
  finishing?: boolean;
  uploading?: boolean;
  hasBlob?: boolean;
  starting?: boolean;
  secondTake?: boolean;
}

export interface RecorderStatus {
  state: RecordDialState;
  status: string;
  detail: string;
  saving: boolean;
}

/** The record dial, and the two lines under it. */
export function recorderStatus(facts: RecorderFacts): RecorderStatus {
  const { error, recording, finishing } = facts;
  const line = (state: RecordDialState, status: string, detail: string, saving = false) => ({
    state,
    status,
    detail,
    saving,
  });

  if (error === "unsupported") {
    const detail = facts.textAllowed ? "Можно ответить текстом" : "Попробуйте другое устройство";
    return line("denied", "Запись недоступна", detail);
  }
  if (error === "denied") {
    return line("denied", "Микрофон недоступен", "Разрешите доступ в настройках");
  }
  if (error === "broken") return line("error", "Не удалось записать", "Начните новую попытку");
  if (recording && finishing) return line("recording", "Сохраняем запись", "Ещё секунду", true);
  if (recording) return line("recording", "Идёт запись", "Говорите по шагам");
  if (facts.uploading) return line("sending", "Отправляем", "Запись готова");
  if (facts.hasBlob) return line("done", "Запись готова", `Сохранили ${onThisDeviceRu()}`);
  if (facts.starting) return line("ready", "Включаем микрофон", "Запись начнётся сразу");
  const title = facts.secondTake ? "Вторая попытка" : "Готов к записи";
  return line("ready", title, "Время пойдёт после нажатия");
}
