/*
 * Draws the help rows of the profile: the user's support tickets, a way to write to support, and
 * the optional rating and news channel rows. The ticket part has two forms. With support chat on
 * and a handler for it, both rows lead into the chat screens; otherwise the tickets open in sheets
 * drawn here, and the support row appears if the screen gives a handler. Rows that act at once go
 * through a shared wrapper that adds a light haptic.
 */
import { type ComponentProps, useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { runsInNativeShell } from "../../../core/host/kind";
import { isAndroidSiteBuild } from "../../../core/host/shell-info";
import { countWithPluralRu } from "../../../core/plural-ru";
import { NEWS_CHANNEL_COPY, openNewsChannel } from "../../../support/news-channel";
import { PHONE_SHELL_COPY } from "../../../support/tickets/phone-shell";
import { ticketsSummaryLine } from "../../../support/tickets/ticket-model";
import type { SupportTicketRow } from "../../../support/tickets/tickets-api";
import { Sheet } from "../../../ui/sheet/Sheet";
import { RATE_APP_COPY } from "../../blocks/profile-copy";
import { TicketCards, TicketDetailSheet } from "../../tickets/Tickets";
import { ProfileRow, ProfileRowGroup } from "../rows/ProfileRows";
import type { GroupProps } from "./group-props";

const TICKETS_ROW = {
  rowId: "tickets",
  art: "tickets",
  icon: "message",
  title: "Мои обращения",
} as const;
const SUPPORT_ROW = {
  rowId: "support",
  art: "support",
  icon: "support",
  title: "Написать в поддержку",
} as const;

/** A row that does something, and is felt more than one that leads on. */
export const ActionRow = ({ onClick, ...row }: ComponentProps<typeof ProfileRow>) => (
  <ProfileRow
    {...row}
    onClick={() => {
      // The haptic comes before the handler, so it is asked for even if the handler throws, leaves
      // the screen or is absent.
      hapticImpact("light");
      onClick?.();
    }}
  />
);

export function HelpGroup(group: GroupProps) {
  const { supportChat, onOpenSupport, onRateApp } = group.screen;
  return (
    <ProfileRowGroup id="pf3-help" head="Помощь">
      {supportChat && onOpenSupport ? <ChatRows {...group} /> : <FormRows {...group} />}
      {onRateApp && (
        <ActionRow rowId="rate" art="rate" icon="star" {...RATE_APP_COPY} onClick={onRateApp} />
      )}
      {isAndroidSiteBuild() && (
        <ActionRow
          rowId="news"
          art="news"
          icon="send"
          title={NEWS_CHANNEL_COPY.row}
          subtitle={NEWS_CHANNEL_COPY.rowHintShell}
          onClick={() => openNewsChannel("profile")}
        />
      )}
    </ProfileRowGroup>
  );
}

function ChatRows({ screen: { supportTickets, onOpenSupport }, data }: GroupProps) {
  // A list from the screen wins, even an empty one, because ?? passes over null and undefined
  // only. The fallback takes the summaries out of the loaded tickets and drops tickets that have
  // none.
  const summaries = supportTickets ?? data.tickets.flatMap(({ summary }) => summary ?? []);
  // With null from the screen, the list counts as known once the secondary load is over. Until
  // then the subtitle is false, so an empty fallback is not announced as "no tickets".
  const isKnown = supportTickets !== null || !data.secondaryLoading;
  const hasUnread = summaries.some(({ unread }) => unread);
  return (
    <>
      <ProfileRow
        {...TICKETS_ROW}
        subtitle={isKnown && ticketsSummaryLine(summaries)}
        trailing={hasUnread && <span className="sv-profile-rows__dot" />}
        onClick={() => onOpenSupport?.({ view: "home" })}
      />
      <ActionRow
        {...SUPPORT_ROW}
        subtitle={
          runsInNativeShell()
            ? PHONE_SHELL_COPY.supportInAppRow
            : "Ответим в приложении, уведомим в Telegram"
        }
        onClick={() => onOpenSupport?.({ view: "new" })}
      />
    </>
  );
}

function FormRows({
  screen: { onSupport },
  data: { tickets, secondaryLoading },
  panels,
}: GroupProps) {
  // The chosen ticket lives here and not in panels, so it outlasts the closing of the list sheet.
  const [ticket, setTicket] = useState<SupportTicketRow | null>(null);
  // Russian needs three noun forms, as after 1, 2 and 5: обращение, обращения, обращений. Zero
  // gets a phrase of its own instead of a number.
  const count =
    tickets.length > 0
      ? countWithPluralRu(tickets.length, "обращение", "обращения", "обращений")
      : "Пока нет обращений";
  return (
    <>
      {onSupport && (
        <ActionRow
          {...SUPPORT_ROW}
          subtitle="Ответим в Telegram, если что-то не получается"
          onClick={() => onSupport("support")}
        />
      )}
      <ProfileRow
        {...TICKETS_ROW}
        subtitle={!secondaryLoading && count}
        haspopup
        onClick={panels.opener("tickets")}
      />
      <Sheet open={panels.shown === "tickets"} title={TICKETS_ROW.title} onClose={panels.close}>
        <TicketCards
          tickets={tickets}
          loading={secondaryLoading}
          onOpen={(chosen) => {
            // The list sheet closes first and the detail sheet opens from local state, so the two
            // are not left open on top of each other. Closing the detail clears the ticket and
            // does not bring the list back.
            panels.close();
            setTicket(chosen);
          }}
        />
      </Sheet>
      <TicketDetailSheet ticket={ticket} onClose={() => setTicket(null)} />
    </>
  );
}
