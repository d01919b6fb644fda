import { expect, test } from "vitest";
import { rewardSparks } from "./reward-sparks";

test("the sparks of a reward lie where its seed puts them", () => {
  const sparks = rewardSparks(0);
  expect(sparks).toHaveLength(16);
  expect(sparks.slice(0, 4)).toEqual([
    { x: 72, y: 0 },
    { x: 93, y: 39 },
    { x: 54, y: 54 },
    { x: 40, y: 97 },
  ]);
  // Seven seeds make a full step, so the angles are the same and only the distance is another.
  expect(rewardSparks(7)[0]).toEqual({ x: 109, y: 0 });
});
