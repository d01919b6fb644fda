/*
 * Checks that a failure is worded by its cause: a server that asks for patience, or a line that is
 * lost. Each screen goes through two rounds. In each, the network is set to fail in one way, a
 * call is made and fails, and then the screen is drawn, filled in and pressed as its entry says,
 * until the expected text appears. Several screens get the same props in both rounds, so the
 * difference in wording can only come from the failed calls.
 */
import type { ReactElement } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { request } from "../core/api/request";
import { fakeNetwork } from "../core/api/testing";
import { authenticateWithTelegram } from "../core/session/sign-in";
import { signIn } from "../core/util/testing";
import { HomeNextEventRow } from "../home/v3/HomeNextEventRow";
import { CourseRatingBlock } from "../learn/courses/rating/CourseRatingBlock";
import { COURSE_RATING_COPY } from "../learn/courses/rating/rating-copy";
import { PdfReaderSheet } from "../learn/viewers/PdfReaderSheet";
import { NameSheet } from "../onboarding/shared/NameSheet";
import { NotificationReminderRows } from "../profile/v3/settings/NotificationReminderRows";
import { AiConsentSheet } from "../shell/consent/AiConsentSheet";
import { SupportSheet } from "../support/tickets/SupportSheet";
import { StoryRun } from "../trainers/challenges/runs/StoryRun";
import { BootErrorPage } from "./boot/BootErrorPage";
import { createRoot, RootProvider } from "./root/root";

const nothing = () => {};
/**
 * The call that fails when an entry names none of its own; the consent's button uses it too.
 */
const write = (token: string) => request("/v1/me/consents", { method: "POST" }, token);

/**
 * An entry without fill or press must show its text merely by being drawn.
 */
interface Screen {
  name: string;
  /** What failed; a call as any other unless given. */
  call?: (token: string) => Promise<unknown>;
  draw: (token: string) => ReactElement;
  fill?: string;
  press?: string;
  /** What it says when the line is lost, and what while the server asks for patience. */
  lost: string;
  busy: string;
}

