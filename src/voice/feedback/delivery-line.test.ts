import { expect, test } from "vitest";
import { deliveryLine, markCountsLine } from "./delivery-line";

test.each([
  [131.6, 4, 2, "132 слова в минуту · 4 «э-э» · 2 долгие паузы"],
  [0, 0, null, "0 «э-э»"],
  [null, null, 11, "11 долгих пауз"],
  [null, null, null, null],
])("a pace of %s, %s fillers and %s pauses read «%s»", (pace, fillers, longPauses, line) => {
  expect(deliveryLine({ wordsPerMinute: pace, fillers, longPauses })).toBe(line);
});

test("marks are summed up in a line", () => {
  const items = [
    { label: "Сильные места", count: 3 },
    { label: "Ослабляет", count: 0 },
    { label: "Мешает слушать", count: 2 },
  ];
  expect(markCountsLine(items)).toBe("Сильные места: 3 · Мешает слушать: 2");
  expect(markCountsLine(items.slice(1, 2))).toBe("Расшифровка записи");
});
