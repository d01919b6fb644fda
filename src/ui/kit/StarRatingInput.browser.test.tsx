/*
 * Drives the star rating in a real browser, by keyboard and by click, and checks focus, caption,
 * reported scores and haptics together. A small stateful owner feeds each chosen score back,
 * because the stars keep no score themselves.
 */
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { hapticSelection } from "../../core/bridge/haptics";
import { StarRatingInput } from "./StarRatingInput";

// The real haptics still run; the spy only records the calls, which are cleared after each test so
// that counts start from zero.
vi.mock("../../core/bridge/haptics", { spy: true });
afterEach(() => vi.clearAllMocks());

function Rating({ onChange }: { onChange: (score: number) => void }) {
  const [score, setScore] = useState(0);
  return (
    <StarRatingInput
      value={score}
      onChange={(next) => {
        onChange(next);
        setScore(next);
      }}
    />
  );
}

test("stars are chosen by keys and by touch, with their words below", async () => {
  const onChange = vi.fn();
  const screen = await render(<Rating onChange={onChange} />);
  const star = (score: number) => screen.getByRole("radio", { name: `${score} из 5` });
  await expect.element(screen.getByText("Выберите оценку")).toBeInTheDocument();

  await userEvent.keyboard("{Tab}");
  await expect.element(star(1)).toHaveFocus();
  await userEvent.keyboard("{End}");
  await expect.element(star(5)).toHaveFocus();
  await expect.element(star(5)).toBeChecked();
  await expect.element(screen.getByText("Отлично")).toBeInTheDocument();
  // Right from 5 stays at 5 and is reported again, then left gives 4. Only 0 to 5 and 5 to 4
  // changed the score, hence two haptics for three reports.
  await userEvent.keyboard("{ArrowRight}{ArrowLeft}");
  await expect.element(star(4)).toHaveFocus();
  expect(onChange.mock.calls).toEqual([[5], [5], [4]]);
  expect(hapticSelection).toHaveBeenCalledTimes(2);

  await star(4).click();
  expect(onChange).toHaveBeenCalledTimes(4);
  expect(hapticSelection).toHaveBeenCalledTimes(2);
});

test("a score that is no whole number of stars shows none", async () => {
  const screen = await render(<StarRatingInput readOnly value={4.5} />);
  const stars = screen.getByRole("img", { name: "Оценка 0 из 5" });
  expect(stars.element().querySelectorAll(".is-on")).toHaveLength(0);
});
