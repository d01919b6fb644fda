/*
 * Runs the notices and their settings in a browser, with the network or the ports replaced by
 * fakes. The first test drives two entries that must both follow one change; the next three run
 * the settings hook on a port whose answers are held back or changed in between; the last one
 * drives the phone's push row. Much of the state settles only after promises, so the tests poll
 * for it before they go on.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import { signIn, slowAnswer } from "../../core/util/testing";
import type { PushState } from "../../shell/push/push";
import { requestSupportEntry } from "../../ui/state/support/support-entry";
import type { NotificationSettings } from "../notification-settings";
import { NotificationsEntry } from "./NotificationsEntry";
import { IphonePushRow } from "./settings/IphonePushRow";
import { useNotificationSettings } from "./use-notification-settings";

test("a tapped push opens the list, and a notice read there leaves every badge", async () => {
  // Serves as the server's memory: a request to an address ending in `/read` sets it, and from
  // then on the answers hold a read notice and a count of 0. An entry learns of this only by
  // asking again.
  let readAt: string | null = null;
  vi.spyOn(window, "fetch").mockImplementation(async (address) => {
    if (String(address).endsWith("/read")) readAt = new Date().toISOString();
    // One body carries both the notices and the count, whatever address was asked for, so the same
    // fake serves the list, the badge and the marking.
    const notifications = [{ id: "1", title: "Курс открыт", href: "courses", readAt }];
    return Response.json({ notifications, count: readAt ? 0 : 1 });
  });
  const entry = { accessToken: signIn("anna"), refreshNonce: 0, onOpenHref: vi.fn() };
  // Nothing is clicked before the «Прочитано» button is looked for, so this request alone has to
  // open the list.
  requestSupportEntry();
  await render(
    <>
      <NotificationsEntry {...entry} tabActive variant="bell" />
      <NotificationsEntry {...entry} tabActive />
    </>,
  );
  const badges = () => document.querySelectorAll(".sv-unread-badge").length;
  // One badge for each of the two entries, the bell and the row.
  await expect.poll(badges).toBe(2);
  await page.getByRole("button", { name: "Прочитано" }).click();
  // The button is pressed in one place, yet both badges must go, so the change has to reach the
  // other entry as well.
  await expect.poll(badges).toBe(0);
  // The pressed button has gone with the unread state. The notice has an `href`, so there is an
  // open button to take the focus.
  await expect.element(page.getByRole("button", { name: "Открыть" })).toHaveFocus();
});

test("a change shows at once, lets no second one in, and goes back when it isn't saved", async () => {
  const timezone = "Europe/Moscow";
  const settings: NotificationSettings = {
    practiceReminders: { enabled: true, localHour: 19, hours: { min: 9, max: 21 }, timezone },
    quietHours: { from: "22:00", to: "09:00", timezone },
    news: { enabled: false, source: null, changedAt: null },
    channel: "telegram",
  };
  // Held open so that the state between the change and the end of its save can be looked at.
  const saving = slowAnswer<NotificationSettings>();
  const port = { get: async () => settings, update: vi.fn(() => saving.answer), zone: () => null };
  const token = signIn("anna");
  const { result } = await renderHook(() => useNotificationSettings(token, port));
  await expect.poll(() => result.current.state.status).toBe("ready");

  void result.current.setHour(10);
  // Called while the hour is still being saved. It must not reach `update`, so the calls compared
  // below hold the hour alone.
  void result.current.toggleNews();
  await expect
    .poll(() => result.current.state)
    .toMatchObject({ settings: { practiceReminders: { localHour: 10 } } });
  // The patch carries just the changed field, not the whole settings.
  expect(port.update.mock.calls).toEqual([[token, { practiceReminders: { localHour: 10 } }]]);

  saving.fail(new Error("no network"));
  await expect.poll(() => result.current.saveError).toBe(true);
  // The whole state is compared: the hour is back from 10 to 19, and the news are still off.
  expect(result.current.state).toEqual({ status: "ready", settings });
});

test("a reminder that was chosen elsewhere is known when the settings are shown again", async () => {
  const settingsAt = (localHour: number) =>
    ({ practiceReminders: { enabled: true, localHour } }) as NotificationSettings;
  const port = { get: vi.fn(async () => settingsAt(9)), update: vi.fn(), zone: () => null };
  const token = signIn("anna");
  const { result, rerender } = await renderHook((isShown?: boolean) =>
    useNotificationSettings(token, port, isShown),
  );
  await expect.poll(() => result.current.state.status).toBe("ready");

  await rerender(false);
  // The hook isn't told about the new hour, so 12 can appear only if it calls `get` again on being
  // shown.
  port.get.mockResolvedValue(settingsAt(12));
  await rerender(true);
  await expect
    .poll(() => result.current.state)
    .toEqual({ status: "ready", settings: settingsAt(12) });
});

test("a reminder that was switched on above the profile is on there too, also once its sheet has gone", async () => {
  const settingsWith = (enabled: boolean) =>
    ({ practiceReminders: { enabled, localHour: 9 } }) as NotificationSettings;
  const saving = slowAnswer<NotificationSettings>();
  const port = {
    get: async () => settingsWith(false),
    update: () => saving.answer,
    zone: () => null,
  };
  const token = signIn("anna");
  // Two hooks with the same token and port play the profile and the sheet above it. They are
  // rendered separately, so the change can't pass between them through a common parent.
  const below = await renderHook(() => useNotificationSettings(token, port));
  const above = await renderHook(() => useNotificationSettings(token, port));
  await expect.poll(() => below.result.current.state.status).toBe("ready");
  await expect.poll(() => above.result.current.state.status).toBe("ready");

  void above.result.current.toggleReminders();
  // The copy that began the save is gone before the answer comes, so the answer has to reach the
  // other copy without it.
  await above.unmount();
  saving.give(settingsWith(true));
  await expect
    .poll(() => below.result.current.state)
    .toEqual({ status: "ready", settings: settingsWith(true) });
});

test("a phone is allowed notifications, and a switch that isn't saved stays as it was", async () => {
  const device: PushState = {
    permission: "granted",
    token: "a".repeat(64),
    environment: "production",
    route: null,
    platform: "android",
  };
  // The phone starts out undecided, which brings up the «Включить» button, and `requestPush` then
  // gives the granted device. `register` echoes the wanted state and answers false when its third
  // argument is missing, so the switch is on only if the row asked for that.
  const ports = {
    port: {
      pushStatus: async () => ({ ...device, permission: "undetermined" as const }),
      requestPush: async () => device,
    },
    register: vi.fn(async (_: string, __: PushState, enabled?: boolean) => ({
      enabled: !!enabled,
    })),
    forget: vi.fn(),
  };
  const row = { accessToken: signIn("anna"), onChanged: vi.fn(), ports };
  await render(<IphonePushRow {...row} platform="android" />);
  await page.getByRole("button", { name: "Включить" }).click();
  const toggle = page.getByRole("switch", { name: "Уведомления на телефоне" });
  await expect.element(toggle).toBeChecked();

  // Rejects once only. The first press fails and must leave the switch on; the second gets the
  // echoing answer and turns it off.
  ports.register.mockRejectedValueOnce(new Error("no network"));
  await toggle.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent(/^Не сохранилось/);
  await expect.element(toggle).toBeChecked();
  await toggle.click();
  await expect.element(page.getByText("Выключены в приложении")).toBeVisible();
  // Two calls, not three: allowing the notifications and the saved switching off count, the failed
  // press doesn't.
  expect(row.onChanged).toHaveBeenCalledTimes(2);
});
