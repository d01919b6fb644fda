import { asRecord, listOf, oneOf } from "../../api/readers";
import { accountScopedKey } from "../../core/session/scope";
import {
  readStoredJson,
  readStoredText,
  sessionStorageOrNull,
  writeStoredJson,
  writeStoredText,
} from "../../core/storage";
import { createListeners } from "../../core/util/listeners";
import { textOrNull } from "./tickets-api";

/* What was typed and has not arrived. It outlives a reload, and goes with the tab or its author. */

const DRAFT_KINDS = ["question", "bug", "idea", "review"] as const;
export type SupportDraftKind = (typeof DRAFT_KINDS)[number];

export interface SupportDraft {
  kind: SupportDraftKind;
  text: string;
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

const newDraftKey = () => accountScopedKey("sanvel.support.newDraft.v1");
const threadDraftKey = (ticketId: string) =>
  accountScopedKey(`sanvel.support.threadDraft.v1:${ticketId}`);
const outgoingKey = (ticketId: string) =>
  accountScopedKey(`sanvel.support.outgoing.v1:${ticketId}`);

function readDraft(stored: unknown): SupportDraft | null {
  const { text, ...draft } = asRecord(stored);
  const kind = oneOf(draft.kind, DRAFT_KINDS);
  return kind && typeof text === "string" ? { kind, text } : null;
}

export const readSupportNewDraft = () =>
  readStoredJson(newDraftKey(), readDraft, sessionStorageOrNull());

export function writeSupportNewDraft(draft: SupportDraft | null): void {
  const isBlank = !draft || (draft.kind === "question" && !draft.text.trim());
  if (isBlank) writeStoredText(newDraftKey(), null, sessionStorageOrNull());
  else writeStoredJson(newDraftKey(), draft, sessionStorageOrNull());
}

const movedReplies = createListeners<[body: string]>();

/** A second reply may be refused when the first has opened the form already. */
export const onReplyMoved = movedReplies.add;

export function moveReplyToNewDraft(body: string): void {
  const text = appendToDraft(readSupportNewDraft()?.text ?? "", body);
  writeSupportNewDraft({ kind: "question", text });
  movedReplies.tell(body);
}

export const readSupportThreadDraft = (ticketId: string): string =>
  readStoredText(threadDraftKey(ticketId), sessionStorageOrNull()) ?? "";

export function writeSupportThreadDraft(ticketId: string, text: string): void {
  writeStoredText(threadDraftKey(ticketId), text || null, sessionStorageOrNull());
}

function readReply(stored: unknown): OutgoingSupportMessage | null {
  const { clientMessageId, body, createdAt, attachmentAssetId: asset } = asRecord(stored);
  if (typeof clientMessageId !== "string" || typeof body !== "string") return null;
  if (typeof createdAt !== "string") return null;
  const attachmentAssetId = textOrNull(asset);
  // Nothing is on its way after a reload, so every reply offers a retry.
  return { clientMessageId, body, attachmentAssetId, previewUrl: null, createdAt, state: "failed" };
}

export const readSupportOutgoing = (ticketId: string): OutgoingSupportMessage[] =>
  readStoredJson(outgoingKey(ticketId), (list) => listOf(list, readReply), sessionStorageOrNull());

export function writeSupportOutgoing(ticketId: string, list: OutgoingSupportMessage[]): void {
  const stored = list.map(({ previewUrl: _, ...reply }) => reply);
  const text = stored.length > 0 ? JSON.stringify(stored) : null;
  writeStoredText(outgoingKey(ticketId), text, sessionStorageOrNull());
}

/** A text that comes back to a field doesn't push out what stands there. */
export function appendToDraft(draft: string, text: string): string {
  if (!draft.trim()) return text;
  const isThere = `\n\n${draft.trim()}\n\n`.includes(`\n\n${text}\n\n`);
  return !text || isThere ? draft : `${draft.trimEnd()}\n\n${text}`;
}
