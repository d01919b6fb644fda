/*
 * Checks the small level pieces in a real browser: the medal and its picture path, the progress
 * bar, the requirement line and the lock label. The styles are imported first, and the components
 * are rendered for real, with only the picture path under a spy.
 */
import "../../ui/tokens.css";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { LevelBar } from "./LevelBar";
import { LevelEmblem } from "./LevelEmblem";
import { LevelRequirementItem } from "./LevelRequirementItem";
import { LockLabel } from "./LockLabel";
import { levelArtPath } from "./level-art";

// A spy keeps the real function working, so the path table below tests true results, while the
// medal test can still swap in a path of its own.
vi.mock("./level-art", { spy: true });

// Covers both sides of the step between small and full pictures, 36 and 40 px. Ahead of the user,
// the small picture is one shared lock, while the large one belongs to its level.
test.each([
  [3, 36, false, "/levels/v7/level-3-sm.webp"],
  [3, 40, false, "/levels/v7/level-3.webp"],
  [4, 28, true, "/levels/v7/level-locked-sm.webp"],
  [6, 64, true, "/levels/v7/level-6-locked.webp"],
])("level %i at %i px, ahead: %s", (level, size, ahead, path) => {
  expect(levelArtPath(level, size, ahead)).toBe(path);
});

test("a medal is there before its picture, and stays when that doesn't come", async () => {
  // Points at a picture that can't load, so what remains on screen is the drawn medal alone.
  vi.mocked(levelArtPath).mockReturnValue("/nothing.webp");
  const { container } = await render(
    <>
      <LevelEmblem level={5} size={32} />
      <LevelEmblem level={5} size={20} />
      <LevelEmblem level={6} size={64} />
      <LevelEmblem level={2.6} />
      <LevelEmblem level={0} />
    </>,
  );
  const medals = () => [...container.querySelectorAll("svg")];
  // Level 2.6 is shown as 3 and level 0 as 1, so odd input still gives a medal.
  expect(medals().map(({ textContent }) => textContent)).toEqual(["5", "5", "6", "3", "1"]);
  // Stars match the level, except that the 20 px medal and level 6 have none.
  const drawn = medals().map((medal) => medal.querySelectorAll(".sv-emblem__star").length);
  expect(drawn).toEqual([5, 0, 0, 3, 1]);
  expect(container.querySelectorAll(".sv-emblem__crown")).toHaveLength(1);

  // Gives the picture request time to fail before checking that all five medals are still there.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(medals()).toHaveLength(5);
});

test("a bar grows from where it stood, and never shrinks", async () => {
  const screen = await render(
    <>
      <LevelBar share={0.7} from={0.4} label="растёт" />
      <LevelBar share={0.7} from={0.9} label="стоит" />
    </>,
  );
  const bar = (name: string) => screen.getByRole("progressbar", { name }).element();
  expect(bar("растёт").getAttribute("aria-valuenow")).toBe("70");
  expect(bar("растёт").firstElementChild?.getAnimations()).toHaveLength(1);
  // Starting at 0.9 with a share of 0.7 would mean moving backwards, so no animation runs.
  expect(bar("стоит").firstElementChild?.getAnimations()).toHaveLength(0);
});

test("a requirement says what it counts, how far it has come, and who judges it", async () => {
  const requirement = { id: "2.clean", label: "Карточки «Чётко»", note: "На «Обычно»" };
  const screen = await render(
    <ul>
      <LevelRequirementItem
        requirement={{
          ...requirement,
          have: 2,
          need: 5,
          done: false,
          soon: false,
          selfReported: true,
        }}
      />
    </ul>,
  );
  const item = screen.getByRole("listitem");
  await expect.element(item).toHaveTextContent("На «Обычно» · по вашей оценке");
  await expect.element(item).toHaveTextContent("2 из 5");
});

// The last case shows that soon wins over minLevel, and that the text is still there with
// iconOnly.
test.each([
  [{ minLevel: 3, tier: true }, "Откроется на 3 уровне · Свободно"],
  [{ minLevel: 3 }, "Откроется на 3 уровне"],
  [{}, "Откроется позже"],
  [{ soon: true, minLevel: 3, iconOnly: true }, "Скоро"],
])("a lock with %o says %s", async (props, text) => {
  const { container } = await render(<LockLabel {...props} />);
  expect(container.textContent).toBe(text);
});
