/*
 * Shows the status of a ticket as a chip, with a picture before the label if brand icons are on
 * and the label has one.
 */
import { lookupTable } from "../../core/util/lookup-table";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../ui/brand/brand-icon-id";
import { Chip } from "../../ui/kit/Chip";
import { useBrandIcons } from "../../ui/switches/switches";
import { supportStatusBadge } from "./ticket-model";
import type { SupportTicket } from "./tickets-api";

/**
 * Keyed by the visible label, so a status reworded in supportStatusBadge loses its picture until
 * the key here is changed with it.
 */
const SUPPORT_STATUS_ART = lookupTable<BrandIconId>({
  "Ждём ответа": "status-wait",
  "Согласуем время": "status-wait",
  "Есть ответ": "status-answer",
  "Ждём вас": "status-turn",
  Закрыто: "status-closed",
  Проведена: "status-closed",
  Отклонено: "status-cancel",
  Отменена: "status-cancel",
  "Заявка принята": "row-guest",
});

export function StatusChip({ ticket }: { ticket: SupportTicket }) {
  const { label, tone } = supportStatusBadge(ticket);
  // The hook stands first in the condition, so it runs on every render. A label without an entry
  // draws no picture.
  const art = useBrandIcons() && SUPPORT_STATUS_ART[label];
  return (
    <Chip tone={tone}>
      {art && <BrandIcon id={art} size={24} />}
      {label}
    </Chip>
  );
}
