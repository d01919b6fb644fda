/*
 * Shows the notices under category filters and day headings, or swaps the whole view for the
 * settings screen. The list comes from the `notifications` prop; a render works out the filters,
 * narrows the list by the filter in force and groups the rest by day, so none of these results is
 * kept in state. Marking everything read goes to the server first and is then announced for the
 * token, which makes the mounted `useNotifications` hooks with that token reload. The new list
 * comes back through the prop.
 */
import { useState } from "react";
import { markAllNotificationsRead } from "../../../api/account/inbox";
import { useBackButtonHandler } from "../../../core/bridge/back-handlers";
import { useAction } from "../../../core/session/use-action";
import { SettingsGear } from "../../../ui/brand/SettingsGear";
import { Icon } from "../../../ui/icons/Icon";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { useBackCloses } from "../../../ui/state/use-back-closes";
import { NotificationItem } from "../list/NotificationItem";
import { NotificationsBody } from "../list/NotificationsBody";
import type { NoticeListProps } from "../list/SimpleList";
import { announceNotificationsChanged } from "../list/use-notifications";
import { NotificationSettingsScreen } from "../settings/NotificationSettingsScreen";
import {
  filterNotifications,
  groupNotificationsByDay,
  NOTIFICATION_CATEGORY_LABELS,
  type NotificationFilter,
  notificationCategory,
  notificationFilterGroups,
} from "./model";
import { NotificationTypeArt } from "./NotificationTypeArt";
import "../../../ui/patterns/Filters.css";
import "./NotificationCenter.css";

const NOTIFICATION_CENTER_COPY = {
  readAll: "Отметить все прочитанными",
  readAllError: "Не удалось отметить. Попробуйте ещё раз.",
  settings: "Настроить",
  settingsName: "Настроить уведомления",
  categories: "Категории уведомлений",
  emptyInCategory: "Здесь пока пусто",
};

/** The notices by day and by kind, and the way to their settings. */
export function NotificationCenter({
  accessToken,
  notifications,
  actions,
}: NoticeListProps & { accessToken: string }) {
  const [view, setView] = useState<"list" | "settings">("list");
  const [chosenFilter, setFilter] = useState<NotificationFilter>("all");
  const [readingAll, readAll] = useAction(accessToken, async (sameSession) => {
    // The announcement has to wait for the answer: made earlier, it could let the lists reload
    // before the server had marked anything. A rejected request never gets as far as the
    // announcement.
    sameSession(await markAllNotificationsRead(accessToken));
    announceNotificationsChanged(accessToken);
  });
  const showList = () => setView("list");
  // Both hooks take the condition as a flag and stand above the early return, since React needs
  // the same hooks in the same order on each render.
  useBackButtonHandler(view === "settings", showList);
  useBackCloses(showList, view === "settings");

  // Only what is drawn is replaced. This component stays mounted, so the chosen filter is still
  // there after `showList`.
  if (view === "settings") {
    return <NotificationSettingsScreen accessToken={accessToken} onBack={showList} />;
  }

  // The list can be missing before the first load. An empty array lets the steps below run, while
  // `NotificationsBody` gets the original and tells loading, failure and emptiness apart.
  const list = notifications.list ?? [];
  const filters = notificationFilterGroups(list);
  // A category can lose its last notice on a reload. With `support` chosen and only courses and
  // calendar notices left, the filters are `all`, `courses` and `calendar`, so the view falls back
  // to `all` instead of standing empty with no button pressed. The choice is kept, and applies
  // again once its filter is back.
  const filter = filters.includes(chosenFilter) ? chosenFilter : "all";
  const days = groupNotificationsByDay(filterNotifications(list, filter), new Date());

  return (
    <>
      <div className="sv-notification-center__tools">
        {list.some(({ readAt }) => readAt === null) && (
          <button
            type="button"
            className="sv-link"
            disabled={readingAll.stage === "running"}
            aria-busy={readingAll.stage === "running"}
            onClick={() => void readAll()}
          >
            <Icon name="check" size={16} />
            {NOTIFICATION_CENTER_COPY.readAll}
          </button>
        )}
        <button
          type="button"
          className="sv-link"
          aria-label={NOTIFICATION_CENTER_COPY.settingsName}
          onClick={() => setView("settings")}
        >
          <SettingsGear size={16} />
          {NOTIFICATION_CENTER_COPY.settings}
        </button>
      </div>
      {readingAll.stage === "failed" && (
        <ErrorNotice text={NOTIFICATION_CENTER_COPY.readAllError} />
      )}
      {filters.length > 0 && (
        <fieldset className="sv-filters sv-notification-center__filters">
          <legend className="sv-sr-only">{NOTIFICATION_CENTER_COPY.categories}</legend>
          {filters.map((one) => (
            <button
              key={one}
              type="button"
              className="sv-filter"
              aria-pressed={one === filter}
              onClick={() => setFilter(one)}
            >
              {NOTIFICATION_CATEGORY_LABELS[one]}
            </button>
          ))}
        </fieldset>
      )}
      <NotificationsBody notifications={notifications}>
        {days.length === 0 && <p>{NOTIFICATION_CENTER_COPY.emptyInCategory}</p>}
        {days.map(({ key, label, items }) => (
          <section key={key} className="sv-notification-center__day">
            <h3>{label}</h3>
            <ul className="sv-rows">
              {items.map(({ item, time }) => (
                <NotificationItem
                  key={item.id}
                  notice={item}
                  when={time}
                  art={<NotificationTypeArt category={notificationCategory(item.type)} />}
                  actions={actions}
                />
              ))}
            </ul>
          </section>
        ))}
      </NotificationsBody>
    </>
  );
}
