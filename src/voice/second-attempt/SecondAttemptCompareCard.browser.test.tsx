/*
 * Renders the card in a browser with one unchanged and one changed row, and checks how each shows
 * its old value.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { SecondAttemptCompareCard } from "./SecondAttemptCompareCard";

test("only a value that changed is struck out", async () => {
  const rows = [
    { key: "clarity", label: "Ясность", before: "52", after: "52", delta: null },
    { key: "structure", label: "Структура", before: "44", after: "61", delta: "+17" },
  ];
  const screen = await render(
    <SecondAttemptCompareCard before={50} after={58} headline="Лучше" rows={rows} />,
  );
  // Structure went from 44 to 61, so its old value is the single struck one.
  expect([...screen.container.querySelectorAll("s")].map((old) => old.textContent)).toEqual(["44"]);
  await expect.element(screen.getByText("было и осталось 52")).toBeVisible();
});
