/*
 * Runs the PDF reader in a browser against a faked network and small generated documents. The
 * tests follow a document from download through drawing to its last page, and cover memory,
 * failures with a retry, and closing halfway. Page counts on the screen serve as the signal that
 * drawing has got so far, so scrolling waits for them. `openReader` gives the usual props, and the
 * helpers around it scroll the desk, which belongs to the reader.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { peekKnowledgePdf } from "./knowledge-pdf";
import { PdfReaderSheet, type PdfReaderSheetProps } from "./PdfReaderSheet";
import { openPdfDocument } from "./pdf-renderer";
import { tinyPdf } from "./testing";

const pdfAnswer = (bytes: Uint8Array) => new Response(bytes.slice());

let accessToken: string;
let people = 0;

// Several tests open the same unit, "voice", but expect different answers, so each test signs in
// under a new name.
beforeEach(() => {
  people += 1;
  accessToken = signIn(`reader ${people}`);
});

function openReader(props: Partial<PdfReaderSheetProps> = {}) {
  // `props` is spread last, so a test can replace any of the defaults.
  const sheet = { title: "Голос", contentUnitId: "voice", accessToken, onClose: vi.fn(), ...props };
  return render(<PdfReaderSheet open {...sheet} />);
}

const desk = () => document.querySelector<HTMLElement>(".sv-pdf__desk") as HTMLElement;
const scrollToEnd = () => desk().scrollTo(0, desk().scrollHeight);
/**
 * Stops 250 px above the bottom: near enough to have the remaining pages drawn, too far to count
 * as the end.
 */
const scrollNearEnd = () => desk().scrollTo(0, desk().scrollHeight - desk().clientHeight - 250);

test("a long document counts as read at its last page, and once", async () => {
  fakeNetwork(() => pdfAnswer(tinyPdf(7)));
  const onReachedEnd = vi.fn();
  const screen = await openReader({ onReachedEnd });

  await expect.element(screen.getByText("5 из 7 стр.")).toBeVisible();
  scrollNearEnd();
  await expect.element(screen.getByText("7 из 7 стр.")).toBeVisible();
  expect(onReachedEnd).not.toHaveBeenCalled();

  scrollToEnd();
  await vi.waitFor(() => expect(onReachedEnd).toHaveBeenCalledOnce());
  desk().scrollTo(0, 0);
  // Waits until the desk is really back at the top, so that the next scroll is a second arrival at
  // the end.
  await vi.waitFor(() => expect(desk().scrollTop).toBe(0));
  scrollToEnd();
  await vi.waitFor(() => expect(desk().scrollTop).toBeGreaterThan(100));
  expect(onReachedEnd).toHaveBeenCalledOnce();
});

test("pages far from view give their pictures back, and are painted anew", async () => {
  fakeNetwork(() => pdfAnswer(tinyPdf(12)));
  const screen = await openReader();
  const firstPage = () => document.querySelector<HTMLCanvasElement>("canvas[data-page='1']");

  await expect.element(screen.getByText("5 из 12 стр.")).toBeVisible();
  // Each of the screen's points has its own: letters stay sharp.
  expect(firstPage()?.width).toBe((firstPage()?.clientWidth ?? 0) * devicePixelRatio);
  // Each count must appear before the next scroll, as scrolling to the end brings up to three more
  // pages: 5, 8, 11, then the last one, 12.
  for (const drawn of [5, 8, 11, 12]) {
    await expect.element(screen.getByText(`${drawn} из 12 стр.`)).toBeVisible();
    scrollToEnd();
  }
  // A canvas of width 0 holds no pixels, yet the page must keep its height, or the column would
  // shrink and the scroll position would jump.
  await vi.waitFor(() => expect(firstPage()?.width).toBe(0));
  expect(firstPage()?.clientHeight).toBeGreaterThan(100);

  desk().scrollTo(0, 0);
  await vi.waitFor(() => expect(isBlank(firstPage())).toBe(false));
});

/**
 * Looks for one dark, opaque pixel. The data runs in fours (red, green, blue, alpha), so `index %
 * 4 === 0` picks red and `index + 3` its alpha. Opaque black (0, 0, 0, 255) counts as ink; an
 * untouched pixel (0, 0, 0, 0) is dark too but has no alpha. A canvas of width 0 is blank at once,
 * since `getImageData` throws on an empty area.
 */
