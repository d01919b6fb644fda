import { asRecord, listOf, oneOf, stringValue, unlessEmpty } from "../../api/readers";
import { createKeptDraft } from "../../core/session/kept-draft";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { createListeners } from "../../core/util/listeners";
import { textOrNull } from "./tickets-api";

/* What was typed and has not arrived waits on the device, also when the app was closed for good. */

const DRAFT_KINDS = ["question", "bug", "idea", "review"] as const;
export type SupportDraftKind = (typeof DRAFT_KINDS)[number];

export interface SupportDraft {
  kind: SupportDraftKind;
  text: string;
  /** What was sent last. By the same id the server knows a resend of what it has already. */
  sent?: { message: string; id: string };
}

/** A reply that the server has not confirmed. */
export interface OutgoingSupportMessage {
  clientMessageId: string;
  body: string;
  attachmentAssetId: string | null;
  /** Means nothing to another page, and is never stored. */
  previewUrl: string | null;
  createdAt: string;
  state: "sending" | "failed";
}

function createSupportDraft<Value>(
  name: string,
  formerName: string,
  read: (stored: unknown) => Value | null | undefined,
) {
  const draft = createKeptDraft(`support.${name}`, read);

  /** Earlier versions kept it for the tab alone, and a begun reply as it was typed. */
  function takeFormer(): void {
    const key = accountScopedKey(`sanvel.support.${formerName}`);
    const text = readStoredText(key, sessionStorageOrNull());
    if (text === null) return;
    const value = read(parsedOrNull(text)) ?? read(text);
    if (value == null || draft.load() !== null || draft.save(value))
      writeStoredText(key, null, sessionStorageOrNull());
  }

  return {
    save: draft.save,
    load(): Value | null {
      takeFormer();
      return draft.load();
    },
  };
}

function parsedOrNull(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

function readDraft(stored: unknown): SupportDraft | null {
  const { text, ...draft } = asRecord(stored);
  const kind = oneOf(draft.kind, DRAFT_KINDS);
  if (!kind || typeof text !== "string") return null;
  const { message, id } = asRecord(draft.sent);
  const wasSent = typeof message === "string" && typeof id === "string";
  return { kind, text, ...(wasSent && { sent: { message, id } }) };
}

const newDraft = createSupportDraft("new", "newDraft.v1", readDraft);

export const readSupportNewDraft = newDraft.load;

export function writeSupportNewDraft(draft: SupportDraft | null): void {
  const isBlank = !draft || (draft.kind === "question" && !draft.text.trim());
  newDraft.save(isBlank ? null : draft);
}

const movedReplies = createListeners<[body: string]>();

/** A second reply may be refused when the first has opened the form already. */
export const onReplyMoved = movedReplies.add;

export function moveReplyToNewDraft(body: string): void {
  const text = appendToDraft(readSupportNewDraft()?.text ?? "", body);
  writeSupportNewDraft({ kind: "question", text });
  movedReplies.tell(body);
}

const threadDraft = (ticketId: string) =>
  createSupportDraft(`thread.${ticketId}`, `threadDraft.v1:${ticketId}`, stringValue);

export const readSupportThreadDraft = (ticketId: string): string =>
  threadDraft(ticketId).load() ?? "";

export const writeSupportThreadDraft = (ticketId: string, text: string) =>
  void threadDraft(ticketId).save(text || null);

function readReply(stored: unknown): OutgoingSupportMessage | null {
  const { clientMessageId, body, createdAt, attachmentAssetId: asset } = asRecord(stored);
  if (typeof clientMessageId !== "string" || typeof body !== "string") return null;
  if (typeof createdAt !== "string") return null;
  const attachmentAssetId = textOrNull(asset);
  // Nothing is on its way after a reload, so every reply offers a retry.
  return { clientMessageId, body, attachmentAssetId, previewUrl: null, createdAt, state: "failed" };
}

const outgoing = (ticketId: string) =>
  createSupportDraft(`outgoing.${ticketId}`, `outgoing.v1:${ticketId}`, (stored) =>
    unlessEmpty(listOf(stored, readReply)),
  );

export const readSupportOutgoing = (ticketId: string): OutgoingSupportMessage[] =>
  outgoing(ticketId).load() ?? [];

export function writeSupportOutgoing(ticketId: string, list: OutgoingSupportMessage[]): void {
  const stored = list.map((reply) => ({ ...reply, previewUrl: null }));
  outgoing(ticketId).save(unlessEmpty(stored) ?? null);
}

/** A text that comes back to a field doesn't push out what stands there. */
export function appendToDraft(draft: string, text: string): string {
  if (!draft.trim()) return text;
  const isThere = `\n\n${draft.trim()}\n\n`.includes(`\n\n${text}\n\n`);
  return !text || isThere ? draft : `${draft.trimEnd()}\n\n${text}`;
}
