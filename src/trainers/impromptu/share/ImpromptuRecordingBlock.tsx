import { type RefObject, useEffect, useState } from "react";
import { isAndroidShell } from "../../../core/host/kind";
import { Button } from "../../../ui/kit/Button";
import { saveImpromptuRecording } from "./save-recording";
import "./ImpromptuRecordingBlock.css";

interface ImpromptuRecordingBlockProps {
  recording: Blob;
  /** For whoever wants a certain place to be heard. */
  player: RefObject<HTMLAudioElement | null>;
}

/** The round's own recording, for as long as the round is on the screen. */
export function ImpromptuRecordingBlock({ recording, player }: ImpromptuRecordingBlockProps) {
  const isInAndroidApp = isAndroidShell();
  const url = useObjectUrl(recording);
  const [isSaving, setSaving] = useState(false);
  const [status, setStatus] = useState<string | null>(null);

  async function save() {
    setSaving(true);
    setStatus(await saveImpromptuRecording(recording, url));
    setSaving(false);
  }

  return (
    <section className="sv-own-recording">
      <h3 className="sv-heading">Ваша запись</h3>
      <p className="sv-small">
        {isInAndroidApp
          ? "Запись можно послушать здесь до следующего раунда или выхода."
          : "Сохраните файл до следующего раунда или выхода."}
      </p>
      {/* biome-ignore lint/a11y/useMediaCaption: nobody has written down what was just said */}
      <audio
        ref={player}
        src={url}
        controls
        preload="metadata"
        aria-label="Прослушать запись раунда"
        onError={() =>
          url && setStatus("Браузер не смог воспроизвести запись. Попробуйте сохранить файл.")
        }
      />
      {!isInAndroidApp && (
        <Button variant="secondary" disabled={isSaving} onClick={save}>
          Сохранить / поделиться
        </Button>
      )}
      {status && (
        <p className="sv-small" role="status">
          {status}
        </p>
      )}
    </section>
  );
}

function useObjectUrl(file: Blob): string | undefined {
  const [url, setUrl] = useState<string>();
  useEffect(() => {
    const made = URL.createObjectURL(file);
    setUrl(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);
  return url;
}
