/*
 * Draws the form under a thread: the picked picture, the upload state, the counter, and a row with
 * the picker, the field and the send button. It keeps no state of its own. The text and the
 * screenshot come from the caller, changes go back through onType and the screenshot's methods,
 * and onSend takes no arguments, so the caller sends what it holds itself.
 */
import { SUPPORT_MESSAGE_MAX } from "../../../api/text-limits";
import { hapticImpact } from "../../../core/bridge/haptics";
import { Icon } from "../../../ui/icons/Icon";
import { GrowingField } from "../../../ui/kit/GrowingField";
import {
  AttachmentThumb,
  ScreenshotPicker,
  UPLOADING_LABEL,
  UploadError,
} from "../screenshot/Screenshot";
import type { Screenshot } from "../screenshot/use-screenshot";
import { charsLeftLine } from "../support-copy";
import "../../../ui/patterns/Composer.css";
import "../../../ui/patterns/Field.css";

interface SupportComposerProps {
  text: string;
  screenshot: Screenshot;
  onType: (text: string) => void;
  onSend: () => void;
}

export function SupportComposer({ text, screenshot, onType, onSend }: SupportComposerProps) {
  const { attachment, isUploading, failure } = screenshot;
  // A picture may go without text, but spaces alone may not. While an upload runs, sending is
  // blocked even with text typed, or the message would leave without its picture.
  const canSend = (text.trim() !== "" || attachment !== null) && !isUploading;
  const charsLeft = charsLeftLine(text.length);

  return (
    <div className="sv-composer sv-thread__composer">
      {attachment && (
        <AttachmentThumb previewUrl={attachment.previewUrl} onRemove={screenshot.remove} />
      )}
      {isUploading && (
        <p className="sv-small" role="status">
          {UPLOADING_LABEL}
        </p>
      )}
      {failure && <UploadError failure={failure} />}
      {charsLeft && <p className="sv-small">{charsLeft}</p>}
      <div className="sv-composer-row">
        <ScreenshotPicker disabled={isUploading} onPick={screenshot.pick} />
        <GrowingField
          className="sv-input"
          aria-label="Сообщение"
          placeholder="Сообщение"
          maxLength={SUPPORT_MESSAGE_MAX}
          value={text}
          onChange={({ target }) => {
            // Typing takes the last upload error off the screen.
            screenshot.setFailure(null);
            onType(target.value);
          }}
        />
        <button
          type="button"
          className="sv-send"
          aria-label="Отправить"
          disabled={!canSend}
          onClick={() => {
            hapticImpact("light");
            onSend();
          }}
        >
          <Icon name="send" />
        </button>
      </div>
    </div>
  );
}
