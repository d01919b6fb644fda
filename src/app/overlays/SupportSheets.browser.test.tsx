/*
 * Follows support messages from the form to the ticket: failed tries, kept text, reports that wait
 * for a sign-in, and whose ticket they become. The lazy sheet is replaced by one that stores its
 * props in sheet, so the tests submit and close through the same callbacks a person's presses
 * would reach. Tickets, toasts and telemetry are spied on, and createSupportTicket is told for
 * each case whether to fail.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { createSupportTicket } from "../../api/account/inbox";
import { carryOnlyCopies } from "../../core/session/carry-copies";
import { namedAccount } from "../../core/session/data-owner";
import { clearCurrentSession } from "../../core/session/scope";
import { reportUserProblem } from "../../core/telemetry/issues";
import { signIn } from "../../core/util/testing";
import {
  SupportSheet as OpenedSheet,
  type SupportSheetProps,
} from "../../support/tickets/SupportSheet";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { openScreen } from "../navigation/open-screen";
import { createRoot, RootProvider } from "../root/root";
import { BugReportSheet, SupportFormSheet } from "./SupportSheets";
import { openBugReport, openSupportSheet } from "./support-sheets";
import { keepReport, sendWaitingReports } from "./waiting-reports";

/**
 * The props of the latest render. Read it anew after each wait, since an older copy keeps old
 * callbacks and texts.
 */
let sheet: SupportSheetProps | undefined;

vi.mock("../screens/lazy-screens", () => ({
  loadSupportUpload: vi.fn(),
  // Shows the hint or else the kind, so a test can read from the dialog which of the two the form
  // was given.
  SupportSheet(props: SupportSheetProps) {
    sheet = props;
    return props.open ? <p role="dialog">{props.hint ?? props.initialKind}</p> : null;
  },
}));
// With spy the modules keep their real code and only record the calls, until a test sets an answer
// of its own.
vi.mock("../../api/account/inbox", { spy: true });
vi.mock("../../ui/toast/toast-queue", { spy: true });
vi.mock("../../core/telemetry/issues", { spy: true });
const create = vi.mocked(createSupportTicket);

beforeEach(() => {
  // Back to undefined, so that a test can tell that no sheet has been rendered yet.
  sheet = undefined;
  vi.clearAllMocks();
});

function renderSheets(isSignedIn: boolean) {
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({
    session: isSignedIn ? { accessToken: "token", expiresIn: 60, profile } : null,
  });
  const screen = render(
    <RootProvider value={root}>
      <BugReportSheet />
      <SupportFormSheet token="token" />
    </RootProvider>,
  );
  return { root, screen };
}

test("a bug is told once to the team and becomes a ticket with every try", async () => {
  const { root, screen } = renderSheets(true);
  await screen;
  // Nothing is rendered before the first opening. After it the sheet stays mounted, and only open
  // changes.
  expect(sheet).toBeUndefined();
  openBugReport(root, "x".repeat(70));
  await vi.waitFor(() => expect(sheet?.open).toBe(true));

  create.mockRejectedValueOnce(new Error("no network"));
  expect(await sheet?.onSubmit("support", "Тишина")).toEqual({ status: "failed" });
  // Waits for the closed state before opening again. Otherwise the last wait could be met by the
  // props from before the close.
  const openAnew = async () => {
    sheet?.onClose();
    await vi.waitFor(() => expect(sheet?.open).toBe(false));
    openBugReport(root, "x".repeat(70));
    await vi.waitFor(() => expect(sheet?.open).toBe(true));
  };
  await openAnew();
  expect(sheet?.initialMessage).toBe("Тишина");
  create.mockResolvedValue({ ticketId: "7" });
  // Two presses in the same moment: the first sends, and the second gets null because a sending is
  // already under way.
  const tries = [sheet?.onSubmit("support", "Тишина"), sheet?.onSubmit("support", "Тишина")];
  expect(await Promise.all(tries)).toEqual([{ status: "sent", ticketId: "7" }, null]);
  await openAnew();
  // A message that has arrived is no longer offered as a draft.
  expect(sheet?.initialMessage).toBeUndefined();

  // Three submits in all. The team hears of the same bug once, while tickets are tried twice: the
  // failed try and the one that arrived. The double press adds none.
  expect(reportUserProblem).toHaveBeenCalledOnce();
  expect(create).toHaveBeenCalledTimes(2);
  // The place was 70 characters long and the tag keeps 60 of them after "bug:".
  const tag = `bug:${"x".repeat(60)}`;
  expect(create).toHaveBeenLastCalledWith("token", { kind: "support", message: "Тишина", tag });
});

// The edits are made one after the other. Emptying the field drops the kept text, and typing after
// that keeps the new one.
test.each([
  { edits: [""], kept: undefined },
  { edits: ["", "Звука нет"], kept: "Звука нет" },
])(
  "a report that couldn't be sent, changed to $edits, is kept as $kept",
  async ({ edits, kept }) => {
    const { root, screen } = renderSheets(true);
    await screen;
    openBugReport(root, "home");
    await vi.waitFor(() => expect(sheet?.open).toBe(true));
    create.mockRejectedValueOnce(new Error("no network"));
    await sheet?.onSubmit("support", "Тишина");
    sheet?.onClose();
    await vi.waitFor(() => expect(sheet?.open).toBe(false));
    openBugReport(root, "home");
    await vi.waitFor(() => expect(sheet?.initialMessage).toBe("Тишина"));

    // The real form is rendered with the captured props, so that typing runs through its own
    // change handling and reaches the kept draft.
    if (sheet) await render(<OpenedSheet {...sheet} />);
    for (const text of edits) await page.getByRole("textbox", { name: "Сообщение" }).fill(text);
    sheet?.onClose();
    await vi.waitFor(() => expect(sheet?.open).toBe(false));
    openBugReport(root, "home");
    await vi.waitFor(() => expect(sheet?.open).toBe(true));
    expect(sheet?.initialMessage).toBe(kept);
  },
);

