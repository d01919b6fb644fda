/*
 * Walks through the sign-in screen as a person would, by the Russian names of its buttons and
 * headings. openDoor renders it with a mocked start of the Telegram attempt and a bot whose answer
 * the test gives later, while single email functions are replaced over the real service. The tests
 * cover the bot's answers, an offer to link a way in that has no account yet, and the letter with
 * its link. What counts in the end is whether onSignedIn was called, with which session, and what
 * is left in storage.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { slowAnswer } from "../../core/util/testing";
import { WebAuthError, type WebLinkOffer, type WebSession } from "./auth";
import { emailService, keepWebLinkOffer, pendingWebLinkOffer, type WebEmailOutcome } from "./email";
import { telegramService, type WebTelegramEnd } from "./telegram";
import { SESSION } from "./testing";
import { WebSignInScreen, type WebSignInScreenProps } from "./WebSignInScreen";

/**
 * Expires ten minutes after the tests are loaded, so it is still valid when they use it.
 */
const ATTEMPT = {
  attemptId: "a",
  verifier: "v",
  link: "https://t.me/sanvel_bot?start=login_c",
  expiresAt: Date.now() + 600_000,
};
/**
 * Infinity keeps the letter from expiring, also where a test moves the clock.
 */
const LETTER = { attemptId: "a", verifier: "v", email: "anna@example.com", expiresAt: Infinity };
const OFFER: WebLinkOffer = {
  ticketId: "t",
  secret: "s",
  provider: "google",
  hint: "anna@example.com",
  expiresAt: Date.now() + 600_000,
};

// Both storages are shared by the tests of this page, so a record left by one would be found by
// the next.
beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

/** The screen with a bot that answers when the test says so. */
async function openDoor({
  email = {},
  ...props
}: Omit<WebSignInScreenProps, "dependencies"> & { email?: Partial<typeof emailService> } = {}) {
  // One promise for each door: the screen waits on it until the test calls bot.give.
  const bot = slowAnswer<WebTelegramEnd>();
  const start = vi.fn(async () => ATTEMPT);
  const onSignedIn = vi.fn<(session: WebSession) => void>();
  const screen = await render(
    <WebSignInScreen
      telegramSignIn
      emailSignIn
      onSignedIn={onSignedIn}
      dependencies={{
        ...telegramService,
        start,
        // Ignores the attempt and the abort signal, so leaving the wait doesn't settle this
        // promise.
        wait: () => bot.answer,
        email: { ...emailService, ...email },
      }}
      {...props}
    />,
  );
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  const heading = (name: string) => screen.getByRole("heading", { name, exact: true });
  return { screen, bot, start, onSignedIn, press, heading };
}

// With both ways switched off and no Google client id, the only button left is the link to the
// app, and it goes through `open` instead of leaving the test page.
test("a site without the bot sends people to the app", async () => {
  const open = vi.fn();
  const { screen, press } = await openDoor({ telegramSignIn: false, emailSignIn: false, open });
  await expect.element(screen.getByText(/приложении внутри Telegram/)).toBeVisible();
  await expect.element(screen.getByRole("button")).toHaveClass("sv-button-secondary");
  await press("Открыть в Telegram");
  expect(open).toHaveBeenCalledWith(expect.stringMatching(/^https:\/\/t\.me\/.*site__web$/));
});

test.each<[outcome: WebTelegramEnd["kind"], text: string]>([
  ["declined", "Вход отменён."],
  ["expired", "Время на вход вышло. Попробуйте ещё раз."],
  ["closed", "Этот Telegram привязан к закрытому аккаунту. Войдите в Sanvel на iPhone."],
  [
    "team_only",
    "Сайт Sanvel пока открыт только для команды. Занимайтесь в приложении Sanvel в Telegram.",
  ],
])("the bot's answer %s leads back, with a word", async (kind, text) => {
  const { screen, bot, press, heading } = await openDoor();
  await press("Войти через Telegram");
  // The focus moves to the new heading at each change of view, so that keyboard and screen reader
  // users are taken along. It has to come back in the same way below.
  await expect.element(heading("Подтвердите вход в Telegram")).toHaveFocus();
  // The cast is needed because the type of `kind` also includes "session", which would have to
  // bring a session.
  bot.give({ kind } as WebTelegramEnd);
  await expect.element(screen.getByRole("alert")).toHaveTextContent(text);
  await expect.element(heading("Вход в Sanvel")).toHaveFocus();
});

