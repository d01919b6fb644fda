/*
 * Holds the state of one support ticket's thread in a store and carries out what the view asks of
 * it. Reads, replies, ratings and hand-offs go through `call`, and their results come back through
 * `update`, which changes the store and, while the thread is shown, also the stored queue and the
 * polling pace. `open` must run before a read can land, since `load` drops its result when the
 * thread isn't shown. Replies outlive the view: `deliver` goes on after closing and settles the
 * stored queue itself.
 */
import { isApiError } from "../../../core/api/errors";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { randomUuid } from "../../../core/util/random-uuid";
import type { SupportRoute } from "../../../ui/state/support/support-route";
import {
  appendToDraft,
  moveReplyToNewDraft,
  type OutgoingSupportMessage,
  readSupportOutgoing,
  readSupportThreadDraft,
  writeSupportOutgoing,
  writeSupportThreadDraft,
} from "../drafts";
import type { Attachment } from "../screenshot/use-screenshot";
import {
  getSupportThread,
  handOffSupportTicket,
  isThreadNotFound,
  markSupportTicketRead,
  rateSupportTicket,
  type SupportMessageSent,
  type SupportThread,
  sendSupportMessage,
} from "../thread-api";
import type { SupportTicket } from "../tickets-api";
import {
  CLOSED_TICKET_NOTICE,
  lastOperatorMessageId,
  mergeThreadMessage,
  newTicketRoute,
  notEchoedOutgoing,
  upsertOutgoing,
} from "./thread-model";
import { createThreadPace } from "./thread-pace";

export type RequestStage = "idle" | "busy" | "failed";

export interface ThreadState {
  stage: "loading" | "ready" | "error" | "not-found";
  thread: SupportThread | null;
  queue: OutgoingSupportMessage[];
  text: string;
  isTyping: boolean;
  handoff: RequestStage;
  rating: RequestStage;
}

/** What the view has at the moment: the token is renewed under an open thread. */
export interface ThreadHost {
  token: string;
  onNavigate(route: SupportRoute): void;
  onTicketsChanged(): void;
  onAttachmentRefused(): void;
}

