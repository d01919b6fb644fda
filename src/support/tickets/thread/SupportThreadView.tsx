/*
 * Shows one support thread from loading to its footer. useThreadSession creates the session, a
 * store that holds the thread, the queue of unsent replies, the typed text and the request stages.
 * SupportThreadView picks the screen by stage, and Conversation turns the store's state into rows,
 * a waiting line and a composer or footer with the help of thread-model. Presses go back to the
 * session's methods, and the session answers through the host object, whose callbacks reach the
 * screenshot and the parent.
 */
import { Fragment, useEffect, useLayoutEffect, useRef, useState } from "react";
import { runsInNativeShell } from "../../../core/host/kind";
import { useStore } from "../../../core/store";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { EmptyState } from "../../../ui/kit/EmptyState";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import type { SupportRoute } from "../../../ui/state/support/support-route";
import { supportTicketTitle } from "../../../ui/state/support/support-tickets";
import type { SupportAssistantMode } from "../assistant-mode";
import { StatusChip } from "../StatusChip";
import { type Screenshot, useScreenshot } from "../screenshot/use-screenshot";
import { dateLabel, SUPPORT_NAME } from "../support-copy";
import type { SupportThread } from "../thread-api";
import { isBookedTicketKind, ticketSubline } from "../ticket-model";
import { SupportComposer } from "./SupportComposer";
import { ThreadFooter } from "./ThreadFooter";
import { AssistantTypingRow, ThreadItemView } from "./ThreadItemView";
import {
  assistantEligible,
  buildThreadItems,
  CLOSED_TICKET_NOTICE,
  groupItemsByDay,
  handoffTargetId,
  newTicketRoute,
  signatureKeys,
  threadFooterState,
  waitingForAnswer,
} from "./thread-model";
import { createThreadSession, type RequestStage, type ThreadHost } from "./thread-session";
import { useThreadScroll } from "./use-thread-scroll";
import "../../../ui/frames/Frame.css";
import "./SupportThreadView.css";

interface SupportThreadViewProps {
  accessToken: string;
  ticketId: string;
  assistant: SupportAssistantMode;
  onNavigate: (route: SupportRoute) => void;
  onTicketsChanged: () => void;
}

export function SupportThreadView(props: SupportThreadViewProps) {
  const { accessToken: token, ticketId, assistant, onNavigate, onTicketsChanged } = props;
  const screenshot = useScreenshot(token);
  const session = useThreadSession(ticketId, {
    token,
    onTicketsChanged,
    // An empty object is still truthy, so the composer shows its upload error without further
    // details.
    onAttachmentRefused: () => screenshot.setFailure({}),
    onNavigate(route) {
      // Gives false for a route other than "new" and undefined for one without a picture; both
      // skip the hand-over. That step stands before onNavigate, which can take this view and its
      // screenshot hook off the screen.
      const preview = route.view === "new" && route.attachment?.previewUrl;
      if (preview) screenshot.handOver(preview);
      onNavigate(route);
    },
  });
  // Effects run in the order of their hooks, so on mount open() in useThreadSession comes before
  // this call. Modes other than "on" leave the assistant unawaited, and then no typing row
  // appears.
  useEffect(() => session.awaitAssistant(assistant === "on"), [session, assistant]);
  const { stage, thread } = useStore(session);

  return (
    <section className="sv-frame sv-thread">
      <header className="sv-thread__head">
        <h1>{SUPPORT_NAME}</h1>
        {thread && <p className="sv-small">{ticketSubline(thread.ticket)}</p>}
      </header>
      {stage === "loading" && (
        <div role="status" aria-busy="true" aria-label="Загружаем переписку">
          <SkeletonCard lines={4} />
        </div>
      )}
      {stage === "error" && (
        <EmptyState
          art="offline"
          title="Не удалось загрузить переписку"
          description="Проверьте интернет и попробуйте ещё раз."
          action={{ label: "Повторить", onClick: session.reload }}
        />
      )}
      {stage === "not-found" && (
        <EmptyState
          art="error"
          title="Обращение не найдено"
          description="Похоже, ссылка устарела."
          action={{ label: "К поддержке", onClick: () => onNavigate({ view: "home" }) }}
        />
      )}
      {stage === "ready" && thread && (
        <Conversation {...{ token, thread, session, screenshot, assistant, onNavigate }} />
      )}
    </section>
  );
}

/**
 * Creates the session on the first render and keeps it until unmount. A later ticketId is not
 * picked up, so another ticket needs a new mount, for instance through a key.
 */
