import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { PdfReaderSheet, type PdfReaderSheetProps } from "./PdfReaderSheet";
import { tinyPdf } from "./testing";

const pdfAnswer = (bytes: Uint8Array) => new Response(bytes.slice());

let accessToken: string;
let people = 0;

beforeEach(() => {
  people += 1;
  accessToken = signIn(`reader ${people}`);
});

function openReader(props: Partial<PdfReaderSheetProps> = {}) {
  const sheet = { title: "Голос", contentUnitId: "voice", accessToken, onClose: vi.fn(), ...props };
  return render(<PdfReaderSheet open {...sheet} />);
}

const desk = () => document.querySelector<HTMLElement>(".sv-pdf__desk") as HTMLElement;
const scrollToEnd = () => desk().scrollTo(0, desk().scrollHeight);

test("a long document counts as read at its last page, and once", async () => {
  fakeNetwork(() => pdfAnswer(tinyPdf(7)));
  const onReachedEnd = vi.fn();
  const screen = await openReader({ onReachedEnd });

  await expect.element(screen.getByText("5 из 7 стр.")).toBeVisible();
  scrollToEnd();
  await expect.element(screen.getByText("7 из 7 стр.")).toBeVisible();
  expect(onReachedEnd).not.toHaveBeenCalled();

  scrollToEnd();
  await vi.waitFor(() => expect(onReachedEnd).toHaveBeenCalledOnce());
  desk().scrollTo(0, 0);
  await vi.waitFor(() => expect(desk().scrollTop).toBe(0));
  scrollToEnd();
  await vi.waitFor(() => expect(desk().scrollTop).toBeGreaterThan(100));
  expect(onReachedEnd).toHaveBeenCalledOnce();
});
