/*
 * Chooses what stands in the place of the notices: the caller's list, an error with a retry,
 * loading lines or an empty state.
 */
import type { ReactNode } from "react";
import { EmptyState } from "../../../ui/kit/EmptyState";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { LoadingLines } from "../../../ui/kit/LoadingLines";
import type { Notifications } from "./use-notifications";

export const LoadingNotifications = () => <LoadingLines label="Загружаем уведомления" lines={4} />;

interface NotificationsBodyProps {
  notifications: Notifications;
  /** Shown when there are notices. */
  children: ReactNode;
}

export function NotificationsBody({ notifications, children }: NotificationsBodyProps) {
  const { list, error, load } = notifications;
  const failure = error && <ErrorNotice text={error} onRetry={load} />;
  // The order of the checks matters. Notices already there stay visible beneath the error of a
  // failed reload, and an error outranks the loading lines. A missing list means no answer yet, an
  // empty one means no notices.
  if (list?.length) {
    return (
      <>
        {failure}
        {children}
      </>
    );
  }
  if (failure) return failure;
  if (!list) return <LoadingNotifications />;
  return <EmptyState compact art="notifications" title="Новых уведомлений нет." />;
}