test("without a session the report waits, and says so", async () => {
  const { root, screen } = renderSheets(false);
  const { getByRole } = await screen;
  openBugReport(root, "boot");
  await expect
    .element(getByRole("dialog"))
    .toHaveTextContent("Отправим, когда вход восстановится.");
  // 16 characters 300 times, 4800 in all. The ticket below must carry them uncut.
  const message = "Не открывается. ".repeat(300);
  expect(await sheet?.onSubmit("support", message)).toEqual({ status: "queued" });
  expect(create).not.toHaveBeenCalled();

  // A failed sending rejects and leaves the report waiting, so the next one succeeds with true.
  // The third returns false, as nothing is left.
  create.mockRejectedValueOnce(new Error("no network"));
  await expect(sendWaitingReports(signIn("anna"))).rejects.toThrow("no network");
  create.mockResolvedValue({ ticketId: "7" });
  expect(await sendWaitingReports(signIn("anna"))).toBe(true);
  const ticket = { kind: "support", message, tag: "bug:boot" };
  expect(create).toHaveBeenLastCalledWith(expect.anything(), expect.objectContaining(ticket));
  expect(await sendWaitingReports(signIn("anna"))).toBe(false);
});

test("a guest's report waits whole for their sign-in, also to an account that they have already", async () => {
  // The guest comes from signIn alone. The root's session is the same as in the other tests, yet
  // the note speaks of signing in.
  const guest = { accountId: "guest", accessToken: signIn("guest", { guest: true }) };
  const { root, screen } = renderSheets(true);
  const { getByRole } = await screen;
  openBugReport(root, "home");
  const note = "Отправим, когда вы войдёте.";
  await expect.element(getByRole("dialog")).toHaveTextContent(note);
  // 22 characters 100 times, so 2200 must survive the way from the guest to the account.
  const message = "Кнопка не нажимается. ".repeat(100);
  expect(await sheet?.onSubmit("support", message)).toEqual({ status: "queued" });

  const provider = "telegram";
  const account = { accountId: "olga", subject: "olga", provider } as const;
  // Hands the guest's waiting report over to olga, whose own sign-in then sends it, exactly once.
  carryOnlyCopies(namedAccount({ ...guest, provider }), account);
  create.mockResolvedValue({ ticketId: "7" });
  expect(await sendWaitingReports(signIn("olga"))).toBe(true);
  expect(create).toHaveBeenCalledExactlyOnceWith(
    expect.anything(),
    expect.objectContaining({ message, tag: "bug:home" }),
  );
});

test("what somebody told before another person signed in is nobody's ticket", async () => {
  signIn("anna");
  clearCurrentSession(false, "boot.refused");
  // Kept after anna's session has ended, so it belongs to nobody who is signed in. For boris there
  // is nothing to send, and false says so.
  expect(keepReport({ screen: "boot", message: "Не открывается" })).toBe(true);
  expect(await sendWaitingReports(signIn("boris"))).toBe(false);
});

test("the short form tells of a failure by a toast, and is closed once its message has arrived", async () => {
  const { root, screen } = renderSheets(true);
  const { getByRole } = await screen;
  openSupportSheet(root, "idea");
  await expect.element(getByRole("dialog")).toHaveTextContent("idea");
  create.mockRejectedValueOnce(new Error("no network"));
  await sheet?.onSubmit("idea", "Тёмная тема");
  const toast = { message: "Не удалось отправить обращение", tone: "error" };
  await vi.waitFor(() => expect(enqueueToast).toHaveBeenCalledWith(toast));
  // The sending has to be over before the form is closed, so that the close meets a form at rest.
  await vi.waitFor(() => expect(sheet?.submitting).toBe(false));
  sheet?.onClose();
  await expect.element(getByRole("dialog")).not.toBeInTheDocument();
  openSupportSheet(root, "idea");
  // The failed text is offered again on the next opening, as it is for a bug report.
  await vi.waitFor(() =>
    expect(sheet).toMatchObject({ open: true, initialMessage: "Тёмная тема" }),
  );
  create.mockResolvedValue({ ticketId: "7" });
  await sheet?.onSubmit("idea", "Тёмная тема");
  // Closed by the success itself; onClose is not called here.
  await expect.element(getByRole("dialog")).not.toBeInTheDocument();
});

// No sheet is rendered. The stores alone show that the call became a navigation, with courses as
// the origin and the kind passed on in the route.
test("where support has a screen, the form gives way to it", () => {
  const root = createRoot();
  root.data.set({ flags: { ...root.data.get().flags, support_chat: true } });
  openScreen(root, "courses");
  openSupportSheet(root, "idea");
  expect(root.screen.get()).toMatchObject({ screen: "support", supportOrigin: "courses" });
  expect(root.opening.get().supportRoute).toEqual({ view: "new", kind: "idea" });
});
