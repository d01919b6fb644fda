/*
 * Renders the group's table in a browser and finds where the promotion line falls among the list
 * items.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { GroupTable } from "./LeaguePieces";

const ZONE = "Зона повышения — выше этой линии";

test.each([
  { when: "under the last who moves up", ranks: [1, 2, 3, 4], above: 2 },
  { when: "under all who share the last such place", ranks: [1, 2, 2, 4], above: 3 },
  { when: "nowhere while everybody shares a place", ranks: [1, 1, 1, 1], above: -1 },
])("the line of the promotion zone stands $when", async ({ ranks, above }) => {
  const rows = ranks.map((rank, index) => ({
    rank,
    nickname: `Участник ${index}`,
    points: 100 - rank,
    isYou: index === 0,
    ref: index === 0 ? null : `r${index}`,
  }));
  const group = { division: 1, divisionName: "Бронза", size: rows.length, promotes: 2, rows };
  const { container } = await render(<GroupTable group={group} hasZone onMember={() => {}} />);
  const lines = [...container.querySelectorAll("ol > li")].map(({ textContent }) => textContent);
  // The line is an item of its own, so its index equals the number of rows above it: with two
  // promoted, ranks 1, 2, 2, 4 put three rows before it. No such item gives -1.
  expect(lines.findIndex((line) => line?.replaceAll("\u00a0", " ") === ZONE)).toBe(above);
});
