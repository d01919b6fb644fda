import { randomUUID } from "node:crypto";
import { readBody, refuse } from "../answers";
import content from "../content/notifications.json" with { type: "json" };
import past from "../content/past-notices.json" with { type: "json" };
import { defineFamily } from "../family";
import { withTimes } from "../moments";
import type { Service } from "../service";
import type { Account } from "../state";

interface Notice {
  id: string;
  type: string;
  title: string;
  body: string;
  /** Where in the app it leads. */
  href: string | null;
  createdAt: string;
  readAt: string | null;
}

export const notifications = defineFamily({
  name: "notifications",
  account: () => ({
    /** What has happened to this person. Everybody also finds the notices of the content. */
    own: [] as Notice[],
    /** By id, when it was read. */
    read: {} as Record<string, string>,
  }),
  content,
  routes(app, service) {
    app.get("/v1/notifications", (c) =>
      c.json({ notifications: noticesOf(service, service.account(c)) }),
    );

    app.get("/v1/notifications/unread-count", (c) =>
      c.json({ count: unreadOf(service, service.account(c)).length }),
    );

    app.post("/v1/notifications/read-all", (c) => {
      const account = service.account(c);
      const unread = unreadOf(service, account);
      for (const notice of unread) markRead(service, account, notice);
      return c.json({ updated: unread.length });
    });

    app.post("/v1/notifications/:id/read", (c) => {
      const account = service.account(c);
      const id = c.req.param("id");
      const notice = noticesOf(service, account).find((one) => one.id === id);
      if (!notice) refuse(404, "NOTIFICATION_UNKNOWN");
      markRead(service, account, notice);
      return c.json({ ok: true });
    });

    // The button under a notice in the messenger carries its id without the dashes.
    app.post("/v1/notification-controls/open", async (c) => {
      const account = service.account(c);
      const { token } = await readBody(c);
      const notice = noticesOf(service, account).find(({ id }) => id.replaceAll("-", "") === token);
      if (!notice?.href) refuse(404, "CONTROL_UNKNOWN");
      markRead(service, account, notice);
      return c.json({ target: notice.href });
    });
  },
});

/** Newest first. */
function noticesOf(service: Service, account: Account): Notice[] {
  const { own, read } = notifications.of(account);
  const common = withTimes(service, notifications.content(service)).notifications;
  return [...own, ...common]
    .map((notice) => ({
      ...notice,
      createdAt: notice.createdAt ?? account.createdAt,
      readAt: read[notice.id] ?? notice.readAt,
    }))
    .sort((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt));
}

const unreadOf = (service: Service, account: Account) =>
  noticesOf(service, account).filter(({ readAt }) => !readAt);

function markRead(service: Service, account: Account, { id, readAt }: Notice): void {
  if (!readAt) notifications.of(account).read[id] = service.isoNow();
}

/** Tells somebody what has happened. The client knows some types by a picture of their own. */
export function notify(
  service: Service,
  account: Account,
  notice: Pick<Notice, "type" | "title" | "body" | "href">,
): void {
  const news = { id: randomUUID(), ...notice, createdAt: service.isoNow(), readAt: null };
  notifications.of(account).own.unshift(news);
}

/** The notices of a month with the app, some of them read, as the one that greets everybody is. */
export function givePastNotices(service: Service, account: Account): void {
  const { own, read } = notifications.of(account);
  own.push(...withTimes(service, past).notifications);
  for (const { id } of content.notifications) read[id] = account.createdAt;
}
