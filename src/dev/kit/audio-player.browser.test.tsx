/*
 * Checks the audio player in a real browser with generated hums, so no sound files are needed. One
 * test covers length, keyboard seeking and the handover between two players, the other a source
 * that can't be decoded.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "../../ui/tokens.css";
import { AudioPlayer } from "../../voice/play/AudioPlayer";
import { hum } from "./hum";

test("a player tells its length, is moved by keys, and stops when another begins", async () => {
  const screen = await render(
    <>
      <AudioPlayer source={hum(65)} label="Первая" />
      <AudioPlayer source={hum(50)} label="Вторая" />
    </>,
  );
  const first = screen.getByRole("group", { name: "Первая" });
  const second = screen.getByRole("group", { name: "Вторая" });
  // 65 seconds read as 1:05.
  await expect.element(first).toHaveTextContent("1:05");

  first.getByRole("slider").element().focus();
  // Each arrow press moves by one second, so two from the start give 0:02.
  await userEvent.keyboard("{ArrowRight}{ArrowRight}");
  await expect.element(first).toHaveTextContent("0:02");
  expect(first.element().querySelector("audio")?.currentTime).toBe(2);

  await first.getByRole("button", { name: "Слушать" }).click();
  await expect.element(first.getByRole("button", { name: "Пауза" })).toBeVisible();
  // Nobody pauses the first player: starting the second must turn its button back to "Слушать".
  await second.getByRole("button", { name: "Слушать" }).click();
  await expect.element(first.getByRole("button", { name: "Слушать" })).toBeVisible();
});

test("a file that is no sound is reported", async () => {
  const onError = vi.fn();
  await render(<AudioPlayer source={new Blob(["слова"])} label="Запись" onError={onError} />);
  // The browser reports a bad source asynchronously, hence the polling.
  await expect.poll(() => onError).toHaveBeenCalled();
});