const SCREENS: Screen[] = [
  {
    name: "the start",
    // The start has no token yet, so its failure has to come from the sign-in itself and not from
    // a write.
    call: () => authenticateWithTelegram("query_id=1"),
    draw: () => (
      <RootProvider value={createRoot()}>
        <BootErrorPage />
      </RootProvider>
    ),
    lost: "Проверьте соединение и попробуйте снова. Если открыли из чата",
    busy: "Сервер занят, попробуйте позже. Если открыли из чата",
  },
  {
    name: "the name",
    // The write before drawing is not this sheet's own: its text appears only after a name is
    // typed and saving is pressed.
    draw: (accessToken) => (
      <NameSheet
        open
        accessToken={accessToken}
        lead=""
        saveLabel="Сохранить"
        onSaved={nothing}
        onDismiss={nothing}
      />
    ),
    fill: "Анна",
    press: "Сохранить",
    lost: "Не удалось сохранить. Проверьте интернет и попробуйте ещё раз.",
    busy: "Не удалось сохранить. Сервер занят, попробуйте позже.",
  },
  {
    name: "the consent",
    draw: (token) => {
      const port = {
        // Never settles, so the disclosure can neither arrive nor fail, and the only failure left
        // is that of the answer.
        loadDisclosure: () => new Promise<never>(nothing),
        // Rejects when the write does, which is how the sheet learns that the answer was not
        // saved.
        allow: async () => void (await write(token)),
      };
      return <AiConsentSheet port={port} onChoice={nothing} />;
    },
    press: "Разрешить",
    lost: "Не получилось сохранить ответ. Проверьте интернет и нажмите «Повторить».",
    busy: "Не получилось сохранить ответ. Сервер занят, попробуйте позже.",
  },
  {
    name: "a challenge",
    draw: (accessToken) => (
      <StoryRun
        accessToken={accessToken}
        story={{ count: 3, turnSec: 20 }}
        launch={{
          trainer: "erudition",
          attemptId: "a",
          challengeId: "erudition.4",
          targetLevel: 4,
          name: "Небылица",
          takeIds: [],
          issued: [],
          cards: null,
          speech: null,
          story: null,
          prompt: null,
          ownScreen: true,
        }}
      />
    ),
    press: "Начать",
    lost: "Не получилось. Проверьте интернет.",
    busy: "Не получилось. Сервер занят, попробуйте позже.",
  },
  {
    name: "a document",
    draw: (accessToken) => (
      <PdfReaderSheet
        open
        accessToken={accessToken}
        title="Голос"
        contentUnitId="voice"
        onClose={nothing}
      />
    ),
    lost: "Не удалось загрузить PDF. Проверьте сеть и попробуйте снова.",
    busy: "Не удалось загрузить PDF. Сервер занят, попробуйте позже.",
  },
  {
    name: "the reminders",
    // Needs no press, since the text speaks of loading the settings, which the rows do with the
    // token alone.
    draw: (token) => <NotificationReminderRows accessToken={token} />,
    lost: "Не удалось загрузить настройки. Проверьте сеть и попробуйте снова.",
    busy: "Не удалось загрузить настройки. Сервер занят, попробуйте позже.",
  },
  {
    name: "a course's rating",
    // The message handed in is the network one in both rounds, yet a busy server must still be
    // named after the first.
    draw: () => (
      <CourseRatingBlock
        state={{
          phase: "error",
          message: COURSE_RATING_COPY.network,
          draft: { score: 5, comment: "" },
          saved: null,
        }}
        onAction={nothing}
        onSubmit={nothing}
      />
    ),
    lost: "Не получилось сохранить. Проверьте интернет и попробуйте ещё раз.",
    busy: "Не получилось сохранить. Сервер занят, попробуйте позже.",
  },
  {
    name: "the calendar",
    // The row is told only that there was an error, not which, and has to find the wording by
    // itself.
    draw: () => (
      <HomeNextEventRow
        state="error"
        nearest={null}
        reveal=""
        monthSheet={null}
        onSkeletonShown={nothing}
        onSelectEvent={nothing}
        onOpenMonth={nothing}
        onRetry={nothing}
      />
    ),
    lost: "Не удалось загрузить календарь",
    busy: "Не удалось загрузить календарь. Сервер занят, попробуйте позже.",
  },
  {
    name: "a report",
    // The submit reports a bare failure without a cause. Both texts also promise that what was
    // typed is kept.
    draw: () => (
      <SupportSheet
        open
        variant="bug"
        submitting={false}
        onClose={nothing}
        onEdited={nothing}
        onSubmit={() => ({ status: "failed" })}
      />
    ),
    fill: "Не открылось",
    press: "Отправить",
    lost: "Проверьте интернет и попробуйте ещё раз. Текст сохранён.",
    busy: "Сервер занят, попробуйте позже. Текст сохранён.",
  },
];

beforeEach(() => {
  // Failures are the point here, so what they log is kept out of the output.
  vi.spyOn(console, "error").mockImplementation(nothing);
  // The same launch data as in the sign-in call of the first entry.
  vi.stubGlobal("Telegram", { WebApp: { initData: "query_id=1" } });
});

/**
 * A function and not one shared response, because a response's body can be read only once.
 */
const refuse = () =>
  Response.json({ error: "BUSY" }, { status: 503, headers: { "retry-after": "120" } });

test.each(SCREENS)("$name tells a busy server from a lost line", async (screen) => {
  // Busy comes first, so the second round also shows that a lost line replaces what the busy
  // server left behind.
  for (const text of [screen.busy, screen.lost]) {
    fakeNetwork(() => (text === screen.busy ? refuse() : "offline"));
    const token = signIn("anna");
    // Only the trace of the failure matters, so the rejection is dropped. It has to happen before
    // drawing, as some screens make no call themselves.
    await (screen.call ?? write)(token).catch(nothing);
    const { unmount } = await render(screen.draw(token));
    if (screen.fill) await page.getByRole("textbox").fill(screen.fill);
    // Exact, so that a button whose longer label merely contains these words is not pressed.
    if (screen.press) await page.getByRole("button", { name: screen.press, exact: true }).click();
    // Waits for the text to appear and accepts a part of a longer one: the start's entries are
    // only the beginning of what is read there.
    await expect.element(page.getByText(text).first()).toBeInTheDocument();
    // Taken down before the next round, or its text could be found in place of the new one.
    await unmount();
  }
});
