/*
 * Draws the steps of attaching a screenshot: the button that opens the file dialog, the thumbnail
 * of what is attached and the message of a failed upload. None of them keeps the file: it leaves
 * through onPick, and the attachment or the failure comes back in through props.
 */
import { type ReactNode, useRef } from "react";
import { BrandPicture } from "../../../ui/brand/BrandPicture";
import { Icon } from "../../../ui/icons/Icon";
import type { UploadFailure } from "./unfit-picture";
import "../../../ui/patterns/Field.css";
import "./Screenshot.css";

export const ATTACH_LABEL = "Прикрепить скриншот";
export const UPLOADING_LABEL = "Загружаем скриншот…";

interface ScreenshotPickerProps {
  disabled: boolean;
  /**
   * Gets one file at a time. It may be no image at all, since accept is only a hint to the dialog.
   */
  onPick: (file: File) => void;
  /** Without words it is the clip alone. */
  children?: ReactNode;
}

export function ScreenshotPicker({ disabled, onPick, children }: ScreenshotPickerProps) {
  // The visible button clicks the hidden input through this ref to open the dialog.
  const input = useRef<HTMLInputElement>(null);
  const size = children ? 18 : 20;
  return (
    <>
      <button
        type="button"
        className={children ? "sv-screenshot-picker" : undefined}
        aria-label={children ? undefined : ATTACH_LABEL}
        disabled={disabled}
        onClick={() => input.current?.click()}
      >
        <BrandPicture
          retina="/support/attach"
          size={size}
          fallback={<Icon name="attach" size={size} />}
        />
        {children && <span>{children}</span>}
      </button>
      <input
        ref={input}
        type="file"
        accept="image/*"
        hidden
        disabled={disabled}
        onChange={({ currentTarget }) => {
          // Take the file before the value is cleared, because clearing empties the input's file
          // list.
          const file = currentTarget.files?.[0];
          // Or the same file could not be picked again.
          currentTarget.value = "";
          if (file) onPick(file);
        }}
      />
    </>
  );
}

interface AttachmentThumbProps {
  previewUrl: string | null;
  onRemove: () => void;
}

/**
 * Without a preview the attachment still counts, so an empty element takes the picture's place and
 * the rest stays.
 */
export function AttachmentThumb({ previewUrl, onRemove }: AttachmentThumbProps) {
  return (
    <div className="sv-attachment-thumb">
      {previewUrl ? <img src={previewUrl} alt="Скриншот" /> : <i />}
      <span role="status">Скриншот добавлен</span>
      <button type="button" className="sv-link" onClick={onRemove}>
        Убрать
      </button>
    </div>
  );
}

export function UploadError({
  failure,
  text = "Скриншот не загрузился. Попробуйте другой файл.",
}: {
  failure: UploadFailure;
  text?: string;
}) {
  return (
    <div className="sv-error" role="alert">
      <div>
        <p>{text}</p>
        {failure.reason && <p>{failure.reason}</p>}
      </div>
    </div>
  );
}
