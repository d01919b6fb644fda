/*
 * Takes a message and, if wished, a screenshot, and passes them to onSubmit as an error report or
 * as one of three kinds of letter. The outer component mounts the inner one only while open, which
 * is how the fields start afresh. A picture is uploaded as soon as it is picked, and only its
 * asset id travels with the message. An error report stays open to show its result and can be sent
 * again from there, whereas the other letters close the sheet once onSubmit has resolved.
 */
import { useRef, useState } from "react";
import { resolveArtFallback } from "../../ui/art-fallback";
import { trainerArtSources } from "../../ui/brand/art-sources";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { Sheet } from "../../ui/sheet/Sheet";
import { brandIconsEnabled } from "../../ui/switches/switches";
import { ATTACH_LABEL, ScreenshotPicker, UploadError } from "./screenshot/Screenshot";
import { type UploadFailure, uploadFailureOf } from "./screenshot/unfit-picture";
import {
  type BugReportResult,
  bugReportResultView,
  supportSheetSubtitle,
} from "./support-sheet-copy";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Filters.css";
import "../../ui/patterns/Notice.css";
import "./SupportSheet.css";

/**
 * The const assertion keeps the ids as literals, and SupportKind is derived from them, so a new
 * entry widens that type as well. Each entry has both a picture and an icon, because the switch
 * for brand icons decides which is drawn.
 */
const KINDS = [
  { id: "review", label: "Отзыв", art: "/support/kind-review", icon: "spark" },
  { id: "idea", label: "Идея", art: "/support/kind-idea", icon: "star" },
  { id: "support", label: "Обращение", art: "/support/kind-ticket", icon: "message" },
] as const;

export type SupportKind = (typeof KINDS)[number]["id"];

/** Null: a report is on its way already. Nothing: there is no more to tell than that it left. */
type Outcome = BugReportResult | null | undefined;

export interface SupportSheetProps {
  variant?: "support" | "bug";
  open: boolean;
  initialKind?: SupportKind;
  /**
   * Fills the field on opening. Only when it is given are later edits passed to onEdited.
   */
  initialMessage?: string;
  /** Support is a screen of its own, where the new ticket can be followed. */
  chatEnabled?: boolean;
  hint?: string;
  /**
   * Belongs to the caller and sets the loading look of the buttons; the sheet's own guard against
   * a second press is isSubmitting.
   */
  submitting: boolean;
  onClose: () => void;
  /** Of a message that is there again; null once its author has emptied it. */
  onEdited: (message: string | null) => void;
  onSubmit: (kind: SupportKind, message: string, assetId?: string) => Outcome | Promise<Outcome>;
  onOpenThread?: (ticketId: string) => void;
  /**
   * Without it the screenshot picker isn't drawn.
   */
  onUploadScreenshot?: (picture: File) => Promise<string>;
}

/**
 * Split by stage, so that an asset id can be read only once the upload is done.
 */
type Upload =
  | { stage: "none" | "running" }
  | { stage: "done"; assetId: string; fileName: string }
  | { stage: "failed"; failure: UploadFailure };

/** A report of an error, or the short way to write to support. It opens empty every time. */
export function SupportSheet(props: SupportSheetProps) {
  const { open, variant, initialKind, initialMessage } = props;
  // The key remounts the sheet when the variant, kind or first message changes while it is open.
  // The states below read their initial values only on mount and would otherwise keep the old
  // ones.
  return (
    open && <OpenSupportSheet key={`${variant} ${initialKind} ${initialMessage}`} {...props} />
  );
}

