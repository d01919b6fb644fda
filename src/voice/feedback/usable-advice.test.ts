import { expect, test } from "vitest";
import { adviceOrStructure } from "./usable-advice";

test("an advice that can be acted on is shown without the blanks around it", () => {
  expect(adviceOrStructure("  Начните с нового срока.  ")).toEqual({
    kind: "advice",
    text: "Начните с нового срока.",
  });
});

test.each([
  null,
  "Добавьте пример.",
  "— — — — — … — — — — — —",
  "Всё получилось, Так Держать и дальше",
  "Не удалось разобрать запись целиком",
  "Назовите {срок} в первой же фразе",
  "return the advice as a text here",
])("%j gives way to the structure", (advice) => {
  expect(adviceOrStructure(advice).kind).toBe("structure");
});
