/*
 * Shows the form for a new support ticket and sends it. The draft lives in state and in the stored
 * copy side by side, so text, kind and send id survive a closed form, while the screenshot and the
 * contact address are held apart from it. Sending takes the trimmed text, stores an id for it,
 * creates the ticket, clears the stored draft and only then reports the change and moves to the
 * thread. A failure keeps the text in place, so the same button serves for the retry.
 */
import { useEffect, useId, useRef, useState } from "react";
import { createSupportTicket } from "../../../api/account/inbox";
import { SUPPORT_MESSAGE_MAX } from "../../../api/text-limits";
import { isApiError } from "../../../core/api/errors";
import { hapticSelection } from "../../../core/bridge/haptics";
import { runsInNativeShell } from "../../../core/host/kind";
import { useAction } from "../../../core/session/use-action";
import { randomUuid } from "../../../core/util/random-uuid";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { FailureText } from "../../../ui/kit/FailureText";
import type { NewTicketSetup, SupportRoute } from "../../../ui/state/support/support-route";
import { ticketShortId } from "../../../ui/state/support/support-tickets";
import type { SupportAssistantMode } from "../assistant-mode";
import {
  appendToDraft,
  onReplyMoved,
  readSupportNewDraft,
  type SupportDraft,
  writeSupportNewDraft,
} from "../drafts";
import {
  ATTACH_LABEL,
  AttachmentThumb,
  ScreenshotPicker,
  UPLOADING_LABEL,
  UploadError,
} from "../screenshot/Screenshot";
import { useScreenshot } from "../screenshot/use-screenshot";
import { charsLeftLine } from "../support-copy";
import { isEmailInvalid, SUPPORT_KINDS, ticketKindForDraft } from "./new-ticket-model";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Filters.css";
import "../../../ui/patterns/Notice.css";
import "./SupportNewTicket.css";

/**
 * Shown for an error that isApiError accepts without conditions; anything else thrown while
 * sending gets the network text below.
 */
const SERVER_FAILURE = "У нас сбой, текст сохранён. Попробуйте ещё раз через минуту.";
const NETWORK_FAILURE = "Не получилось отправить. Проверьте интернет и попробуйте ещё раз.";

interface SupportNewTicketProps {
  accessToken: string;
  route: NewTicketSetup;
  /**
   * Used only for the tag of a bug ticket; the other kinds ignore it.
   */
  originScreen: string;
  assistant: SupportAssistantMode;
  onNavigate: (route: SupportRoute) => void;
  onTicketsChanged: () => void;
}

