/*
 * Checks in a real browser, where boxes have sizes, that the reply stays visible when the
 * subtitles shrink.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { Subtitles } from "./Subtitles";
import "./MentorVoiceSession.css";

test("the mentor's question stays in view when a field takes the room below it", async () => {
  const lineOf = (role: "user" | "assistant", text: string) => ({
    id: role,
    role,
    text,
    textOnly: false,
  });
  // Repeated so that the user's line alone can overfill the low room.
  const said = "Завтра созвон, и я снова буду молчать до самого конца. ".repeat(6);
  const messages = [lineOf("user", said), lineOf("assistant", "Какой будет первая фраза?")];
  const room = (height: number) => (
    <div style={{ display: "flex", flexDirection: "column", height }}>
      <Subtitles messages={messages} />
    </div>
  );
  const screen = await render(room(600));
  // The messages stay the same, so it is the change of height, not a new line, that has to cause
  // the scrolling.
  await screen.rerender(room(140));
  const question = screen.getByText("Какой будет первая фраза?").element();
  const box = screen.getByRole("region", { name: "Субтитры" }).element();
  // A ResizeObserver reports after layout, so the position may be right only a moment later.
  await vi.waitFor(() =>
    expect(question.getBoundingClientRect().bottom).toBeLessThanOrEqual(
      box.getBoundingClientRect().bottom,
    ),
  );
});
