/*
 * Checks that a failure stays inside the boundary around it, whether code didn't load or a
 * component threw while drawing. Each test puts something healthy beside the failing part and
 * expects it to remain visible. The first two go on to a second try, started by a button for a
 * screen and by a new wish for a sheet.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { lateScreen } from "../../ui/lazy/late-screen";
import { ToastHost } from "../../ui/toast/ToastHost";
import { EachApart, ScreenBoundary } from "./ScreenBoundary";

/**
 * The boundaries tell failed loading from other errors, so this must be recognised as a chunk that
 * didn't load; otherwise the sheet's boundary would throw it on instead of showing a toast.
 */
const missing = new Error("Failed to fetch dynamically imported module: /assets/History.js");

const Opened = () => <h1>Написать нам</h1>;

/** Its code comes with the second try. */
function lateOnce() {
  const importer = vi.fn(async () => ({ Opened }));
  // The queued rejection is used up by the first call; the second falls through to the importer
  // above and resolves.
  importer.mockRejectedValueOnce(missing);
  return lateScreen(importer, "Opened");
}

test("a screen that doesn't load leaves what is around it, and opens with the next try", async () => {
  // Made inside the test, so that each one starts with its own unused rejection.
  const Support = lateOnce();
  const screen = await render(
    <>
      <button type="button">Назад</button>
      <ScreenBoundary>
        <Support />
      </ScreenBoundary>
    </>,
  );
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByRole("heading", { name: "Написать нам" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Назад" })).toBeVisible();
});

test("a sheet that doesn't load says so, and opens when it is asked for again", async () => {
  const Sheet = lateOnce();
  // The wish is compared by identity, so it is a parameter: every call with a new object asks
  // anew.
  const page = (wish: object) => (
    <>
      <EachApart wish={wish}>
        <p>Награда</p>
        <Sheet />
      </EachApart>
      <ToastHost />
    </>
  );
  const screen = await render(page({}));
  await expect
    .element(screen.getByText("Не получилось открыть. Проверьте интернет.").first())
    .toBeVisible();
  await expect.element(screen.getByText("Награда")).toBeVisible();
  // This {} looks equal to the first but is another object, which clears the stored error and lets
  // the sheet load again.
  await screen.rerender(page({}));
  await expect.element(screen.getByRole("heading", { name: "Написать нам" })).toBeVisible();
});

test("a screen that fails to draw leaves what is around it, and can be reported", async () => {
  // React logs errors that a boundary catches; this keeps the expected one out of the output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const onReport = vi.fn();
  const screen = await render(
    <>
      <button type="button">Назад</button>
      <ScreenBoundary screen="home" onReport={onReport}>
        <Broken />
      </ScreenBoundary>
    </>,
  );
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Раздел временно недоступен");
  await expect.element(screen.getByRole("button", { name: "Назад" })).toBeVisible();
  await screen.getByRole("button", { name: "Сообщить об ошибке" }).click();
  expect(onReport).toHaveBeenCalledOnce();
});

function Broken(): never {
  throw new Error("a bug");
}
