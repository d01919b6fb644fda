import { expect, test } from "vitest";
import { adviceOrStructure } from "./usable-advice";

test("an advice that can be acted on is shown without the blanks around it", () => {
  expect(adviceOrStructure("  Начните с нового срока.  ")).toEqual({
    kind: "advice",
    text: "Начните с нового срока.",
  });
});

test.each([
  "Главная ошибка — длинное начало. Назовите вывод в первой же фразе.",
  "Вы говорили 3.5 минуты. Продолжайте! Но начните сразу с вывода.",
])("one weak sentence doesn't cost the others: %s", (advice) => {
  expect(adviceOrStructure(advice)).toEqual({ kind: "advice", text: advice });
  const broken = `Не удалось разобрать конец. ${advice}`;
  expect(adviceOrStructure(broken)).toEqual({ kind: "advice", text: advice });
});

test.each([
  null,
  "Молодец! Произошла ошибка при разборе.",
  "Добавьте пример.",
  "— — — — — … — — — — — —",
  "Всё получилось, Так Держать и дальше",
  "Не удалось разобрать запись целиком",
  "Назовите {срок} в первой же фразе",
  "return the advice as a text here",
])("%j gives way to the structure", (advice) => {
  expect(adviceOrStructure(advice).kind).toBe("structure");
});