/** One open thread: reads it, keeps it fresh, and brings every reply to the server or back. */
export function createThreadSession(ticketId: string, host: () => ThreadHost) {
  const store = createStore<ThreadState>({
    stage: "loading",
    thread: null,
    queue: readSupportOutgoing(ticketId),
    text: readSupportThreadDraft(ticketId),
    isTyping: false,
    handoff: "idle",
    rating: "idle",
  });
  // Typing is set on the store directly. Going through `update` would call `pace.follow` from
  // inside the pace's own callback.
  const pace = createThreadPace({
    poll: () => void load("poll"),
    onTyping: (isTyping) => store.set({ ...store.get(), isTyping }),
  });
  let isShown = false;
  /** Only the latest read counts. A confirmed change outdates the reads that left before it. */
  let loadTurn = 0;
  // The message that the last mark-as-read request was sent for, so that polls returning the same
  // thread don't send it again. Null allows another try.
  let markedReadId: string | null = null;

  // `host()` is asked again when `work` runs, so a token renewed in between is the one that gets
  // sent.
  const call = <T>(work: (token: string) => Promise<T>) =>
    settleInSession(host().token, () => work(host().token));

  // The store changes even for a closed thread, because a delivery under way still reads it.
  // Storage and pace are left alone then.
  function update(change: Partial<ThreadState>) {
    const state = { ...store.get(), ...change };
    store.set(state);
    // The same thread may be open anew by now, and the stored queue is that view's.
    if (!isShown) return;
    // An empty array is truthy, so an emptied queue is written too, while a change of text or
    // stage alone skips storage. Entries are merged into what is stored and never taken out by
    // their absence here: removing one needs a write to storage first, as `deliver` does.
    if (change.queue || change.thread) {
      // Another page may keep replies there, too.
      const queue = (change.queue ?? []).reduce(upsertOutgoing, readSupportOutgoing(ticketId));
      writeSupportOutgoing(ticketId, notEchoedOutgoing(state.thread?.messages ?? [], queue));
    }
    pace.follow(state.stage === "ready" ? state.thread : null);
  }

  // Takes a ticket confirmed by the server and keeps the messages already held. Raising `loadTurn`
  // first makes a read still on its way count as outdated, or it could put the old ticket back.
  function replaceTicket(ticket: SupportTicket) {
    loadTurn += 1;
    update({ thread: { ticket, messages: store.get().thread?.messages ?? [] } });
    host().onTicketsChanged();
  }

  // An initial load shows its progress and its failure, though a thread that is ready stays
  // visible meanwhile. A failed poll changes nothing, and the next one tries again.
  async function load(kind: "initial" | "poll") {
    const turn = ++loadTurn;
    if (kind === "initial" && store.get().stage !== "ready") update({ stage: "loading" });
    const end = await call((token) => getSupportThread(token, ticketId));
    if (!end || turn !== loadTurn || !isShown) return;
    if (end.stage === "ready") {
      update({ stage: "ready", thread: end.data });
      void markRead(end.data);
    } else if (kind === "initial") {
      update({ stage: isThreadNotFound(end.error) ? "not-found" : "error" });
    }
  }

  async function markRead({ ticket, messages }: SupportThread) {
    // Without an operator's message the last message of the thread serves as the target, and an
    // empty thread has none, so nothing is sent.
    const target = lastOperatorMessageId(messages) ?? messages.at(-1)?.id;
    if (!ticket.unread || !target || target === markedReadId) return;
    // Set before the request leaves, so that a poll finishing meanwhile doesn't repeat it. A
    // failure resets it below, and the next load tries again.
    markedReadId = target;
    const end = await call((token) => markSupportTicketRead(token, ticketId));
    const { thread } = store.get();
    if (end?.stage !== "ready" || !thread) {
      markedReadId = null;
      return;
    }
    // Built on the thread as it is after the wait, since messages may have been added while the
    // request ran.
    update({ thread: { ...thread, ticket: { ...thread.ticket, unread: false } } });
    host().onTicketsChanged();
  }

  // The draft is stored here because `update` saves only the queue, and a reply can come back to
  // the draft after the thread was closed.
  function type(text: string) {
    writeSupportThreadDraft(ticketId, text);
    update({ text });
  }

  // Text of spaces alone counts as empty and is sent only with an attachment. The composer is
  // cleared at once, as the reply lives in the queue from here on.
  function send(attachment: Attachment | null) {
    const body = store.get().text.trim();
    if (!body && !attachment) return;
    type("");
    void deliver({
      clientMessageId: randomUuid(),
      body,
      attachmentAssetId: attachment?.assetId ?? null,
      previewUrl: attachment?.previewUrl ?? null,
      createdAt: new Date().toISOString(),
      state: "sending",
    });
  }

  // Only a failed reply goes out again, under its first `clientMessageId`. A second press finds it
  // "sending" already, because `deliver` sets that before it waits.
  function retry(clientMessageId: string) {
    const reply = store.get().queue.find((one) => one.clientMessageId === clientMessageId);
    if (reply?.state === "failed") void deliver(reply);
  }

  // Sees one reply through to its end. Success and the three named refusals go on to the removal
  // at the bottom, while another failure keeps the reply queued as "failed" for `retry`.
  async function deliver(reply: OutgoingSupportMessage) {
    const { body, clientMessageId, attachmentAssetId } = reply;
    const enqueue = (state: OutgoingSupportMessage["state"]) =>
      update({ queue: upsertOutgoing(store.get().queue, { ...reply, state }) });

    enqueue("sending");
    const sent = { body, clientMessageId, ...(attachmentAssetId && { attachmentAssetId }) };
    const end = await call((token) => sendSupportMessage(token, ticketId, sent));
    if (!end) return;
    const isRefusedAs = (code: string) => end.stage === "failed" && isApiError(end.error, { code });

    if (end.stage === "ready") accept(end.data);
    else if (isRefusedAs("TICKET_CLOSED")) resendAsNewTicket(reply);
    else if (isRefusedAs("TICKET_READONLY")) void load("initial");
    else if (isRefusedAs("INVALID_ATTACHMENT")) returnToComposer(reply);
    else return enqueue("failed");

    // Storage goes first: `update` merges the stored queue back in, so a reply still there would
    // return. This write also covers a closed thread, for which `update` doesn't touch storage.
    const isOther = (one: OutgoingSupportMessage) => one.clientMessageId !== clientMessageId;
    writeSupportOutgoing(ticketId, readSupportOutgoing(ticketId).filter(isOther));
    update({ queue: store.get().queue.filter(isOther) });
  }

  // The message joins the thread before `deliver` takes the reply out of the queue, so the state
  // holds it at each step between.
  function accept({ ticket, message }: SupportMessageSent) {
    const messages = mergeThreadMessage(store.get().thread?.messages ?? [], message);
    loadTurn += 1;
    update({ thread: { ticket, messages } });
    if (isShown) pace.noteReply();
    host().onTicketsChanged();
  }

  // The text is saved as a new draft even if the thread was closed, but only a thread still shown
  // moves the person to another screen.
  function resendAsNewTicket({ body, attachmentAssetId, previewUrl }: OutgoingSupportMessage) {
    moveReplyToNewDraft(body);
    if (!isShown) return;
    host().onNavigate({
      ...newTicketRoute({ id: ticketId, status: "closed" }, CLOSED_TICKET_NOTICE),
      ...(attachmentAssetId && { attachment: { assetId: attachmentAssetId, previewUrl } }),
    });
  }

  function returnToComposer({ body }: OutgoingSupportMessage) {
    // A closed session's `text` may be behind what was typed since in a newer view, so the stored
    // draft is the base then. Only the body comes back, without the attachment.
    type(appendToDraft(isShown ? store.get().text : readSupportThreadDraft(ticketId), body));
    host().onAttachmentRefused();
  }

  // The new ticket comes without messages, so a poll fetches them, and the stage stays "busy"
  // until that has ended. If `call` yields nothing, it returns to "idle".
  async function handOff() {
    if (store.get().handoff === "busy") return;
    update({ handoff: "busy" });
    const end = await call((token) => handOffSupportTicket(token, ticketId));
    if (end?.stage === "ready" && isShown) {
      replaceTicket(end.data);
      await load("poll");
    }
    update({ handoff: end?.stage === "failed" ? "failed" : "idle" });
  }

  async function rate(helpful: boolean) {
    if (store.get().rating === "busy") return;
    update({ rating: "busy" });
    const end = await call((token) => rateSupportTicket(token, ticketId, helpful));
    if (end?.stage === "ready") replaceTicket(end.data);
    update({ rating: end?.stage === "failed" ? "failed" : "idle" });
  }

  /** Until the returned function is called. A reply on its way is seen through even then. */
  function open() {
    // Must precede the load, whose result is dropped while this is false.
    isShown = true;
    const stopPace = pace.start();
    void load("initial");
    return () => {
      isShown = false;
      stopPace();
    };
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    open,
    awaitAssistant: pace.awaitAssistant,
    reload: () => void load("initial"),
    type,
    send,
    retry,
    handOff,
    rate,
  };
}
