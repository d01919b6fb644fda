import type { CalendarEvent } from "../../api/secondary/content";

export interface CalendarEventSheetProps {
  accessToken: string;
  /** Open while there is one. */
  event: CalendarEvent | null;
  onClose: () => void;
}

export function CalendarEventSheet(_props: CalendarEventSheetProps) {
  return null;
}
