/*
 * Runs the home calendar in a browser against a fake network, from the nearest event's row to the
 * month and its days. Most tests render the whole block through `open`, and the last one renders
 * `MonthCalendar` alone to fix the month. Times are mostly counted from the present moment, so the
 * tests don't depend on the day they run.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { CalendarEvent } from "../../api/home/content";
import { fakeNetwork } from "../../core/api/testing";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { signIn, slowAnswer } from "../../core/util/testing";
import { HomeCalendarBlock, type HomeCalendarBlockProps } from "./HomeCalendarBlock";
import { MonthCalendar } from "./MonthCalendar";
import { eventWith } from "./testing";

const HOUR_MS = 60 * 60 * 1000;
const inHours = (hours: number) => new Date(Date.now() + hours * HOUR_MS).toISOString();
const answerWith = (...items: CalendarEvent[]) => Response.json({ items });

let token = "";
// `block` reads `token` when it is called, so each test renders with the session signed in just
// before it.
beforeEach(() => {
  token = signIn("anna");
});

const block = (props: Partial<HomeCalendarBlockProps> = {}) => (
  <HomeCalendarBlock
    accessToken={token}
    tabActive
    refreshNonce={0}
    cohortRanges={[]}
    monthOpen={false}
    onMonthOpenChange={vi.fn()}
    onSelectEvent={vi.fn()}
    {...props}
  />
);
const open = (props?: Partial<HomeCalendarBlockProps>) => render(block(props));

test("the nearest event is one that people can still come to", async () => {
  // Both events began an hour ago. The `endsAt` an hour from now is what keeps `running` eligible,
  // and its earlier start puts it before the event that begins in two hours.
  const begun = eventWith({ id: "2", title: "Начался", startsAt: inHours(-1) });
  const running = { ...begun, id: "3", title: "Идёт", endsAt: inHours(1) };
  fakeNetwork(() => answerWith(begun, running, eventWith({ startsAt: inHours(2) })));
  const onSelectEvent = vi.fn();
  const screen = await open({ onSelectEvent });
  await screen.getByRole("button", { name: /Вебинар «Идёт»\. Ближайшее · / }).click();
  expect(onSelectEvent).toHaveBeenCalledWith(expect.objectContaining({ id: "3" }));
});

test("a phone whose clock is a day ahead still names tonight's event", async () => {
  // The noted server time outlives a render, so its removal is registered before it is set and
  // happens even if the test fails.
  onTestFinished(forgetServerTime);
  // The server's now is 24 hours behind the device. An event at −20 hours is thus four hours ahead
  // by the server, though long past by the device's own clock.
  noteServerTime(inHours(-24));
  fakeNetwork(() => answerWith(eventWith({ title: "Сегодня", startsAt: inHours(-20) })));
  const screen = await open();
  await expect.element(screen.getByRole("button", { name: /Вебинар «Сегодня»/ })).toBeVisible();
});

test("a calendar that didn't load is asked for again", async () => {
  // The fake network reads this variable at each request, so assigning it anew changes the next
  // answer and not the earlier one.
  let answer: Response | number = 500;
  fakeNetwork(() => answer);
  const screen = await open();
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Не удалось загрузить календарь");
  answer = answerWith();
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByText("Пока событий нет")).toBeVisible();
});

test("what was known of the calendar stays when it doesn't load anew", async () => {
  let answer: Response | number = answerWith(eventWith({ title: "Тост", startsAt: inHours(2) }));
  const calls = fakeNetwork(() => answer);
  const screen = await open();
  const event = screen.getByRole("button", { name: /Тост/ });
  await expect.element(event).toBeVisible();
  answer = 404;
  await screen.rerender(block({ refreshNonce: 1 }));
  // The second request must have been made before the row is checked, and the short wait after it
  // gives the failure time to reach the screen. Checked at once, the old row would prove nothing.
  await expect.poll(() => calls.length).toBe(2);
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(event).toBeVisible();
});

test("the month shows what belongs to it, however late the last one's answer comes", async () => {
  // Answers are handed out in the order of asking: the current month takes the first, the next
  // month the second, and later requests get an empty list.
  const [now, next] = [slowAnswer<Response>(), slowAnswer<Response>()];
  const monthly = [now, next];
  fakeNetwork(() => monthly.shift()?.answer ?? answerWith());
  const today = new Date();
  // Noon on the 5th of next month by the device's clock. In December the month index 12 carries
  // over to January of the next year.
  const startsAt = new Date(today.getFullYear(), today.getMonth() + 1, 5, 12).toISOString();

  const screen = await open({ monthOpen: true, tabActive: false });
  await screen.getByRole("button", { name: "Следующий месяц" }).click();
  next.give(answerWith(eventWith({ title: "Новый", startsAt })));
  await expect.element(screen.getByRole("button", { name: /Новый/ })).toBeVisible();
  // The earlier month answers last and with nothing. If that answer replaced the shown one, the
  // 5th would lose its event.
  now.give(answerWith());
  await expect.element(screen.getByRole("button", { name: /^5 .+мероприятий: 1$/ })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: /Новый/ })).toBeVisible();
});

test("a course is marked on Moscow's days, and a day with one event opens it", async () => {
  const onSelectEvent = vi.fn();
  // Built from local parts, because the grid places events by the device's clock, whereas the
  // cohort below is given in UTC and marked by Moscow's days: 21:30 UTC on 3 March is 00:30 on the
  // 4th there.
  const startsAt = new Date(2026, 2, 9, 19, 30).toISOString();
  const cohort = {
    courseId: "voice",
    title: "Голос лидера",
    cohortNumber: 3,
    startsAt: "2026-03-03T21:30:00Z",
    endsAt: "2026-04-28T18:00:00Z",
  };
  const screen = await render(
    <MonthCalendar
      month={new Date(2026, 2, 1)}
      events={[eventWith({ startsAt })]}
      cohortRanges={[cohort]}
      onSelectEvent={onSelectEvent}
      onMonthChange={vi.fn()}
      pending={false}
    />,
  );
  // The `^` keeps day 3 from also matching 13 and 23.
  const day = (number: number) =>
    screen.getByRole("button", { name: new RegExp(`^${number} март`) });
  await expect.element(day(3)).not.toHaveAttribute("data-cohort-range");
  await expect.element(day(4)).toHaveAttribute("data-cohort-range", "start");
  await expect.element(day(4)).toHaveAccessibleName("4 март 2026, мероприятий: 0, Голос лидера");

  // The 9th has one event, so the tap opens it; the 10th has none, so the tap only changes the
  // list below.
  await day(9).click();
  expect(onSelectEvent).toHaveBeenCalledOnce();
  await day(10).click();
  await expect.element(screen.getByText("В этот день мероприятий нет.")).toBeVisible();
});
