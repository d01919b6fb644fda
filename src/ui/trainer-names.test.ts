/*
 * Checks which names the trainers end up with, from the server's settings to the text on the
 * screen. Today's names must survive missing and outdated input, and new ones must come through
 * typeset.
 */
import { expect, test } from "vitest";
import { BASE_TRAINER_KEYS, parseStartNowConfig } from "../api/trainers/start-now";
import { homeTrainerSubtitle, homeTrainerTitle, practiceActionById } from "./trainer-names";

test("without a word from the server, or with its old ones, the trainers have today's names", () => {
  expect(BASE_TRAINER_KEYS.map((id) => practiceActionById(id, undefined))).toEqual([
    { id: "tongue", title: "Дикция", description: "Скороговорки от простых к сложным" },
    { id: "trainer", title: "Экспромт", description: "Минута на случайную тему" },
    { id: "diagnosis", title: "Самопрезентация", description: "Минута о себе и разбор" },
    { id: "situation", title: "Убеждение", description: "Отстоять позицию в разговоре" },
    { id: "speech", title: "Выступление", description: "Структура речи и репетиция" },
  ]);
  // Typesetting first turns the е into ё, and only then does the text match the list of outdated
  // titles.
  expect(homeTrainerTitle("tongue", "Тренажер дикции")).toBe("Дикция");
  // This trainer isn't among the base ones, so the general name is given.
  expect(practiceActionById("retell", undefined).title).toBe("Практика");
});

test("a new name is taken over and typeset", () => {
  const config = { actions: [{ id: "trainer", label: ' Игра "Минута" - каждый день ' }] };
  expect(practiceActionById("trainer", config).title).toBe("Игра «Минута» — каждый день");
  // The old word counts only as a whole word: the longer form passes, the bare one in the next
  // line falls back.
  expect(homeTrainerSubtitle("speech", "Тренируйся с суфлёром")).toBe("Тренируйся с суфлёром");
  expect(homeTrainerSubtitle("speech", "Тренируй речь")).toBe("Структура речи и репетиция");
});

test("later entries for a trainer change only what they name", () => {
  // The unknown trainer and the null add nothing. The two entries for `speech` are merged: the
  // colour of the first stays, the label of the second is added, and the result is enabled.
  const { actions } = parseStartNowConfig({
    actions: [
      { id: "retell", label: "Пересказ" },
      { id: "speech", enabled: false, palette: "custom", paletteColor: "#ABC", coverUrl: "x:y" },
      { id: "speech", label: "Речь" },
      { id: "tongue", palette: "custom", paletteColor: "red" },
      null,
    ],
  });
  expect(actions.map(({ id }) => id)).toEqual(BASE_TRAINER_KEYS);
  expect(actions.at(-1)).toMatchObject({
    title: "Речь",
    enabled: true,
    palette: "custom",
    paletteColor: "#aabbcc",
    coverUrl: null,
  });
  // "red" isn't taken as a colour, so the custom palette is given up with it.
  expect(actions[0]).toMatchObject({ palette: "white", paletteColor: null });
});
