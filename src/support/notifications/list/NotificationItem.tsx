/*
 * Draws one notice as a list row with its text, its time and up to two buttons, and leaves the
 * work to the `actions` handed down by the list. The destination is worked out once per render and
 * decides whether the row can be opened, where it leads and whether the note on old analyses
 * appears. Marking as read only passes the id on; the row changes when the notice comes back with
 * `readAt` set, and the focus is then moved off the button that has vanished.
 */
import { type ReactNode, useEffect, useRef } from "react";
import type { NotificationRecord } from "../../../api/account/inbox";
import { filtersOutsideLinks, hideContactLinks } from "../../../core/outside-links";
import { classNames } from "../../../ui/class-names";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { isOldAnalysis } from "./destination";
import "../../../ui/kit/Row.css";
import "./NotificationItem.css";

/** What can be done with any notice of a list. */
export interface NoticeActions {
  destinationOf: (notice: NotificationRecord) => string | null;
  /**
   * Gets the destination that the row has already worked out. The row offers the button only when
   * there is one, so it is never empty here.
   */
  open: (notice: NotificationRecord, destination: string) => void;
  markRead: (id: string) => void;
}

interface NotificationItemProps {
  notice: NotificationRecord;
  /** The time of day or the date, as the list tells it. */
  when: string | null;
  art?: ReactNode;
  actions: NoticeActions;
}

export function NotificationItem({ notice, when, art, actions }: NotificationItemProps) {
  const item = useRef<HTMLLIElement>(null);
  const openButton = useRef<HTMLButtonElement>(null);
  // Tells a notice read with this row's button from one read elsewhere, say by marking all:
  // without it, each such row would pull the focus to itself. A ref is enough, as nothing drawn
  // depends on it.
  const isMarkedHere = useRef(false);
  const isUnread = notice.readAt === null;
  const destination = actions.destinationOf(notice);
  const body = hideContactLinks(notice.body, filtersOutsideLinks());

  // The button that held the focus has gone.
  useEffect(() => {
    // The open button exists only with a destination; otherwise the row itself takes the focus,
    // which its `tabIndex` of -1 allows from code. If the marking isn't saved, `isUnread` stays
    // true and the focus isn't moved.
    if (!isUnread && isMarkedHere.current) (openButton.current ?? item.current)?.focus();
  }, [isUnread]);

  function markRead() {
    isMarkedHere.current = true;
    actions.markRead(notice.id);
  }

  return (
    <li ref={item} className={classNames("sv-notification", isUnread && "is-unread")} tabIndex={-1}>
      {art}
      <div className="sv-notification__text">
        <div className="sv-notification__head">
          <b>
            {isUnread && <span className="sv-sr-only">Новое. </span>}
            <BoundText text={notice.title} />
          </b>
          {when && <time dateTime={notice.createdAt}>{when}</time>}
        </div>
        {body && <p className="sv-small">{body}</p>}
        {isOldAnalysis(notice, destination) && (
          <p className="sv-notification__note">
            В старом уведомлении нет ссылки на конкретную запись. Выберите её в истории.
          </p>
        )}
        {(isUnread || destination) && (
          <div className="sv-notification__actions">
            {isUnread && (
              <button type="button" className="sv-link sv-notification__read" onClick={markRead}>
                Прочитано
              </button>
            )}
            {destination && (
              <button
                ref={openButton}
                type="button"
                className="sv-link sv-notification__open"
                onClick={() => actions.open(notice, destination)}
              >
                Открыть
                <Chevron />
              </button>
            )}
          </div>
        )}
      </div>
    </li>
  );
}
