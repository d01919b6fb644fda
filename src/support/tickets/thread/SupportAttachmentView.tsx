/*
 * Shows the picture of one thread message as a small button that opens it whole in a sheet. The
 * address comes from addressOf through useAnswer: a cached address is reused while it is valid,
 * and otherwise a new one is requested. The small picture and the sheet share that address, and an
 * error in the small one replaces both with a line of text.
 */
import { useState } from "react";
import { serverNow } from "../../../core/server-time";
import { useAnswer } from "../../../core/session/use-answer";
import { Sheet } from "../../../ui/sheet/Sheet";
import { parseTimeMs } from "../../../ui/state/support/support-tickets";
import { getSupportAttachmentUrl, type SupportMessage } from "../thread-api";

const EXPIRY_MARGIN_MS = 60_000;

/**
 * Kept at module level, so an address outlives the view that asked for it.
 */
const attachmentUrlCache = new Map<string, { url: string; validUntil: number }>();

async function addressOf(token: string, { id, ticketId }: SupportMessage): Promise<string> {
  const cached = attachmentUrlCache.get(id);
  if (cached && cached.validUntil > serverNow()) return cached.url;
  const { url, expiresAt } = await getSupportAttachmentUrl(token, ticketId, id);
  // An address that expires at 12:10:00 is reused until 12:09:00, so a picture doesn't start
  // loading on one that is about to lapse.
  attachmentUrlCache.set(id, { url, validUntil: parseTimeMs(expiresAt) - EXPIRY_MARGIN_MS });
  return url;
}

/** Has one size in every state, so that a picture that arrives doesn't move the thread. */
export function SupportAttachmentView({
  token,
  message,
}: {
  token: string;
  message: SupportMessage;
}) {
  const [address] = useAnswer(token, message.id, () => addressOf(token, message));
  const [isBroken, setBroken] = useState(false);
  const [isOpen, setOpen] = useState(false);

  if (address.stage === "loading") return <span className="sv-thread__shot" aria-busy="true" />;
  if (address.stage === "failed" || isBroken) {
    return <span className="sv-thread__shot">Скриншот недоступен</span>;
  }
  return (
    <>
      <button
        type="button"
        className="sv-thread__shot"
        aria-label="Открыть скриншот"
        onClick={() => setOpen(true)}
      >
        <img src={address.data} alt="" onError={() => setBroken(true)} />
      </button>
      <Sheet open={isOpen} title="Скриншот" height="tall" onClose={() => setOpen(false)}>
        <img className="sv-thread__whole-shot" src={address.data} alt="Скриншот из переписки" />
      </Sheet>
    </>
  );
}
