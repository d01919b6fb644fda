/*
 * Lets the speaker hear the round's recording and, outside the Android app, save or share it. The
 * same blob goes to the player and to saveImpromptuRecording. One status line serves both: it
 * shows the answer to the saving or the player's failure, whichever came last.
 */
import { type RefObject, useState } from "react";
import { isAndroidShell } from "../../../core/host/kind";
import { Button } from "../../../ui/kit/Button";
import { AudioPlayer } from "../../../voice/play/AudioPlayer";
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
  const [isSaving, setSaving] = useState(false);
  const [status, setStatus] = useState<string | null>(null);

  async function save() {
    // Disables the button while the sharing or download is pending, so a second press can't start
    // another.
    setSaving(true);
    // The player's address is passed on so that a download can reuse it; without a mounted player
    // it is undefined, and a temporary one is made. The function answers failures with text
    // instead of throwing, so the button is enabled again afterwards.
    setStatus(await saveImpromptuRecording(recording, player.current?.src));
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
      <AudioPlayer
        source={recording}
        player={player}
        label="Прослушать запись раунда"
        onError={() =>
          setStatus("Браузер не смог воспроизвести запись. Попробуйте сохранить файл.")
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
