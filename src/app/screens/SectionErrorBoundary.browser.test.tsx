/*
 * Checks that the boundary survives a retry that fails again and recovers on one that works.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SectionErrorBoundary } from "./SectionErrorBoundary";

/**
 * Read anew on each draw, so the test can mend the section between two clicks without rendering it
 * again.
 */
let isBroken = false;

function Lessons() {
  if (isBroken) throw new Error("no lessons");
  return <p>Уроки</p>;
}

test("a broken section can be tried again, as often as it takes", async () => {
  // React logs errors that a boundary catches, which would clutter the output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  isBroken = true;
  const onRetry = vi.fn();
  const screen = await render(
    <SectionErrorBoundary onRetry={onRetry}>
      <Lessons />
    </SectionErrorBoundary>,
  );
  const alert = screen.getByRole("alert");
  await expect.element(alert).toHaveTextContent("Раздел временно недоступен");

  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(alert).toBeVisible();
  isBroken = false;
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByText("Уроки")).toBeVisible();
  // The failed try counts too.
  expect(onRetry).toHaveBeenCalledTimes(2);
});
