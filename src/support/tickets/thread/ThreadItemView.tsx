/*
 * Draws one row of a thread. Queued replies go to QueuedReply, system messages and the texts that
 * the thread adds itself become plain lines, and the rest become bubbles with an optional
 * signature, picture and text. When the server's copy replaces a queued reply in the list, the row
 * is drawn as a message, and its label turns from sending to "✓".
 */
import { SUPPORT_ASSISTANT_NAME } from "../../../core/texts";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { classNames } from "../../../ui/class-names";
import type { OutgoingSupportMessage } from "../drafts";
import { SUPPORT_NAME, systemMessageText, timeLabel } from "../support-copy";
import { SupportAttachmentView } from "./SupportAttachmentView";
import type { ThreadItem } from "./thread-model";
import "../../../ui/patterns/Chat.css";

const DELIVERY_LABELS = {
  sending: "Отправляется",
  sent: "✓",
  failed: "Не отправлено. Нажмите, чтобы повторить",
};

interface ThreadItemViewProps {
  token: string;
  item: ThreadItem;
  isSigned: boolean;
  showsAssistant: boolean;
  onRetry: (clientMessageId: string) => void;
}

export function ThreadItemView({
  token,
  item,
  isSigned,
  showsAssistant,
  onRetry,
}: ThreadItemViewProps) {
  if (item.type === "outgoing") return <QueuedReply reply={item.outgoing} onRetry={onRetry} />;
  // Outgoing items are gone by now, so what isn't a message is "created" or "thanks", and both
  // carry their text.
  if (item.type !== "message") return <p className="sv-chat-system">{item.text}</p>;
  const { message } = item;
  if (message.author === "system") {
    return <p className="sv-chat-system">{systemMessageText(message)}</p>;
  }

  const isOwn = message.author === "user";
  // With showsAssistant false, an answer of the assistant is signed with the common support name
  // and has no avatar.
  const isAssistant = showsAssistant && message.assistant;
  const time = timeLabel(message.createdAt);
  return (
    <>
      {isSigned && (
        <span className="sv-chat-sign">
          {isAssistant && <AssistantAvatar />}
          {isAssistant ? SUPPORT_ASSISTANT_NAME : SUPPORT_NAME}
        </span>
      )}
      <div className={classNames("sv-bubble", isOwn && "is-own")}>
        {message.hasAttachment && <SupportAttachmentView token={token} message={message} />}
        {message.body && <p>{message.body}</p>}
        <small className="sv-bubble-meta">
          {isOwn ? `${time} · ${DELIVERY_LABELS.sent}` : time}
        </small>
      </div>
    </>
  );
}

/**
 * A reply that is still drawn from the local queue. A failed one loses its sending label and gets
 * a retry button, which passes clientMessageId so that the session can find the same queue entry.
 */
function QueuedReply({
  reply,
  onRetry,
}: { reply: OutgoingSupportMessage } & Pick<ThreadItemViewProps, "onRetry">) {
  const isFailed = reply.state === "failed";
  return (
    <>
      <div className={classNames("sv-bubble is-own", isFailed && "is-failed")}>
        {reply.attachmentAssetId && (
          <span className="sv-thread__shot">
            {reply.previewUrl ? <img src={reply.previewUrl} alt="Скриншот" /> : "Скриншот"}
          </span>
        )}
        {reply.body && <p>{reply.body}</p>}
        {!isFailed && <small className="sv-bubble-meta">{DELIVERY_LABELS.sending}</small>}
      </div>
      {isFailed && (
        <button
          type="button"
          className="sv-chat-retry sv-error"
          onClick={() => onRetry(reply.clientMessageId)}
        >
          {DELIVERY_LABELS.failed}
        </button>
      )}
    </>
  );
}

export function AssistantTypingRow() {
  return (
    <span className="sv-typing" role="status">
      <AssistantAvatar />
      {`${SUPPORT_ASSISTANT_NAME} печатает…`}
      <span className="sv-dots" aria-hidden="true">
        <i />
        <i />
        <i />
      </span>
    </span>
  );
}

/**
 * The alt is empty because the name stands in text beside the picture in both places.
 */
const AssistantAvatar = () => (
  <img {...trainerArtSources("/support/assistant")} alt="" width={28} height={28} />
);