test("too many attempts are called by their name, and a cancelled one is forgotten", async () => {
  const { screen, start, press, heading } = await openDoor();
  // Only the first attempt fails. The second press gets ATTEMPT again, which shows that the error
  // doesn't block another try.
  start.mockRejectedValueOnce(new WebAuthError(429));
  await press("Войти через Telegram");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Слишком много попыток.");

  // The mocked start stores nothing, so the test puts the record there itself. Going back has to
  // remove it, and the old alert must not return.
  sessionStorage.setItem("sanvel.web.telegramSignIn", "{}");
  await press("Войти через Telegram");
  await press("Назад");
  await expect.element(heading("Вход в Sanvel")).toBeVisible();
  await expect.element(screen.getByRole("alert")).not.toBeInTheDocument();
  expect(sessionStorage.length).toBe(0);
});

describe("a way in that has no account yet", () => {
  // Brings the screen to the question whether to link. The letter's link turns out to have no
  // account, the person signs in through Telegram instead, and the session is held back until the
  // question is answered.
  async function signInWithOffer(link: typeof emailService.link) {
    const door = await openDoor({
      emailLinkToken: "token",
      email: {
        // A letter pending in this browser lets its link be opened at once. Without one the screen
        // first asks whether it is you, as the last test shows.
        pending: () => LETTER,
        open: async (): Promise<WebEmailOutcome> => ({ kind: "not_linked", link: OFFER }),
        link,
      },
    });
    await expect.element(door.heading("Google пока не связан с Sanvel")).toBeVisible();
    await door.press("Войти через Telegram");
    // Choosing Telegram from the offer arms it, which marks it as wanted after the sign-in. An
    // offer that was merely kept is dropped, as a test below shows.
    expect(pendingWebLinkOffer()).toMatchObject({ ticketId: "t", armed: true });
    door.bot.give({ kind: "session", session: SESSION });
    await expect.element(door.heading("Привязать этот Google?")).toBeVisible();
    // The session has arrived, but the page must not learn of it before the person has decided
    // about the link.
    expect(door.onSignedIn).not.toHaveBeenCalled();
    return door;
  }

  test("is joined after the sign-in if the person says so", async () => {
    const link = vi.fn(async () => "linked" as const);
    const { press, onSignedIn } = await signInWithOffer(link);
    await press("Привязать");
    await vi.waitFor(() => expect(onSignedIn).toHaveBeenCalledExactlyOnceWith(SESSION));
    // The offer may carry more than OFFER by now, such as the `armed` seen above, so only the
    // known fields are compared. The access token is that of the session just received.
    expect(link).toHaveBeenCalledWith(expect.objectContaining(OFFER), SESSION.accessToken);
  });

  test("is left alone if not, or if it is another's by now", async () => {
    // "taken" doesn't undo the sign-in: the person reads the alert and goes on with the same
    // session.
    const refused = await signInWithOffer(async () => "taken");
    await refused.press("Привязать");
    const text = "Это уже привязано к другому аккаунту Sanvel. Ничего не меняли.";
    await expect.element(refused.screen.getByRole("alert")).toHaveTextContent(text);
    await refused.press("Продолжить");
    await vi.waitFor(() => expect(refused.onSignedIn).toHaveBeenCalledOnce());
    // Both doors render into one page, and two screens would offer two buttons of the same name.
    await refused.screen.unmount();

    // A refusal must not call link at all, so the replacement throws if it is reached.
    const unwanted = await signInWithOffer(() => expect.fail());
    await unwanted.press("Не сейчас");
    await vi.waitFor(() => expect(unwanted.onSignedIn).toHaveBeenCalledOnce());
    expect(pendingWebLinkOffer()).toBeNull();
  });

  test("is dropped when the person signs in another way", async () => {
    // Kept but not armed, as if left over from an earlier visit. Signing in from the first view
    // then asks nothing and clears it.
    keepWebLinkOffer(OFFER);
    const { bot, press, onSignedIn } = await openDoor();
    await press("Войти через Telegram");
    bot.give({ kind: "session", session: SESSION });
    await vi.waitFor(() => expect(onSignedIn).toHaveBeenCalledOnce());
    expect(pendingWebLinkOffer()).toBeNull();
  });

  test("leads straight to the account that it fits", async () => {
    const acceptMatch = vi.fn(async () => SESSION);
    const { screen, press, heading, onSignedIn } = await openDoor({
      emailLinkToken: "token",
      email: {
        pending: () => LETTER,
        // `match` makes the difference: the same answer now leads to the account that was found,
        // and not to the offer.
        open: async () => ({ kind: "not_linked", link: { ...OFFER, match: true } }),
        acceptMatch,
      },
    });
    await expect.element(heading("Нашли ваш аккаунт")).toBeVisible();
    const question = "К аккаунту Sanvel уже привязана почта anna@example.com.";
    await expect.element(screen.getByText(question)).toBeVisible();
    await press("Войти и привязать");
    // The session comes from acceptMatch; the bot never answers in this test.
    await vi.waitFor(() => expect(onSignedIn).toHaveBeenCalledExactlyOnceWith(SESSION));
  });
});