function isBlank(canvas: HTMLCanvasElement | null): boolean {
  const context = canvas?.width ? canvas.getContext("2d") : null;
  if (!canvas || !context) return true;
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
  return !data.some((value, index) => index % 4 === 0 && value < 100 && data[index + 3] === 255);
}

test.each([
  {
    what: "a page of a proxy in place of a document",
    // Arrives with status 200, so just its content can show that it is no PDF.
    answer: () => new Response("<html></html>"),
    says: "Файл повреждён или это не PDF.",
  },
  {
    what: "a refusal",
    answer: () => 404,
    says: "Не удалось загрузить PDF. Проверьте сеть и попробуйте снова.",
  },
  {
    what: "a document that breaks off",
    answer: () => pdfAnswer(tinyPdf(1).slice(0, 20)),
    says: /^Не удалось открыть PDF \(.+\)$/,
  },
])("$what is told, and the next try opens", async ({ answer, says }) => {
  // Read anew at each request, so the good document set later is what a second download gets.
  let outcome: () => Response | number = answer;
  fakeNetwork(() => outcome());
  const screen = await openReader();

  await expect.element(screen.getByRole("alert")).toHaveTextContent(says);
  outcome = () => pdfAnswer(tinyPdf(1));
  await screen.getByRole("button", { name: "Повторить" }).click();
  // The two rows with a plain string download again and open. The row with a pattern fails once
  // more, though the network would now give a whole document.
  if (typeof says === "string") {
    await expect.element(screen.getByText("1 из 1 стр.")).toBeVisible();
  } else {
    // The same bytes are tried again: they may have failed for want of memory.
    await expect.element(screen.getByRole("alert")).toHaveTextContent(says);
  }
});

test("after a damaged document, the next one is read by the worker as before", async () => {
  await expect(openPdfDocument(tinyPdf(1).slice(0, 20))).rejects.toThrow();
  // Set after the failure, so that it watches the messages sent for the second document.
  const post = vi.spyOn(Worker.prototype, "postMessage");
  const { doc, task } = await openPdfDocument(tinyPdf(2));
  expect(doc.numPages).toBe(2);
  expect(post).toHaveBeenCalled();
  await task.destroy();
});

test("a document of a course has its own way, and no sharing", async () => {
  // The first call fails; the default set below would let later calls succeed, so the missing
  // retry button is due to `retry: false`.
  const loadPdf = vi.fn().mockRejectedValueOnce(new Error("closed"));
  const source = {
    loadPdf: loadPdf.mockResolvedValue(new Blob([tinyPdf(1).slice()])),
    downloadUrl: vi.fn(),
    describeError: () => ({ message: "Урок ещё не открыт.", retry: false }),
  };
  const screen = await openReader({ source, readerV1: true });

  await expect.element(screen.getByRole("alert")).toHaveTextContent("Урок ещё не открыт.");
  expect(screen.getByRole("button", { name: "Повторить" }).elements()).toHaveLength(0);
  expect(screen.getByRole("button", { name: "Поделиться" }).elements()).toHaveLength(0);
});

test("closed during its download, it is there at the next opening", async () => {
  // The promise runs its callback at once, so `arrive` is already the real resolver when the test
  // calls it.
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const calls = fakeNetwork(async () => {
    await arrival;
    return pdfAnswer(tinyPdf(1));
  });
  const props = { title: "Голос", contentUnitId: "late", accessToken, onClose: vi.fn() };
  const screen = await render(<PdfReaderSheet open {...props} />);
  await expect.element(screen.getByText(/^Скачиваем файл…/)).toBeVisible();
  // Closes the sheet while the answer is still held back; the file must reach the memory all the
  // same.
  await screen.rerender(<PdfReaderSheet open={false} {...props} />);
  arrive();
  await vi.waitFor(() => expect(peekKnowledgePdf("late")).toBeDefined());

  await screen.rerender(<PdfReaderSheet open {...props} />);
  // Checked without waiting: the download notice must not be there even in the first moment.
  expect(screen.getByText(/^Скачиваем файл…/).elements()).toHaveLength(0);
  await expect.element(screen.getByText("1 из 1 стр.")).toBeVisible();
  // One request for both openings shows that the second one used the kept file.
  expect(calls).toHaveLength(1);
});
