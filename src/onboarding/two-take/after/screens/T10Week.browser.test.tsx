/*
 * Renders the week screen in a real browser, since it compares measured widths, first with no
 * answers and then with one.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { DEFAULT_WEEK_SCHEDULE } from "../../../../api/practice/week-program";
import type { T10Answers } from "../../run/answers";
import { buildT10WeekPlan } from "../model/week-plan";
import { T10Week } from "./T10Week";

test("who skipped every question finds a way to answer them, without a band that says nothing", async () => {
  const on = { onEdit: vi.fn(), onStart: vi.fn() };
  const show = (answers: T10Answers) => (
    <T10Week
      platform="ios"
      plan={buildT10WeekPlan({ schedule: DEFAULT_WEEK_SCHEDULE, answers })}
      attempts={2}
      updated={false}
      notice={null}
      {...on}
    />
  );
  const screen = await render(show({}));
  const edit = screen.getByRole("button", { name: "Изменить" });
  // A function, so that the width is measured afresh after the rerender.
  const band = () => edit.element().parentElement?.getBoundingClientRect().width ?? 0;
  const blank = band();
  // With no answers the band may exceed its button by less than 40 px, which is room for padding
  // but not for text.
  expect(blank - edit.element().getBoundingClientRect().width).toBeLessThan(40);

  // One answer is enough to bring the text back and widen the band by more than half.
  await screen.rerender(show({ improve: ["fillers"] }));
  expect(band()).toBeGreaterThan(blank * 1.5);
});
