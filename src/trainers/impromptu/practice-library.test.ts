/*
 * Pins both forms of the topic library: with `onTopic` a press yields the pressed topic, with
 * `onSection` only its section.
 */
import { expect, test } from "vitest";
import { impromptuPracticeLibrary } from "./practice-library";

test("a press in the library chooses a topic, or only its section", () => {
  const forPractice = impromptuPracticeLibrary(true, { onTopic: ({ title }) => title });
  const [group] = forPractice.groups;
  const [item] = group?.items ?? [];
  expect(forPractice.intro).toBe("614 тем в 19 разделах. Выберите конкретную тему.");
  expect(group && item && forPractice.onPick(group, item)).toEqual({ note: item?.label });

  const forGame = impromptuPracticeLibrary(false, { onSection: ({ id }) => id });
  expect(forGame.intro).toBe(
    "463 темы в 10 разделах. Тема выпадает на «Крутить»; раздел можно выбрать здесь.",
  );
  // The game list is built without research sections, so no label may carry their suffix.
  expect(forGame.groups.map(({ label }) => label)).not.toContain("Психология · изучить");
});
