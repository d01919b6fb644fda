/*
 * Lists the notices in the order given, each with its numeric date, without filters, day headings
 * or art.
 */
import { dateOf, numericDateRu } from "../../../core/dates-ru";
import { type NoticeActions, NotificationItem } from "./NotificationItem";
import { NotificationsBody } from "./NotificationsBody";
import type { Notifications } from "./use-notifications";

/**
 * The whole result of the hook, not just the list, because the body also needs its `error` and
 * `load`.
 */
export interface NoticeListProps {
  notifications: Notifications;
  actions: NoticeActions;
}

/** Where the centre is switched off, or its code doesn't come. */
export const SimpleList = ({ notifications, actions }: NoticeListProps) => (
  <NotificationsBody notifications={notifications}>
    <ul className="sv-rows">
      {notifications.list?.map((notice) => {
        const date = dateOf(notice.createdAt);
        // Without a readable date there is nothing to format, and the row leaves out its time.
        const when = date && numericDateRu(date);
        return <NotificationItem key={notice.id} notice={notice} when={when} actions={actions} />;
      })}
    </ul>
  </NotificationsBody>
);
