/*
 * Checks both ways a port's component gets its code: taken at once when loaded before, or through
 * a lazy component that is replaced after a failure. Each test makes its own port, so no loaded
 * code carries over.
 */
import { Component, type ReactNode, Suspense } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { createChunkPort } from "./chunk-port";

const code = { Badge: ({ level }: { level: number }) => <b>Уровень {level}</b> };

/**
 * A spy, so that even a placeholder shown too briefly to be seen in the text is noticed.
 */
const placeholder = vi.fn(() => "Загружаем");
const Waiting = () => placeholder();

class Boundary extends Component<{ children: ReactNode }> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override render = () => (this.state.hasFailed ? "Не открылось" : this.props.children);
}

function createBadge(importer: () => Promise<typeof code>) {
  const badges = createChunkPort<{ Badge: { level: number } }>();
  badges.plugIn(importer);
  const Badge = badges.component("Badge");
  const page = (
    <Boundary>
      <Suspense fallback={<Waiting />}>
        <Badge level={3} />
      </Suspense>
    </Boundary>
  );
  return { badges, page };
}

test("code that is here already shows without a placeholder", async () => {
  const { badges, page } = createBadge(async () => code);
  await badges.load();
  const screen = await render(page);
  expect(screen.container.textContent).toBe("Уровень 3");
  expect(placeholder).not.toHaveBeenCalled();
});

test("after a failed load the next use loads again", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const importer = vi.fn(async () => code).mockRejectedValueOnce(new Error("offline"));
  const { page } = createBadge(importer);

  const first = await render(page);
  await expect.element(first.getByText("Не открылось")).toBeVisible();
  // React's second attempt at drawing gets the same lazy component with its kept failure, so it
  // imports nothing.
  expect(importer).toHaveBeenCalledOnce();
  await first.unmount();

  // The new lazy component is made 1000 ms after the failure. A mounted part keeps the one it
  // began with, so each attempt mounts the page afresh.
  await vi.waitFor(async () => {
    const next = await render(page);
    try {
      await expect.element(next.getByText("Уровень 3"), { timeout: 100 }).toBeVisible();
    } finally {
      await next.unmount();
    }
  });
});
