/*
 * Turns a recording into a named file and offers it to the system's share sheet, or to a download
 * where files can't be shared. Success and failure both end in a sentence for the person, so the
 * caller only has to show it.
 */
import { isShareAbortError } from "../../../ui/share/share-channels";

const ENDINGS = [
  ["mp4", "m4a"],
  ["ogg", "ogg"],
] as const;

export function recordingFile(recording: Blob): File {
  // Looks for a part of the type, because codecs may follow it: audio/ogg;codecs=opus gives ogg.
  // An empty or unmatched type ends as webm.
  const [, ending] = ENDINGS.find(([part]) => recording.type.includes(part)) ?? ["", "webm"];
  return new File([recording], `sanvel-exprompt.${ending}`, { type: recording.type });
}

const TEMPORARY_URL_MS = 1000;

/** Gives the recording to another app, or to the downloads. Tells what came of it. */
export async function saveImpromptuRecording(recording: Blob, url?: string): Promise<string> {
  try {
    const file = recordingFile(recording);
    if (navigator.canShare?.({ files: [file] })) {
      await navigator.share({ files: [file], title: "Запись Экспромта" });
      return "Файл передан выбранному приложению.";
    }
    if (!("download" in HTMLAnchorElement.prototype)) {
      return "Этот браузер не поддерживает сохранение файла. Запись доступна для прослушивания до выхода.";
    }
    download(file, url);
    return "Запрошено скачивание. Если файл не появился, сохранение недоступно в этом браузере.";
  } catch (error) {
    // Closing the share sheet rejects the promise as well, and is told apart from a real failure.
    return isShareAbortError(error)
      ? "Сохранение отменено. Запись осталась здесь."
      : "Не удалось сохранить файл. Запись осталась здесь — попробуйте ещё раз.";
  }
}

function download(file: File, url?: string) {
  const link = document.createElement("a");
  link.href = url ?? URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  // Only an address made here is revoked, since one passed in is still used by its owner. The
  // delay gives the download time to start.
  if (!url) setTimeout(() => URL.revokeObjectURL(link.href), TEMPORARY_URL_MS);
}
