/*
 * Draws the button that leads to the notices, with the unread count, and the sheet that lists
 * them. useNotifications feeds both the badge and the list, and `actions` gives either list the
 * same way to mark and open a notice. Depending on useNotifyPrivacy, the sheet holds the
 * separately loaded centre, with SimpleList as its fallback, or SimpleList alone. A tap and a
 * support entry request both go through openSheet.
 */
import { type ReactNode, Suspense, useEffect, useEffectEvent, useState } from "react";
import { useNotifyPrivacy } from "../../core/host/shell-switches";
import { countWithPluralRu } from "../../core/plural-ru";
import { BrandPicture } from "../../ui/brand/BrandPicture";
import { Chevron } from "../../ui/icons/Chevron";
import { Icon } from "../../ui/icons/Icon";
import { FallbackBoundary } from "../../ui/lazy/FallbackBoundary";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { openOutsideLink } from "../../ui/links";
import { Sheet } from "../../ui/sheet/Sheet";
import { onSupportEntryRequest } from "../../ui/state/support/support-entry";
import { notificationDestination } from "./list/destination";
import type { NoticeActions } from "./list/NotificationItem";
import { LoadingNotifications } from "./list/NotificationsBody";
import { SimpleList } from "./list/SimpleList";
import { useNotifications } from "./list/use-notifications";
import "./NotificationsEntry.css";

/**
 * One loader serves both the early preload and the component.
 */
const loadCenter = preloadableImport(() => import("./centre/NotificationCenter"));
const NotificationCenter = createLateComponent(loadCenter, (code) => code.NotificationCenter);

interface NotificationsEntryProps {
  accessToken: string;
  tabActive: boolean;
  refreshNonce: number;
  /** Opens a place inside the app. */
  onOpenHref: (href: string) => void;
  /** The row stands in a `sv-rows`. */
  variant?: "row" | "bell";
  /** The row's picture. */
  lead?: ReactNode;
  /**
   * Passed to notificationDestination, where it has a say in where a notice leads.
   */
  supportChat?: boolean;
}

/** The way to the notices, with the count of the unread ones, and the sheet that lists them. */
export function NotificationsEntry({
  accessToken,
  tabActive,
  refreshNonce,
  onOpenHref,
  variant = "row",
  lead,
  supportChat = false,
}: NotificationsEntryProps) {
  const hasCenter = useNotifyPrivacy();
  const notifications = useNotifications(accessToken, tabActive, refreshNonce);
  const [isOpen, setOpen] = useState(false);
  // Set while rendering, so React starts over before it shows the sheet over another tab. The
  // check of `isOpen` keeps this from repeating, and the sheet stays closed when the person
  // returns.
  if (isOpen && !tabActive) setOpen(false);

  // The sheet opens without waiting for the fresh list.
  function openSheet() {
    setOpen(true);
    void notifications.load();
  }

  // An effect event sees the current values, so the subscription below need not be renewed with
  // every render. It gives back whether the sheet was opened.
  const answerRequest = useEffectEvent(() => {
    if (tabActive) openSheet();
    return tabActive;
  });
  useEffect(() => {
    // What the subscription returns serves as the effect's cleanup, so a hidden tab no longer
    // listens.
    if (tabActive) return onSupportEntryRequest(() => answerRequest());
  }, [tabActive]);

  useEffect(() => {
    // Fetched ahead, so that the first opening need not wait for the code.
    if (hasCenter) void loadCenter.preload();
  }, [hasCenter]);

  const actions: NoticeActions = {
    destinationOf: (notice) => notificationDestination(notice, supportChat),
    markRead: notifications.markRead,
    open(notice, destination) {
      // Marking is not awaited, so it does not hold up the opening, and a notice already read
      // sends nothing.
      if (notice.readAt === null) void notifications.markRead(notice.id);
      setOpen(false);
      if (/^https?:\/\//.test(destination)) openOutsideLink(destination, "notifications");
      else onOpenHref(destination);
    },
  };

  const { unread } = notifications;
  // 9 shows as "9" and 10 as "9+". The badge is hidden from screen readers because the button's
  // label already says the exact count.
  const badge = unread > 0 && (
    <span className="sv-unread-badge" aria-hidden="true">
      {unread > 9 ? "9+" : unread}
    </span>
  );
  const simpleList = <SimpleList notifications={notifications} actions={actions} />;

  return (
    <>
      <button
        type="button"
        className={variant === "bell" ? "sv-icon-button sv-bell" : "sv-row sv-row-tappable"}
        aria-label={
          unread > 0
            ? `Уведомления: ${countWithPluralRu(unread, "непрочитанное", "непрочитанных", "непрочитанных")}`
            : "Уведомления"
        }
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={openSheet}
      >
        {variant === "bell" ? (
          <>
            <BrandPicture
              file="/empty/notifications.webp"
              size={32}
              fallback={<Icon name="bell" />}
            />
            {badge}
          </>
        ) : (
          <>
            {lead}
            <span className="sv-row-text">
              <b>Уведомления</b>
            </span>
            <span className="sv-row-trailing">
              {badge}
              <Chevron />
            </span>
          </>
        )}
      </button>
      <Sheet
        open={isOpen}
        title="Уведомления"
        height="full"
        className="sv-notifications"
        onClose={() => setOpen(false)}
      >
        {hasCenter ? (
          <FallbackBoundary fallback={simpleList}>
            <Suspense fallback={<LoadingNotifications />}>
              <NotificationCenter
                accessToken={accessToken}
                notifications={notifications}
                actions={actions}
              />
            </Suspense>
          </FallbackBoundary>
        ) : (
          simpleList
        )}
      </Sheet>
    </>
  );
}
