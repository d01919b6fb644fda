/*
 * Shows support tickets as a list of cards and one ticket in a sheet. Both draw the same body,
 * which differs only in how the date is written. The components hold no state: the parent passes
 * the tickets, hears through `onOpen` which one was pressed, and passes that one to the sheet.
 */
import { hapticImpact } from "../../core/bridge/haptics";
import { dateOf, formatLongDateRu, numericDateRu } from "../../core/dates-ru";
import { lookupTable } from "../../core/util/lookup-table";
import type { SupportTicketRow } from "../../support/tickets/tickets-api";
import { Card } from "../../ui/kit/Card";
import { Chip } from "../../ui/kit/Chip";
import { EmptyState } from "../../ui/kit/EmptyState";
import { Sheet } from "../../ui/sheet/Sheet";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { LoadingBlock } from "../blocks/LoadingBlock";
import "./Tickets.css";

/* Tickets where support has no chat: they can be read, and are answered in the messenger. */

const TICKET_KIND_LABELS = lookupTable<string>({
  review: "Отзыв",
  idea: "Идея",
  diagnosis: "Диагностика",
  talsa_session: "Занятие с Тальсой",
  refund: "Возврат",
  course_expert: "Работа с экспертом",
});
/**
 * A status that isn't in this table is shown as it came, whereas an unknown kind gets the general
 * word "Обращение".
 */
const TICKET_STATUS_LABELS = lookupTable<string>({
  open: "Открыт",
  in_progress: "В работе",
  closed: "Закрыт",
  rejected: "Отклонён",
});

/**
 * Accepts null because the sheet asks for its title even while it is closed.
 */
const kindOf = (ticket: SupportTicketRow | null) =>
  TICKET_KIND_LABELS[ticket?.kind ?? ""] ?? "Обращение";
const statusOf = ({ status }: SupportTicketRow) => TICKET_STATUS_LABELS[status] ?? status;

function TicketBody({
  ticket,
  format,
}: {
  ticket: SupportTicketRow;
  /**
   * The cards pass the numeric date and the sheet the long one.
   */
  format: (date: Date) => string;
}) {
  // Without a usable date the line is left out and the rest of the ticket still shows.
  const createdAt = dateOf(ticket.createdAt);
  return (
    <span className="sv-profile-stack sv-past-ticket">
      <span>
        <Chip tone="primary">{kindOf(ticket)}</Chip>
        <Chip>{statusOf(ticket)}</Chip>
      </span>
      <span>{ticket.message}</span>
      {createdAt && <small className="sv-profile-fine">{format(createdAt)}</small>}
    </span>
  );
}

interface TicketCardsProps {
  tickets: readonly SupportTicketRow[];
  loading: boolean;
  onOpen: (ticket: SupportTicketRow) => void;
}

export function TicketCards({ tickets, loading, onOpen }: TicketCardsProps) {
  // `loading` matters only while the list is empty. Tickets already there stay on screen during a
  // load, and the empty state waits until loading is over, so nobody is told there are no tickets
  // too early.
  if (tickets.length === 0) {
    return loading ? (
      <LoadingBlock label="Загружаем обращения">
        <SkeletonCard lines={2} />
      </LoadingBlock>
    ) : (
      <EmptyState
        compact
        art="history"
        title="Обращений пока нет"
        description="Отзывы, идеи и вопросы можно отправить с главной через кнопку поддержки."
      />
    );
  }
  return (
    <div className="sv-profile-stack">
      {tickets.map((ticket) => (
        <Card
          key={ticket.id}
          tone="raised"
          haptic={false}
          ariaLabel={`${kindOf(ticket)}, ${statusOf(ticket)}`}
          onClick={() => {
            // The card is given `haptic={false}`, and the press gives its light impact here
            // instead.
            hapticImpact("light");
            onOpen(ticket);
          }}
        >
          <TicketBody ticket={ticket} format={numericDateRu} />
        </Card>
      ))}
    </div>
  );
}

/**
 * The ticket itself is the open state: null closes the sheet, takes the body away and leaves the
 * general title.
 */
export const TicketDetailSheet = ({
  ticket,
  onClose,
}: {
  ticket: SupportTicketRow | null;
  onClose: () => void;
}) => (
  <Sheet open={ticket !== null} title={kindOf(ticket)} onClose={onClose}>
    {ticket && <TicketBody ticket={ticket} format={formatLongDateRu} />}
  </Sheet>
);
