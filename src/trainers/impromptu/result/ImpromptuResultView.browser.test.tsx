/*
 * Renders the result view in a browser and checks what a user can do with it: open and hide marks,
 * play pauses, open criteria, and see less inside a shared result. The tests share one transcript
 * and one analysis whose marks and pauses are chosen to hit edge cases. `show` mounts the view on
 * its own, and the last test also wraps it as details of a shared result.
 */
import type { ComponentProps } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { DEFAULT_SPEECH_MARKS_SETTINGS } from "../../../api/trainers/trainer-ui-settings";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { InResultDetails } from "../../../ui/kit/result-details";
import { analysisWith } from "../../../voice/testing";
import { ImpromptuResultView } from "./ImpromptuResultView";
import "../../../ui/tokens.css";
import "../../../ui/base.css";

const TRANSCRIPT = "Ну я за город. Там, наверное, театр.";
/**
 * Offsets come from the first occurrence in the transcript, with `end` exclusive: "Ну" is 0–2 and
 * "наверное" 20–28. The word must occur there, otherwise `indexOf` gives -1 and the mark points
 * nowhere.
 */
const marked = (kind: "filler" | "hedge", word: string) => {
  const start = TRANSCRIPT.indexOf(word);
  return { kind, start, end: start + word.length, source: "lexicon" as const };
};
/**
 * The figures agree with the transcript of seven words over 60 seconds. Reasons are left out so
 * that an opened criterion has to show its fallback text. One pause is long and near the start,
 * the other short and at the very end.
 */
const ANALYSIS = analysisWith({
  summary: "Позиция ясна.",
  strengths: ["Ясная позиция."],
  scoreReasons: undefined,
  speechMetrics: {
    wordCount: 7,
    durationSec: 60,
    wordsPerMinute: 7.2,
    paceSource: "transcript_recording_duration",
    marksVersion: "speech-marks-v1",
    marks: [marked("filler", "Ну"), marked("hedge", "наверное")],
    audioFeatures: {
      version: "audio-features-v1",
      source: "local-rms",
      captureDurationSec: 60,
      observedDurationSec: 60,
      audibleDurationSec: 50,
      interrupted: false,
      reliability: "measured",
      thresholdDbfs: -50,
      hysteresisDb: 6,
      minIntervalMs: 500,
      lowVolume: {
        count: 2,
        totalDurationSec: 4,
        longestDurationSec: 3.5,
        intervals: [
          { startSec: 1, durationSec: 3.5 },
          { startSec: 59.5, durationSec: 0.5 },
        ],
      },
    },
  },
});

/**
 * Each request is answered with 404, so the view has to stand on its props alone. `props` is
 * spread last and can override the defaults.
 */
async function show(props: Partial<ComponentProps<typeof ImpromptuResultView>> = {}) {
  fakeNetwork(() => 404);
  const onPlayFrom = vi.fn();
  const screen = await render(
    <ImpromptuResultView
      accessToken={signIn("anna")}
      result={{ sessionId: "7", transcript: TRANSCRIPT, analysis: ANALYSIS }}
      speechMarks={DEFAULT_SPEECH_MARKS_SETTINGS}
      quotas={null}
      comparison={null}
      canPlayRecording
      onPlayFrom={onPlayFrom}
      onOpenTrainer={vi.fn()}
      onOpenPractice={vi.fn()}
      {...props}
    />,
  );
  return { screen, onPlayFrom };
}

test("a mark says why it is there, and its group can be hidden", async () => {
  const { screen } = await show();
  await screen.getByRole("button", { name: "Слово-паразит: Ну" }).click();
  await expect
    .element(screen.getByText(/^«Ну» — /))
    .toHaveTextContent("«Ну» — Слово-паразит. Пустое слово");
  // Hiding one group takes away the filler mark, while the hedge belongs to another group and has
  // to stay.
  await screen.getByRole("button", { name: "Мешает слушать: 1" }).click();
  await expect
    .element(screen.getByRole("button", { name: "Слово-паразит: Ну" }))
    .not.toBeInTheDocument();
  await expect
    .element(screen.getByRole("button", { name: "Неуверенность: наверное" }))
    .toBeVisible();
});

test("a pause is heard with what comes before it", async () => {
  const { screen, onPlayFrom } = await show();
  const strip = screen.getByRole("group", { name: "Паузы на записи" });
  await strip.getByRole("button", { name: "Пауза 3,5 с на 0:01, долгая" }).click();
  // Playback is expected two seconds before the pause: 59.5 gives 57.5 below, while a pause at 1
  // would give -1 and is held at 0.
  expect(onPlayFrom).toHaveBeenLastCalledWith(0);
  const last = strip.getByRole("button", { name: "Пауза 0,5 с на 0:59" });
  await last.click();
  expect(onPlayFrom).toHaveBeenLastCalledWith(57.5);
  // Too short to be seen otherwise, and cut at the end of the recording.
  expect(last.element().getAttribute("style")).toBe("left: 99.17%; width: 0.83%;");
});

test("one criterion at a time tells its reason, the weakest first", async () => {
  const { screen } = await show();
  // A function, because the expanded row has to be looked up anew after each press.
  const open = () => screen.container.querySelector('[aria-expanded="true"]')?.textContent;
  expect(open()).toContain("Цель");
  await screen.getByRole("button", { name: /^Словарь/ }).click();
  expect(open()).toContain("Словарь");
  await expect.element(screen.getByText("В этом разборе нет объяснения балла.")).toBeVisible();
});

test("among the details of a shared result the score isn't told again", async () => {
  fakeNetwork(() => 404);
  const { screen } = await show();
  await expect.element(screen.getByRole("region", { name: "Общий балл" })).toBeVisible();
  // The first view leaves the page before the second is rendered, so its score region can't be
  // found by the later checks.
  await screen.unmount();
  const inside = await render(
    <InResultDetails value={true}>
      <ImpromptuResultView
        accessToken={signIn("anna")}
        result={{ sessionId: "8", transcript: "", analysis: analysisWith({}) }}
        speechMarks={DEFAULT_SPEECH_MARKS_SETTINGS}
        quotas={null}
        comparison={null}
        canPlayRecording={false}
        onPlayFrom={vi.fn()}
        onOpenTrainer={vi.fn()}
        onOpenPractice={vi.fn()}
      />
    </InResultDetails>,
  );
  await expect.element(inside.getByText(/^История выключена/)).toBeVisible();
  await expect.element(inside.getByRole("region", { name: "Общий балл" })).not.toBeInTheDocument();
  // Criteria are static inside the details, so no row may even be a control that expands.
  expect(inside.container.querySelector("[aria-expanded]")).toBeNull();
});