function OpenSupportSheet(props: SupportSheetProps) {
  const {
    initialKind = "support",
    chatEnabled = false,
    submitting,
    onClose,
    onUploadScreenshot,
  } = props;
  const isBug = props.variant === "bug";
  // An error report shows no kind buttons, so it goes as "support" whatever initialKind says.
  const [kind, setKind] = useState(isBug ? "support" : initialKind);
  const [text, setText] = useState(props.initialMessage ?? "");
  const [upload, setUpload] = useState<Upload>({ stage: "none" });
  // Null while the form is shown. A result takes the place of both the form and the send button in
  // the footer.
  const [result, setResult] = useState<BugReportResult | null>(null);
  // Holds from the press itself, before the submitting prop has had time to change.
  const isSubmitting = useRef(false);

  // Serves the first send and the retry alike: text, kind and upload stay in state behind a shown
  // result, so the retry sends the same content.
  async function submit() {
    if (isSubmitting.current) return;
    isSubmitting.current = true;
    try {
      // A failed upload doesn't hold the message back; it goes without an asset id.
      const assetId = upload.stage === "done" ? upload.assetId : undefined;
      const outcome = await props.onSubmit(kind, text.trim(), assetId);
      // The outcome matters only for an error report. Null leaves the sheet as it is, and
      // undefined is shown as sent with no ticket id, which also means no button to open a thread.
      if (!isBug) onClose();
      else if (outcome !== null) setResult(outcome ?? { status: "sent", ticketId: null });
    } finally {
      // In finally, so that a throw from onSubmit doesn't block the next try.
      isSubmitting.current = false;
    }
  }

  // The running stage disables the picker, so a second upload can't overtake the first. The picker
  // exists only if onUploadScreenshot was given, so the stage doesn't stay at running for want of
  // an upload.
  function pick(file: File) {
    setUpload({ stage: "running" });
    onUploadScreenshot?.(file).then(
      (assetId) => setUpload({ stage: "done", assetId, fileName: file.name }),
      (error) => setUpload({ stage: "failed", failure: uploadFailureOf(error) }),
    );
  }

  // A message sent before the upload ends would carry no asset id, so the send button is put in
  // its loading state until then.
  const isUploading = upload.stage === "running";
  // Text of blanks alone trims to nothing and keeps the button disabled.
  const sendButton = (
    <Button full loading={submitting || isUploading} disabled={!text.trim()} onClick={submit}>
      Отправить
    </Button>
  );

  return (
    <Sheet
      open
      title={isBug ? "Сообщить об ошибке" : "Поддержка"}
      footer={!result && sendButton}
      onClose={onClose}
    >
      <div className="sv-support-sheet">
        <div className="sv-support-sheet__mascot">
          <img
            src={resolveArtFallback("/communications/mascot-v1/welcome.jpg")}
            alt=""
            width={64}
            height={64}
          />
          <div>
            <b>{isBug ? "Разберёмся вместе" : "Поддержка рядом"}</b>
            <p className="sv-small">{supportSheetSubtitle(chatEnabled)}</p>
          </div>
        </div>
        {result ? (
          <ReportResult sheet={props} result={result} onRetry={submit} />
        ) : (
          <>
            {!isBug && <KindButtons chosen={kind} onChoose={setKind} />}
            <textarea
              className="sv-input"
              aria-label="Сообщение"
              rows={5}
              placeholder={
                isBug
                  ? "Коротко: что нажали и что увидели"
                  : "Расскажите, что хотите передать команде…"
              }
              value={text}
              onChange={({ target }) => {
                setText(target.value);
                // The field keeps the text exactly as typed, but one that is only blanks is
                // reported as null, which tells the caller that the message was emptied.
                if (props.initialMessage) props.onEdited(target.value.trim() ? target.value : null);
              }}
            />
            {props.hint && <p className="sv-small">{props.hint}</p>}
            {onUploadScreenshot && (
              <ScreenshotPicker disabled={isUploading || submitting} onPick={pick}>
                {upload.stage === "done" ? `Скриншот: ${upload.fileName}` : ATTACH_LABEL}
              </ScreenshotPicker>
            )}
            {upload.stage === "failed" && (
              <UploadError failure={upload.failure} text="Не удалось загрузить изображение" />
            )}
          </>
        )}
      </div>
    </Sheet>
  );
}

/**
 * Holds no state of its own: the chosen kind comes from the sheet, and aria-pressed tells it to
 * screen readers. The pictures have an empty alt because the label beside them already says the
 * same.
 */
function KindButtons({
  chosen,
  onChoose,
}: {
  chosen: SupportKind;
  onChoose: (kind: SupportKind) => void;
}) {
  return (
    <div className="sv-support-sheet__kinds">
      {KINDS.map(({ id, label, art, icon }) => (
        <button
          key={id}
          type="button"
          className="sv-filter"
          aria-pressed={id === chosen}
          onClick={() => onChoose(id)}
        >
          {brandIconsEnabled() ? (
            <img {...trainerArtSources(art)} alt="" width={20} height={20} />
          ) : (
            <Icon name={icon} size={16} />
          )}
          {label}
        </button>
      ))}
    </div>
  );
}

interface ReportResultProps {
  sheet: SupportSheetProps;
  result: BugReportResult;
  onRetry: () => void;
}

/**
 * The action worked out from the result steers the whole view. With "retry" the notice is an alert
 * and the button sends again; otherwise it is a status and the button closes the sheet. The
 * submitting prop is read from the sheet's props, so a retry shows as loading while the failure is
 * still on view.
 */
function ReportResult({ sheet, result, onRetry }: ReportResultProps) {
  const { chatEnabled = false, submitting, onOpenThread, onClose } = sheet;
  const { title, text, action } = bugReportResultView(result, chatEnabled);
  const isFailed = action === "retry";
  // Checking the status also narrows the type, so that ticketId can be read. A sent report whose
  // id is null gives null here.
  const ticketId = action === "open-thread" && result.status === "sent" && result.ticketId;
  // Needs both the id and the callback. Without either there is no button for the thread, and
  // closing becomes the primary button.
  const openThread = ticketId && onOpenThread ? () => onOpenThread(ticketId) : undefined;
  return (
    <>
      <div
        className={classNames(
          "sv-notice",
          isFailed && "is-error",
          result.status === "sent" && "is-success",
        )}
        role={isFailed ? "alert" : "status"}
      >
        <div>
          {title && <b>{title}</b>}
          <p>{isFailed ? <FailureText text={text} /> : text}</p>
        </div>
      </div>
      {openThread && (
        <Button full variant="secondary" onClick={openThread}>
          Открыть переписку
        </Button>
      )}
      {isFailed ? (
        <Button full loading={submitting} onClick={onRetry}>
          Повторить
        </Button>
      ) : (
        <Button full variant={openThread ? "ghost" : "primary"} onClick={onClose}>
          Закрыть
        </Button>
      )}
    </>
  );
}
