/*
 * Renders the radar in a real browser with scores outside 0 to 100 and checks the spoken name, the
 * marks of change and the drawn coordinates.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { SpeakerProfileRadar } from "./SpeakerProfileRadar";

const SCORES = { goalFit: 104, clarity: -3, structure: 58, specificity: 52, vocabulary: 72 };

test("scores stay on the chart, and their changes are told apart", async () => {
  const screen = await render(
    <SpeakerProfileRadar
      scores={SCORES}
      values
      legend={false}
      goal={70}
      deltas={{ goalFit: 0, clarity: -4, structure: 6 }}
    />,
  );
  const name = "Профиль спикера: Цель 100, Ясность 0, Структура 58, Конкретика 52, Словарь 72";
  const chart = screen.getByRole("img", { name, exact: true }).element();
  const changes = [...chart.querySelectorAll("small")].map(
    ({ textContent, className }) => `${textContent} ${className}`,
  );
  // The two criteria without a delta get no mark, and a zero delta gets one without a direction
  // class.
  expect(changes).toEqual(["0 ", "−4 is-down", "+6 is-up"]);

  const [first, second] = chart.querySelectorAll(".dot");
  // The first spoke points straight up: 100 lies at 110 - 66 = 44, and 0 at the centre, 110. The
  // goal of 70 starts at 110 - 46.2 = 63.8.
  expect([first?.getAttribute("cy"), second?.getAttribute("cy")]).toEqual(["44.0", "110.0"]);
  expect(chart.querySelector(".goal")?.getAttribute("points")).toMatch(/^110\.0,63\.8 /);
});
