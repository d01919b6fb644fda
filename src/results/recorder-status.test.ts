/*
 * Checks which fact wins when several hold at once, and how the recorder's error text is sorted.
 */
import { expect, test } from "vitest";
import { classifyMicError, recorderStatus } from "./recorder-status";

// `finishing` counts only together with `recording`: beside `uploading` alone it gives way to
// "sending". A finished blob in turn hides `starting`, and an error hides a running recording.
test.each([
  [
    { error: "unsupported", textAllowed: true },
    "denied: Запись недоступна. Можно ответить текстом",
  ],
  [
    { error: "denied", recording: true },
    "denied: Микрофон недоступен. Разрешите доступ в настройках",
  ],
  [{ recording: true, finishing: true }, "recording: Сохраняем запись. Ещё секунду"],
  [{ finishing: true, uploading: true, hasBlob: true }, "sending: Отправляем. Запись готова"],
  [{ hasBlob: true, starting: true }, "done: Запись готова. Сохранили на телефоне"],
  [{ secondTake: true }, "ready: Вторая попытка. Время пойдёт после нажатия"],
] as const)("the dial shows the most important of these facts: %j", (facts, line) => {
  const { state, status, detail } = recorderStatus(facts);
  expect(`${state}: ${status}. ${detail}`).toBe(line);
});

// The refusal is known by how its text begins, so the sentence after it doesn't matter.
test("a refused microphone is told from a broken recording", () => {
  const refused = "Не удалось включить микрофон. Можно продолжить без записи.";
  expect([refused, "Запись прервалась.", null].map(classifyMicError)).toEqual([
    "denied",
    "broken",
    null,
  ]);
});
