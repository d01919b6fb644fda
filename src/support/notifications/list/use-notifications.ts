/*
 * Loads the notices and the unread count for one token, and keeps the mounted copies of the hook
 * in step. A load starts when the tab is active and the token, the tab or the nonce has changed,
 * and also on an announcement. The copies share no state here but a set of listeners: a successful
 * marking is announced with its token, and each copy holding that token reloads for itself.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  getNotifications,
  getUnreadCount,
  markNotificationRead,
  peekNotifications,
} from "../../../api/account/inbox";
import { settleInSession } from "../../../core/session/hold-session";

const LOAD_ERROR = "Не удалось загрузить уведомления. Проверьте сеть и попробуйте снова.";
const READ_ERROR = "Не удалось отметить уведомление прочитанным. Попробуйте снова.";

/** Home's bell and the profile's row count the same notices. */
const notificationsChangedListeners = new Set<(token: string) => void>();

/**
 * The token goes along so that copies with another one ignore the call. The loads aren't awaited,
 * so this returns before the lists are fresh.
 */
export function announceNotificationsChanged(token: string): void {
  for (const listener of notificationsChangedListeners) listener(token);
}

export type Notifications = ReturnType<typeof useNotifications>;

/** The notices and the count of the unread ones. A list that was shown outlasts a failed load. */
export function useNotifications(token: string, tabActive: boolean, refreshNonce: number) {
  const [list, setList] = useState(() => peekNotifications(token));
  const [unread, setUnread] = useState(0);
  const [error, setError] = useState<string | null>(null);
  // Numbers the loads so that only the latest may write. If load 1 is still waiting when load 2
  // starts, the ref holds 2; load 1 then finds that its own number no longer matches and drops its
  // answer.
  const request = useRef(0);

  async function load() {
    request.current += 1;
    const mine = request.current;
    setError(null);
    const [notices, count] = await Promise.all([
      settleInSession(token, () => getNotifications(token)),
      settleInSession(token, () => getUnreadCount(token)),
    ]);
    if (!notices || request.current !== mine) return;
    if (notices.stage === "failed") return setError(LOAD_ERROR);
    setList(notices.data);
    // A failed count doesn't hold back a good list: the notices are shown, and `unread` keeps its
    // last number without an error.
    if (count?.stage === "ready") setUnread(count.data);
  }

  async function markRead(id: string) {
    const end = await settleInSession(token, () => markNotificationRead(token, id));
    // The list isn't changed here. The notice turns read when the reload that this sets off brings
    // it back.
    if (end?.stage === "ready") announceNotificationsChanged(token);
    if (end?.stage === "failed") setError(READ_ERROR);
  }

  const reload = useEffectEvent((changedToken: string) => {
    if (changedToken === token) void load();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another nonce asks for fresh notices
  useEffect(() => {
    if (tabActive) reload(token);
  }, [token, tabActive, refreshNonce]);
  useEffect(() => {
    // Registered once per mount. `reload` is an effect event and sees the current token, so the
    // effect needn't run again when the token changes.
    const listener = (changedToken: string) => reload(changedToken);
    notificationsChangedListeners.add(listener);
    return () => void notificationsChangedListeners.delete(listener);
  }, []);

  return { list, unread, error, load, markRead };
}
