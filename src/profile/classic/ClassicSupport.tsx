/*
 * Draws the support section of the classic profile in two forms that share one frame,
 * SupportBlock. ChatSupport sums the tickets up in a single row and sends the reader on through
 * onOpenSupport, with "home" for the list and "new" for a fresh request. FormSupport stays on the
 * page: a card picked in TicketCards goes into local state, and TicketDetailSheet shows it from
 * there.
 */
import { type ReactNode, useState } from "react";
import { runsInNativeShell } from "../../core/host/kind";
import { PHONE_SHELL_COPY } from "../../support/tickets/phone-shell";
import { ticketsSummaryLine } from "../../support/tickets/ticket-model";
import type { SupportTicket, SupportTicketRow } from "../../support/tickets/tickets-api";
import { resolveArtFallback } from "../../ui/art-fallback";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Row } from "../../ui/kit/Row";
import type { SupportRoute } from "../../ui/state/support/support-route";
import type { ProfileData } from "../data/use-profile-data";
import { TicketCards, TicketDetailSheet } from "../tickets/Tickets";

const WRITE = "Написать в поддержку";

/**
 * Only these two fields are read, so callers can pass the whole ProfileData.
 */
type TicketsData = Pick<ProfileData, "tickets" | "secondaryLoading">;

interface ChatSupportProps {
  /** What the app knows already; it is newer than the profile's own list. */
  known: readonly SupportTicket[] | null;
  data: TicketsData;
  onOpenSupport: (route: SupportRoute) => void;
}

export function ChatSupport({ known, data, onOpenSupport }: ChatSupportProps) {
  // An empty known list still wins over the profile's rows, since only null or undefined falls
  // through. Rows without a summary drop out, because flatMap flattens the empty array to nothing.
  const summaries = known ?? data.tickets.flatMap(({ summary }) => summary ?? []);
  // Any list at hand ends the loading state, even an empty known one. While this is true the
  // subtitle is false, so Row gets no summary line that would speak of zero tickets too early.
  const isLoading = known === null && data.secondaryLoading && data.tickets.length === 0;
  const hasUnread = summaries.some(({ unread }) => unread);
  const line = runsInNativeShell()
    ? PHONE_SHELL_COPY.supportInApp
    : "Ответим в приложении, уведомим в Telegram.";
  return (
    <SupportBlock line={line}>
      <div className="sv-rows">
        <Row
          icon="support"
          tone="primary"
          title="Мои обращения"
          subtitle={!isLoading && ticketsSummaryLine(summaries)}
          trailing={hasUnread && <span className="sv-classic-support__dot" />}
          onClick={() => onOpenSupport({ view: "home" })}
        />
      </div>
      <Button
        full
        variant="secondary"
        icon="support"
        onClick={() => onOpenSupport({ view: "new" })}
      >
        {WRITE}
      </Button>
    </SupportBlock>
  );
}

interface FormSupportProps {
  data: TicketsData;
  /**
   * Without this callback the write button is left out, and the tickets and children remain.
   */
  onSupport?: (kind: "support") => void;
  /** Under the tickets. */
  children: ReactNode;
}

/** Without the chat, answers come in the messenger. */
export function FormSupport({ data, onSupport, children }: FormSupportProps) {
  // Null means no ticket is picked. The sheet stays mounted and is given null on close.
  const [ticket, setTicket] = useState<SupportTicketRow | null>(null);
  return (
    <SupportBlock line="Ответим в Telegram, если что-то не получается.">
      {onSupport && (
        <Button size="sm" variant="secondary" icon="support" onClick={() => onSupport("support")}>
          {WRITE}
        </Button>
      )}
      <TicketCards tickets={data.tickets} loading={data.secondaryLoading} onOpen={setTicket} />
      <TicketDetailSheet ticket={ticket} onClose={() => setTicket(null)} />
      {children}
    </SupportBlock>
  );
}

/**
 * The picture has an empty alt because the heading beside it already names the section.
 */
const SupportBlock = ({ line, children }: { line: string; children: ReactNode }) => (
  <section className="sv-profile-stack" aria-label="Поддержка">
    <header className="sv-classic-support__head">
      <img
        src={resolveArtFallback("/communications/mascot-v1/welcome.jpg")}
        alt=""
        width={64}
        height={64}
        loading="lazy"
      />
      <div>
        <h2 className="sv-heading">Поддержка</h2>
        <p className="sv-small">
          <BoundText text={line} />
        </p>
      </div>
    </header>
    {children}
  </section>
);
