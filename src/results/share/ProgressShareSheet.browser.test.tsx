/*
 * Tests the share sheet in a browser, from the drawn picture to the way it is sent, and then
 * shareProgressCard by itself for the other channels. openBrowser replaces the share functions of
 * navigator with scripted ones, and telemetry is spied on so that its calls can be compared.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { track } from "../../core/telemetry/queue";
import "../../ui/tokens.css";
import { ProgressShareSheet } from "./ProgressShareSheet";
import { shareProgressCard } from "./share-progress-card";

// With spy the real module keeps working, and its calls are recorded.
vi.mock("../../core/telemetry/queue", { spy: true });

const INPUT = {
  trainer: "persuasion",
  before: 40,
  after: 55,
  criterion: null,
  fillersPer100: null,
} as const;
const SHARE = { caption: "40 → 55", url: "https://t.me/sanvel_bot/app?startapp=situation" };
const FILE = new File([], "sanvel-progress.png", { type: "image/png" });

// The spy is shared by the tests of this module, so calls from an earlier one would spoil the
// comparison.
beforeEach(() => {
  vi.mocked(track).mockClear();
});
// openBrowser puts its own properties on navigator; deleting them uncovers the browser's again.
afterEach(() => {
  for (const name of ["share", "canShare"]) Reflect.deleteProperty(navigator, name);
});

/** A browser whose share sheet ends in these ways, one after the other; without any it has none. */
function openBrowser(...outcomes: ("shared" | "AbortError" | "NotAllowedError")[]) {
  // Each call takes the next outcome, so "AbortError", "shared" refuses the first send and lets
  // the second pass. Once the list is used up, calls are refused.
  const share = vi.fn(async (_data: ShareData) => {
    const outcome = outcomes.shift();
    if (outcome !== "shared") throw new DOMException("", outcome);
  });
  // The length is read once, before any call shortens the list. The properties must be
  // configurable, or the cleanup couldn't delete them.
  Object.defineProperties(navigator, {
    share: { configurable: true, value: outcomes.length > 0 ? share : undefined },
    canShare: { configurable: true, value: () => true },
  });
  return share;
}

test("the card is a picture that can be sent", async () => {
  const screen = await render(<ProgressShareSheet input={INPUT} onClose={vi.fn()} />);
  const picture = screen.getByRole("img", { name: "Карточка прогресса: было 40, стало 55" });
  await expect.element(picture).toBeVisible();
  const image = picture.element() as HTMLImageElement;
  // The natural size is known only once the image has loaded.
  await image.decode();
  expect([image.naturalWidth, image.naturalHeight]).toEqual([1080, 1350]);

  const share = openBrowser("AbortError", "shared");
  const send = screen.getByRole("button", { name: "Отправить" });
  await send.click();
  await expect.element(screen.getByRole("status")).toHaveTextContent("Отправка отменена");
  await send.click();
  await expect.element(screen.getByRole("status")).toHaveTextContent("Отправлено");

  const [file] = share.mock.calls[1]?.[0].files ?? [];
  expect([file?.name, file?.type]).toEqual(["sanvel-progress.png", "image/png"]);
  // Two presses, but one share_sent: the cancelled try isn't counted.
  expect(vi.mocked(track).mock.calls).toEqual([
    ["share_open", { kind: "progress" }],
    ["share_sent", { kind: "progress" }],
  ]);
});

test("without a picture the figures still show, and the words can be sent", async () => {
  // Without a context the drawing throws, which brings the sheet to its failed stage.
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(null);
  const screen = await render(<ProgressShareSheet input={INPUT} onClose={vi.fn()} />);
  await expect.element(screen.getByText("Картинку нарисовать не получилось")).toBeVisible();
  await expect.element(screen.getByText("40 → 55")).toBeVisible();

  const share = openBrowser("shared");
  await screen.getByRole("button", { name: "Отправить" }).click();
  await expect.element(screen.getByText("Отправлено")).toBeVisible();
  expect(share).toHaveBeenCalledWith({
    text: "Моя речь за две попытки: 40 → 55. Тренирую речь в Sanvel.",
  });
});

test("a picture that can't be sent leaves its words; without a share sheet the link goes another way", async () => {
  // The first call, with the file, is refused; the second carries the words alone.
  const share = openBrowser("NotAllowedError", "shared");
  expect(await shareProgressCard({ ...SHARE, file: FILE })).toBe("shared");
  expect(share).toHaveBeenLastCalledWith({ text: "40 → 55" });

  // Now navigator.share is undefined, and the clipboard is what remains.
  openBrowser();
  const copy = vi.spyOn(navigator.clipboard, "writeText").mockResolvedValueOnce();
  expect(await shareProgressCard({ ...SHARE, file: FILE })).toBe("copied");
  expect(copy).toHaveBeenCalledWith(`40 → 55\n${SHARE.url}`);
  copy.mockRejectedValueOnce(new DOMException("", "NotAllowedError"));
  expect(await shareProgressCard({ ...SHARE, file: FILE })).toBe("failed");

  const openTelegramLink = vi.fn();
  // Stubbed only here, so that the clipboard cases above run without a messenger.
  vi.stubGlobal("Telegram", { WebApp: { initData: "user=1", openTelegramLink } });
  onTestFinished(() => void vi.unstubAllGlobals());
  expect(await shareProgressCard({ ...SHARE, file: FILE })).toBe("link");
  expect(openTelegramLink).toHaveBeenCalledWith(expect.stringContaining("/share/url?url="));
});