describe("a letter", () => {
  const start = async () => LETTER;
  // A pending letter opens the screen at the view of the sent letter, without typing an address.
  const sent = () => openDoor({ email: { pending: () => LETTER, forget: vi.fn(), start } });

  test("can be sent again after a minute", async () => {
    // setTimeout stays real. Date and the interval stand still until advanced, so the countdown
    // moves only by the amounts given here.
    vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
    const { screen } = await sent();
    const again = screen.getByRole("button", { name: /^Отправить ещё раз/ });
    await expect.element(again).toHaveTextContent("Отправить ещё раз через 1:00");
    await vi.advanceTimersByTimeAsync(1000);
    await expect.element(again).toHaveTextContent("Отправить ещё раз через 0:59");
    // Together with the second before, this makes the full 60 seconds, at which the countdown
    // leaves the label and the button works.
    await vi.advanceTimersByTimeAsync(59_000);
    await expect.element(again).toHaveTextContent(/^Отправить ещё раз$/);
    await expect.element(again).toBeEnabled();

    // Half a second after the last tick.
    await vi.advanceTimersByTimeAsync(500);
    // The click falls between two ticks, 60.5 seconds after the start, and the new count must
    // still begin at a full 1:00.
    await again.click();
    await expect.element(again).toHaveTextContent("Отправить ещё раз через 1:00");
    vi.useRealTimers();
  });

  test("opened in another tab ends the wait here too", async () => {
    const onSignedInElsewhere = vi.fn();
    await openDoor({ email: { pending: () => LETTER }, onSignedInElsewhere });
    // Browsers send storage events only to the other tabs, so writing to localStorage here would
    // not be heard. The event is made by hand.
    const tell = (newValue: string | null) =>
      window.dispatchEvent(
        new StorageEvent("storage", { key: "sanvel.web.emailSignedIn", newValue }),
      );
    // A null value means that the key was removed, which is no sign-in.
    tell(null);
    expect(onSignedInElsewhere).not.toHaveBeenCalled();
    tell("1");
    expect(onSignedInElsewhere).toHaveBeenCalledOnce();
  });

  test("goes to addresses only", async () => {
    const start = vi.fn(async () => LETTER);
    const { screen, press, heading } = await openDoor({ email: { start } });
    await press("Войти по почте");
    const field = screen.getByLabelText("Почта");
    // The domain has no dot, so the address is refused on the page and no letter is requested.
    await field.fill("anna@example");
    await press("Прислать ссылку");
    await expect.element(screen.getByRole("alert")).toHaveTextContent("Проверьте адрес почты.");
    await expect.element(field).toHaveAttribute("aria-invalid", "true");
    expect(start).not.toHaveBeenCalled();

    // The spaces around the address are cut off before it is sent.
    await field.fill(" anna@example.com ");
    await press("Прислать ссылку");
    await expect.element(heading("Проверьте почту")).toBeVisible();
    expect(start).toHaveBeenCalledExactlyOnceWith("anna@example.com");
  });

  test('that somebody else asked for is not opened after "Нет, это не я"', async () => {
    const open = vi.fn();
    // There is no pending letter here, so the screen can't tell that this browser asked for it and
    // puts the question first.
    const { screen, press, heading } = await openDoor({ emailLinkToken: "token", email: { open } });
    await expect.element(heading("Это вы входите в Sanvel?")).toBeVisible();
    await press("Нет, это не я");
    await expect
      .element(screen.getByRole("alert"))
      .toHaveTextContent("Хорошо, ничего не произошло.");
    // The token is left unused after a no.
    expect(open).not.toHaveBeenCalled();
  });
});