export function SupportNewTicket(props: SupportNewTicketProps) {
  const { accessToken: token, route, onNavigate } = props;
  // The kind is set after the spread, so the one asked for by the route beats the stored one. With
  // a stored bug draft and a route for an idea, the form opens as an idea with the stored text.
  // With neither, it opens as a question with empty text.
  const [draft, setDraft] = useState<SupportDraft>(() => {
    const stored = readSupportNewDraft();
    return { text: "", ...stored, kind: route.kind ?? stored?.kind ?? "question" };
  });
  // Held in state alone: unlike the draft, it is empty again when the form is reopened.
  const [email, setEmail] = useState("");
  const [sendError, setSendError] = useState<string | null>(null);
  const screenshot = useScreenshot(token, route.attachment);
  // Lets a send that ends after the form has gone skip the navigation. It is a ref because the
  // running callback must see the current value, not the one of its own render.
  const isShown = useRef(true);

  useEffect(() => {
    // React may run the cleanup and then the effect again on the same component. Without this line
    // the flag would stay false, and a sent ticket would never open its thread.
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  // Subscribes once, so the callback must take the current draft from the updater: the draft in
  // its closure is that of the first render, and using it would undo later typing. What
  // onReplyMoved returns serves as the cleanup.
  useEffect(
    () =>
      onReplyMoved((body) => setDraft((now) => ({ ...now, text: appendToDraft(now.text, body) }))),
    [],
  );

  // Merges into the draft of this render and writes the result to state and storage together. Two
  // calls from one render would both start from the same draft, and the second would drop the part
  // set by the first, so pass all fields in one call.
  function change(part: Partial<SupportDraft>) {
    const next = { ...draft, ...part };
    setDraft(next);
    writeSupportNewDraft(next);
  }

  const message = draft.text.trim();
  const contactEmail = email.trim();

  const [sending, send] = useAction(token, async (sameSession) => {
    setSendError(null);
    // An unchanged text keeps its id on a retry, so both attempts carry the same clientMessageId;
    // an edited one gets a new id. The comparison is of trimmed text, so an added trailing space
    // changes nothing.
    const sent = draft.sent?.message === message ? draft.sent : { message, id: randomUuid() };
    // Must come before the request: if the form is closed or the answer is lost, the stored draft
    // still knows the id for the next attempt.
    change({ sent });
    try {
      const { ticketId } = sameSession(
        await createSupportTicket(token, {
          ...ticketKindForDraft(draft.kind, { screen: props.originScreen, tag: route.tag }),
          message,
          clientMessageId: sent.id,
          attachmentAssetId: screenshot.attachment?.assetId,
          contactEmail: contactEmail || undefined,
        }),
      );
      // What was written meanwhile is another letter.
      if (readSupportNewDraft()?.text.trim() === message) writeSupportNewDraft(null);
      // Runs even if the form has gone, since the ticket exists either way. Only the move to
      // another view depends on isShown, so a late answer doesn't pull the user away from where
      // they are now.
      props.onTicketsChanged();
      if (isShown.current) onNavigate(ticketId ? { view: "thread", ticketId } : { view: "home" });
    } catch (error) {
      if (sameSession.isOver(error)) return;
      // The picture is dropped and the text stays, so the next press sends the same message, under
      // the same id, without an attachment. The empty failure makes UploadError show its general
      // line with no reason.
      if (isApiError(error, { code: "INVALID_ATTACHMENT" })) {
        screenshot.remove();
        screenshot.setFailure({});
      } else setSendError(isApiError(error, {}) ? SERVER_FAILURE : NETWORK_FAILURE);
    }
  });

  const { fromTicketId } = route;
  const isSending = sending.stage === "running";
  // Waits for a running upload, because before it ends there is no asset id and the ticket would
  // leave without its picture. An empty address doesn't block sending.
  const canSend = message !== "" && !screenshot.isUploading && !isEmailInvalid(contactEmail);
  // Counts the untrimmed text, as maxLength on the field does.
  const charsLeft = charsLeftLine(draft.text.length);

  return (
    <DetailFrame
      className="sv-new-ticket"
      title="Новое обращение"
      action={
        <>
          {sendError && (
            <div className="sv-error" role="alert">
              <FailureText text={sendError} />
            </div>
          )}
          <Button full size="lg" loading={isSending} disabled={!canSend} onClick={send}>
            Отправить
          </Button>
        </>
      }
    >
      {route.notice && (
        <p className="sv-notice" role="status">
          {route.notice}
        </p>
      )}
      {fromTicketId && (
        <button
          type="button"
          className="sv-link sv-new-ticket__previous"
          onClick={() => onNavigate({ view: "thread", ticketId: fromTicketId })}
        >
          {`Прошлое обращение №${ticketShortId(fromTicketId)}`}
        </button>
      )}
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset doesn't scroll sideways */}
      <div className="sv-filters" role="group" aria-label="Тип обращения">
        {SUPPORT_KINDS.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            className="sv-filter"
            aria-pressed={id === draft.kind}
            onClick={() => {
              hapticSelection();
              change({ kind: id });
            }}
          >
            {label}
          </button>
        ))}
      </div>
      {route.hint && <p className="sv-notice is-success">{route.hint}</p>}
      {props.assistant === "on" && draft.kind === "question" && (
        <p className="sv-small">
          Сначала ответит Помощник Sanvel — это ИИ. Если он не справится, подключится команда.
        </p>
      )}
      <div>
        <textarea
          className="sv-input"
          aria-label="Текст обращения"
          rows={5}
          maxLength={SUPPORT_MESSAGE_MAX}
          placeholder={SUPPORT_KINDS.find(({ id }) => id === draft.kind)?.placeholder}
          value={draft.text}
          onChange={({ target }) => {
            // The failure told of the previous attempt, so it goes with the first edit.
            setSendError(null);
            change({ text: target.value });
          }}
        />
        {charsLeft && <p className="sv-field-foot">{charsLeft}</p>}
      </div>
      {runsInNativeShell() && <ContactEmail value={email} onChange={setEmail} />}
      <div className="sv-new-ticket__screenshot">
        <p className="sv-small">Скриншот поможет разобраться быстрее.</p>
        {screenshot.attachment ? (
          <AttachmentThumb
            previewUrl={screenshot.attachment.previewUrl}
            onRemove={screenshot.remove}
          />
        ) : (
          <ScreenshotPicker disabled={screenshot.isUploading || isSending} onPick={screenshot.pick}>
            {screenshot.isUploading ? UPLOADING_LABEL : ATTACH_LABEL}
          </ScreenshotPicker>
        )}
        {screenshot.failure && <UploadError failure={screenshot.failure} />}
      </div>
    </DetailFrame>
  );
}

/**
 * Passes on the raw input; trimming happens for the check here and again for sending, so a value
 * of spaces counts as empty. The error's id is referenced only while the error is on the page.
 */
function ContactEmail({ value, onChange }: { value: string; onChange: (email: string) => void }) {
  const errorId = useId();
  const isInvalid = isEmailInvalid(value.trim());
  return (
    <div>
      <label>
        <span className="sv-field-label">Почта для ответа — если удобнее, чем в приложении</span>
        <input
          className="sv-input"
          type="email"
          autoComplete="email"
          autoCapitalize="none"
          placeholder="name@example.com"
          aria-invalid={isInvalid}
          aria-describedby={isInvalid ? errorId : undefined}
          value={value}
          onChange={({ target }) => onChange(target.value)}
        />
      </label>
      {isInvalid && (
        <p id={errorId} className="sv-error sv-new-ticket__email-error">
          Проверьте адрес: в нём должны быть «@» и точка.
        </p>
      )}
    </div>
  );
}
