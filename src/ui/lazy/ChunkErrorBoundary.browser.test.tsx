/*
 * Follows `ChunkErrorBoundary` from a failed load through its own try to the person's button, for
 * a section, a block and the whole app. Nothing here installs the recovery, so a failure counts as
 * final at once and the 2500 ms until the own try start right away. `reloadPage` is mocked: the
 * tests count reloads while the page stays.
 */
import { Component, type ReactNode, Suspense } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { reloadPage } from "../../core/reload-page";
import { ChunkErrorBoundary } from "./ChunkErrorBoundary";
import { LoadErrorScreen } from "./LoadErrorScreen";
import { lazyWithRetry } from "./lazy-with-retry";

vi.mock("../../core/reload-page", () => ({ reloadPage: vi.fn() }));

const lostCode = new Error("Importing a module script failed.");

beforeEach(() => {
  vi.mocked(reloadPage).mockReset();
  // The app's boundary keeps the time of its reload here; one left from an earlier test would hold
  // back the next.
  sessionStorage.clear();
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Just the timers are faked; `Date.now()`, which the reload mark is made with, stays real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
});
afterEach(() => {
  vi.useRealTimers();
});

function showHome(importer: () => Promise<{ default: () => ReactNode }>) {
  const Home = lazyWithRetry(importer);
  return render(
    <ChunkErrorBoundary
      onRetry={Home.retry}
      section={(retry) => <LoadErrorScreen title="Главная не открылась" onRetry={retry} />}
    >
      <Suspense fallback="Загружаем…">
        <Home />
      </Suspense>
    </ChunkErrorBoundary>,
  );
}

test("a section whose code got lost tries again by itself", async () => {
  // The first import fails and later ones succeed, so the heading can appear only if `Home.retry`
  // has made a new lazy component.
  const importer = vi.fn().mockRejectedValueOnce(lostCode);
  importer.mockResolvedValue({ default: () => <h1>Главная</h1> });
  const screen = await showHome(importer);
  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("Связь слабаяПробуем ещё раз…");

  vi.advanceTimersByTime(2500);
  await expect.element(screen.getByRole("heading", { name: "Главная" })).toBeVisible();
});

test("when that didn't help, the person is asked, and the page loads anew, but never over a text", async () => {
  const screen = await showHome(() => Promise.reject(lostCode));
  await expect.element(screen.getByText("Связь слабая")).toBeVisible();
  vi.advanceTimersByTime(2500);
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Главная не открылась");

  // The own try has already set `hasRetried`, so this click would reload the page. The text in the
  // field makes it fetch the code again instead.
  const letter = document.body.appendChild(document.createElement("textarea"));
  letter.value = "Здравствуйте, у меня";
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Главная не открылась");
  expect(reloadPage).not.toHaveBeenCalled();

  letter.remove();
  await screen.getByRole("button", { name: "Повторить" }).click();
  expect(reloadPage).toHaveBeenCalledOnce();
});

test("a block of a page is fetched alone, by its button and when the line is back", async () => {
  const importer = vi.fn().mockRejectedValue(lostCode);
  const Awards = lazyWithRetry(importer);
  const screen = await render(
    <ChunkErrorBoundary
      isBlock
      onRetry={Awards.retry}
      section={(retry) => (
        <button type="button" onClick={retry}>
          Повторить
        </button>
      )}
    >
      <Suspense>
        <Awards />
      </Suspense>
    </ChunkErrorBoundary>,
  );
  // The failure arrives asynchronously. Moving the clock before the boundary has set its timer
  // would leave that timer unfired.
  await expect.poll(() => vi.getTimerCount()).toBeGreaterThan(0);
  vi.advanceTimersByTime(2500);
  const again = screen.getByRole("button", { name: "Повторить" });
  // After the own try a section would reload on either click; `isBlock` keeps both to a new
  // import.
  for (const _ of [1, 2]) {
    const { length } = importer.mock.calls;
    await again.click();
    await expect.poll(() => importer.mock.calls.length).toBeGreaterThan(length);
    // The button is gone while the import runs. Its return shows that the boundary holds an error
    // again, which the next click and the "online" event below both need.
    await expect.element(again).toBeVisible();
  }
  expect(reloadPage).not.toHaveBeenCalled();

  importer.mockResolvedValue({ default: () => <h2>Почти ваши</h2> });
  window.dispatchEvent(new Event("online"));
  await expect.element(screen.getByRole("heading", { name: "Почти ваши" })).toBeVisible();
});

function Broken({ error }: { error: Error }): ReactNode {
  throw error;
}

test("an app without its code reloads once by itself, then offers it", async () => {
  const app = (
    <ChunkErrorBoundary>
      <Broken error={lostCode} />
    </ChunkErrorBoundary>
  );
  const screen = await render(app);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Связь слабая");
  vi.advanceTimersByTime(2500);
  expect(reloadPage).toHaveBeenCalledOnce();
  await screen.unmount();

  // A new mount plays the reloaded page: the boundary's state is fresh, but the mark in
  // `sessionStorage` remains, so its own try doesn't reload again.
  const next = await render(app);
  await expect.element(next.getByText("Связь слабая")).toBeVisible();
  vi.advanceTimersByTime(2500);
  await expect.element(next.getByRole("alert")).toHaveTextContent("Не получилось открыть");
  expect(reloadPage).toHaveBeenCalledOnce();

  // The button calls `reloadPage` directly and doesn't look at the mark.
  await next.getByRole("button", { name: "Повторить" }).click();
  expect(reloadPage).toHaveBeenCalledTimes(2);
});

test("errors that aren't about missing code pass through", async () => {
  const screen = await render(
    <Outer>
      <ChunkErrorBoundary>
        <Broken error={new Error("a bug")} />
      </ChunkErrorBoundary>
    </Outer>,
  );
  await expect.element(screen.getByText("a bug")).toBeVisible();
});

/**
 * Catches what the inner boundary throws again from its `render`, and shows the message in place
 * of the children.
 */
class Outer extends Component<{ children: ReactNode }, { message?: string }> {
  override state: { message?: string } = {};
  static getDerivedStateFromError = ({ message }: Error) => ({ message });
  override render = () => this.state.message ?? this.props.children;
}
