/*
 * Shows one calendar event in a sheet, with sign-up, the meeting link and, in the phone shell, a
 * way into the phone's calendar. The parent decides which event is open, and EventDetails runs
 * sign-up and the calendar as two separate actions whose stages drive their own buttons and
 * messages. Whether the event is over, registered or open for sign-up is worked out anew on each
 * render.
 */
import type { CalendarEvent } from "../../api/home/content";
import { registerCalendarEvent } from "../../api/late";
import { runsInNativeShell } from "../../core/host/kind";
import { androidSiteParityEnabled } from "../../core/host/shell-switches";
import { serverNow } from "../../core/server-time";
import { useAction } from "../../core/session/use-action";
import { MarkdownLite } from "../../learn/MarkdownLite";
import { Button } from "../../ui/kit/Button";
import { Chip } from "../../ui/kit/Chip";
import { openOutsideLink } from "../../ui/links";
import { Sheet } from "../../ui/sheet/Sheet";
import { EVENT_TYPE_LABELS, eventCourseLabel, eventTimeText } from "./events";
import { addEventToCalendar } from "./phone-calendar";
import "./CalendarEventSheet.css";

export interface CalendarEventSheetProps {
  accessToken: string;
  /** Open while there is one. */
  event: CalendarEvent | null;
  onClose: () => void;
}

const COPY = {
  ofCourse: "Мероприятие курса.",
  signUp: "Записаться",
  signUpFailed: "Не удалось записаться. Попробуйте ещё раз.",
  registered: "Вы записаны.",
  registeredBot: "Вы записаны. Напомним в боте за сутки и за час.",
  registeredPush: "Вы записаны. Напомним за сутки и за час до начала.",
  open: "Открыть Zoom",
  linkLater: "Ссылка появится ближе к старту.",
  addToCalendar: "В календарь",
} as const;

/** What an event is about, and the ways to be there. */
export function CalendarEventSheet({ accessToken, event, onClose }: CalendarEventSheetProps) {
  return (
    <Sheet open={event !== null} title={event?.title || "Событие"} onClose={onClose}>
      {/* Another event starts anew: what was done for the last one says nothing about it. */}
      {event && <EventDetails key={event.id} accessToken={accessToken} event={event} />}
    </Sheet>
  );
}

function EventDetails({ accessToken, event }: { accessToken: string; event: CalendarEvent }) {
  const { id, type, courseId, visibility, description, meetUrl, meetLocked } = event;
  // Success doesn't change the event prop; until the parent passes a newer event, this action's
  // stage is the only sign of it.
  const [signingUp, signUp] = useAction(accessToken, () => registerCalendarEvent(accessToken, id));
  // The action's data is the line to show, and it also tells of a denied calendar, so the markup
  // below handles no failed stage for it.
  const [adding, addToCalendar] = useAction(accessToken, () => addEventToCalendar(event));

  const isInShell = runsInNativeShell();
  const hasSiteParity = androidSiteParityEnabled();
  // An event from 10:00 to 11:00 can still be joined at 10:30 and is over at 11:00 sharp. Without
  // an end the start is used, so such an event is over as soon as it begins. A time that can't be
  // parsed gives NaN, and the comparison then says not over.
  const isOver = Date.parse(event.endsAt ?? event.startsAt) <= serverNow();
  // Either the event came as registered, or the sign-up in this sheet has just succeeded.
  const isRegistered = event.registered || signingUp.stage === "ready";
  // A webinar is open whatever its visibility, any other type only when visible to all; a "zoom"
  // event that is "entitled" therefore offers no sign-up. In the shell the parity switch must be
  // on as well. A running or failed sign-up leaves this true, so the button can show its progress
  // and be pressed again.
  const canSignUp =
    !isOver &&
    !isRegistered &&
    (type === "webinar" || visibility === "all") &&
    (!isInShell || hasSiteParity);
  // A type without a label shows its raw name. The link wins over meetLocked, so the note about a
  // later link appears only without a url, and the link's button becomes the primary one once
  // sign-up isn't offered.
  return (
    <div className="sv-event">
      <Chip>{EVENT_TYPE_LABELS[type] ?? type}</Chip>
      {courseId && <p>{eventCourseLabel(event)}</p>}
      {courseId && visibility === "entitled" && <p>{COPY.ofCourse}</p>}
      <p className="sv-event__time">{eventTimeText(event.startsAt)}</p>
      {description && <MarkdownLite text={description} fallback="" />}
      {canSignUp && (
        <Button full loading={signingUp.stage === "running"} onClick={signUp}>
          {COPY.signUp}
        </Button>
      )}
      {isRegistered && !isOver && <p role="status">{registeredText(isInShell, hasSiteParity)}</p>}
      {signingUp.stage === "failed" && <p role="alert">{COPY.signUpFailed}</p>}
      {meetUrl ? (
        <Button
          full
          variant={canSignUp ? "secondary" : "primary"}
          onClick={() => openOutsideLink(meetUrl, "home_calendar")}
        >
          {COPY.open}
        </Button>
      ) : (
        meetLocked && <p>{COPY.linkLater}</p>
      )}
      {isInShell && (
        <Button
          full
          variant="secondary"
          loading={adding.stage === "running"}
          onClick={addToCalendar}
        >
          {COPY.addToCalendar}
        </Button>
      )}
      {adding.stage === "ready" && adding.data && <p role="status">{adding.data}</p>}
    </div>
  );
}

/**
 * The text must promise only a reminder that fits the place: the bot outside the shell, a general
 * reminder in a shell with parity, and a bare confirmation in a shell without it.
 */
function registeredText(isInShell: boolean, hasSiteParity: boolean): string {
  if (!isInShell) return COPY.registeredBot;
  return hasSiteParity ? COPY.registeredPush : COPY.registered;
}
