/*
 * Draws the support start screen: a button for a new ticket, one featured ticket, the common
 * questions and the remaining tickets. Tickets peeked at mount fill the screen until
 * refreshSupportTickets answers, then the fresh list takes their place. The featured ticket also
 * loads its thread to preview the last message. Navigation leaves through onNavigate, and links
 * from the answers through onOpenHref.
 */
import { useState } from "react";
import { useAnswer } from "../../../core/session/use-answer";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { forMembers } from "../../../shell/guest/guest-sign-in";
import { GuestAsk } from "../../../shell/native/GuestAsk";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { BrandPicture } from "../../../ui/brand/BrandPicture";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { FailureText } from "../../../ui/kit/FailureText";
import { Row } from "../../../ui/kit/Row";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import type { SupportRoute } from "../../../ui/state/support/support-route";
import { supportTicketTitle } from "../../../ui/state/support/support-tickets";
import { useBrandIcons } from "../../../ui/switches/switches";
import type { SupportAssistantMode } from "../assistant-mode";
import { StatusChip } from "../StatusChip";
import { dayLabel, listTimeLabel, messagePreviewLine, USUAL_ANSWER_TIME } from "../support-copy";
import { getSupportThread } from "../thread-api";
import { featuredTicket, otherTickets, supportStatusBadge } from "../ticket-model";
import { peekSupportTickets, refreshSupportTickets, type SupportTicket } from "../tickets-api";
import { SupportFaq } from "./SupportFaq";
import "../../../ui/patterns/Notice.css";
import "./SupportHome.css";

interface SupportHomeProps {
  accessToken: string;
  /**
   * Only the difference between "off" and the rest counts on this screen: "replies" and "on" both
   * become showsAssistant = true.
   */
  assistant: SupportAssistantMode;
  onNavigate: (route: SupportRoute) => void;
  onOpenHref: (href: string) => void;
}

export function SupportHome({
  accessToken: token,
  assistant,
  onNavigate,
  onOpenHref,
}: SupportHomeProps) {
  const hasArt = useBrandIcons();
  // The peek sits in a state initializer, so it runs once per mount and later renders keep the
  // same snapshot to fall back on.
  const [cached] = useState(() => peekSupportTickets(token));
  const isGuest = useGuestMode();
  // A guest gets an empty list without a request. The separate key keeps that empty answer apart
  // from a member's real list, so a change of guest mode asks under another key.
  const [list, loadAgain] = useAnswer(token, isGuest ? "none" : "tickets", async () =>
    isGuest ? [] : refreshSupportTickets(token),
  );

  // While loading, and also after a failure, the peeked rows stay in use. An error notice can
  // therefore stand above tickets that are still shown and can be opened.
  const rows = list.stage === "ready" ? list.data : cached;
  // Rows without a summary are dropped, as flatMap unfolds the empty array into nothing: summaries
  // A, null, B give the tickets A, B. With no rows at all the result is an empty list, so the code
  // below needs no null checks.
  const tickets = rows?.flatMap(({ summary }) => summary ?? []) ?? [];
  const featured = featuredTicket(tickets);
  // The featured id is passed on so that its ticket isn't listed a second time below. Null stands
  // for no featured ticket.
  const others = otherTickets(tickets, featured?.id ?? null);
  const openThread = (ticketId: string) => onNavigate({ view: "thread", ticketId });

  // The skeleton depends on rows being absent, not on their number: a peeked empty array is truthy
  // and shows no skeleton. The retry button calls loadAgain from the same useAnswer, so the answer
  // returns through list. Only the new-ticket handler is wrapped in forMembers; the handlers that
  // open a thread are passed as they are.
  return (
    <DetailFrame
      className="sv-support-home"
      title="Поддержка"
      lead={
        <>
          <BrandPicture
            retina="/support/helper-mark"
            size={20}
            fallback={<Icon name="support" size={16} />}
          />
          {USUAL_ANSWER_TIME}
        </>
      }
      art={hasArt && <BrandIcon id="support-hero" size={96} />}
      action={
        <Button full size="lg" onClick={forMembers(() => onNavigate({ view: "new" }))}>
          Написать в поддержку
        </Button>
      }
    >
      {list.stage === "loading" && !rows && (
        <div role="status" aria-busy="true" aria-label="Загружаем обращения">
          <SkeletonCard variant="card" />
        </div>
      )}
      {list.stage === "failed" && (
        <div className="sv-notice is-error" role="alert">
          <p>
            <FailureText text="Не удалось загрузить обращения" />
          </p>
          <div>
            <Button variant="secondary" size="sm" onClick={loadAgain}>
              Повторить
            </Button>
          </div>
        </div>
      )}
      {featured && (
        <FeaturedTicket
          token={token}
          ticket={featured}
          showsAssistant={assistant !== "off"}
          onOpen={() => openThread(featured.id)}
        />
      )}
      {isGuest && <GuestAsk />}
      <DetailChapter title="Частые вопросы">
        <SupportFaq onOpenHref={onOpenHref} />
      </DetailChapter>
      {others.length > 0 && (
        <DetailChapter title="Ваши обращения">
          <div className="sv-rows">
            {others.map((ticket) => (
              <Row
                key={ticket.id}
                title={supportTicketTitle(ticket)}
                subtitle={`${supportStatusBadge(ticket).label} · ${dayLabel(ticket.lastMessageAt)}`}
                trailing={ticket.unread && <i className="sv-support-home__dot" />}
                onClick={() => openThread(ticket.id)}
              />
            ))}
          </div>
        </DetailChapter>
      )}
    </DetailFrame>
  );
}

interface FeaturedTicketProps {
  token: string;
  ticket: SupportTicket;
  showsAssistant: boolean;
  onOpen: () => void;
}

function FeaturedTicket({ token, ticket, showsAssistant, onOpen }: FeaturedTicketProps) {
  const { id, lastMessageAt } = ticket;
  // The time of the last message is part of the key, so a new message asks for the thread anew.
  // For ticket "a", a change from time t1 to t2 turns the key "a t1" into "a t2", while a mere
  // rerender keeps it.
  const [thread] = useAnswer(token, `${id} ${lastMessageAt}`, () => getSupportThread(token, id));
  // Stays undefined while the thread loads, when it fails and when it has no messages. In each
  // case the card falls back to ticket.message, so a failed thread shows no error here.
  const last = thread.stage === "ready" ? thread.data.messages.at(-1) : undefined;
  const title = supportTicketTitle(ticket);
  return (
    <Card
      tone="raised"
      className="sv-ticket"
      ariaLabel={`${title}. ${supportStatusBadge(ticket).label}`}
      onClick={onOpen}
    >
      <span className="sv-ticket__top">
        <StatusChip ticket={ticket} />
        <time dateTime={lastMessageAt}>{listTimeLabel(lastMessageAt)}</time>
        <Chevron />
      </span>
      <b>{title}</b>
      <small>{last ? messagePreviewLine(last, showsAssistant) : ticket.message}</small>
    </Card>
  );
}