function useThreadSession(ticketId: string, host: ThreadHost) {
  const latest = useRef(host);
  // A layout effect runs before the passive effects of the same commit, so open() already finds
  // this render's host. Through the getter the session reads the newest token and callbacks,
  // though it was made on the first render.
  useLayoutEffect(() => {
    latest.current = host;
  });
  const [session] = useState(() => createThreadSession(ticketId, () => latest.current));
  // open() returns the function that leaves the thread, and React calls it on unmount.
  useEffect(() => session.open(), [session]);
  return session;
}

interface ConversationProps extends Pick<SupportThreadViewProps, "assistant" | "onNavigate"> {
  token: string;
  thread: SupportThread;
  session: ReturnType<typeof createThreadSession>;
  screenshot: Screenshot;
}

function Conversation({
  token,
  thread,
  session,
  screenshot,
  assistant,
  onNavigate,
}: ConversationProps) {
  const { queue, text, isTyping, handoff, rating } = useStore(session);
  const { ticket } = thread;
  const items = buildThreadItems(ticket, thread.messages, queue);
  const footer = threadFooterState(ticket);
  const showsAssistant = assistant !== "off";
  const handoffTarget = assistant === "on" ? handoffTargetId(thread) : null;
  const queueStates = queue.map(({ state }) => state);
  // The text changes with whatever may call for scrolling. With 5 items, nobody typing and one
  // reply on its way it is "5 false composer sending". If the server's copy takes that reply's
  // place, the count stays 5, but the emptied queue still changes the text.
  const scrollToEndNext = useThreadScroll(`${items.length} ${isTyping} ${footer} ${queueStates}`);

  // The attachment goes to the session before detach() lets go of it. Clearing the failure keeps
  // an old upload error from standing under a sent reply.
  function send() {
    scrollToEndNext();
    session.send(screenshot.attachment);
    screenshot.detach();
    screenshot.setFailure(null);
  }

  return (
    <>
      {isBookedTicketKind(ticket.kind) && (
        <Card tone="tinted" className="sv-thread__booking">
          <b>{supportTicketTitle(ticket)}</b>
          <StatusChip ticket={ticket} />
          <p className="sv-small">Заявка от {dateLabel(ticket.createdAt)}</p>
        </Card>
      )}
      <div className="sv-chat" role="log" aria-label="Переписка">
        {groupItemsByDay(items).map((day) => {
          const signed = signatureKeys(day.items, showsAssistant);
          return (
            <Fragment key={day.key}>
              <p className="sv-chat-day">{day.label}</p>
              {day.items.map((item) => (
                <Fragment key={item.key}>
                  <ThreadItemView
                    token={token}
                    item={item}
                    isSigned={signed.has(item.key)}
                    showsAssistant={showsAssistant}
                    onRetry={session.retry}
                  />
                  {item.key === handoffTarget && (
                    <Handoff stage={handoff} onPress={session.handOff} />
                  )}
                </Fragment>
              ))}
            </Fragment>
          );
        })}
        {isTyping && <AssistantTypingRow />}
      </div>
      {waitingForAnswer(ticket, items) && (
        <p className="sv-chat-system sv-thread__waiting" role="status">
          {waitingLine(assistant === "on" && assistantEligible(thread))}
        </p>
      )}
      {footer === "composer" ? (
        <SupportComposer text={text} screenshot={screenshot} onType={session.type} onSend={send} />
      ) : (
        <ThreadFooter
          state={footer}
          rating={rating}
          onRate={session.rate}
          onContinue={() => onNavigate(newTicketRoute(ticket, CLOSED_TICKET_NOTICE))}
          onNewQuestion={() => onNavigate(newTicketRoute(ticket))}
        />
      )}
    </>
  );
}

/**
 * A request in progress disables the button. A failure leaves it enabled above the error line, so
 * pressing it again is the retry.
 */
function Handoff({ stage, onPress }: { stage: RequestStage; onPress: () => void }) {
  return (
    <>
      <Button variant="secondary" size="sm" disabled={stage === "busy"} onClick={onPress}>
        Не помогло — позвать команду
      </Button>
      {stage === "failed" && <ErrorLine text="Не получилось. Попробуйте ещё раз." />}
    </>
  );
}

/**
 * The caller passes true when the mode is "on" and assistantEligible holds, so a thread that a
 * person has answered gets the team's line even with the assistant on.
 */
function waitingLine(isAssistantFirst: boolean): string {
  if (isAssistantFirst) {
    return "Сначала отвечает Помощник Sanvel. Если он не справится, подключится команда.";
  }
  return runsInNativeShell()
    ? "Сообщение у команды. Ответим здесь."
    : "Сообщение у команды. Ответим здесь, в Telegram пришлём уведомление.";
}
