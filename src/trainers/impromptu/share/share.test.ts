/*
 * Checks the names of saved recordings, the ids that a challenge link accepts and the figures that
 * a shared result carries.
 */
import { expect, test } from "vitest";
import { findTopic } from "../topics";
import { buildChallengeLink } from "./challenge";
import { recordingFile } from "./save-recording";
import { impromptuShareItem } from "./share-item";

// The second type carries a codec, so an exact comparison would fail here; the empty one has to
// reach the fallback.
test.each([
  ["audio/mp4", "sanvel-exprompt.m4a"],
  ["audio/ogg;codecs=opus", "sanvel-exprompt.ogg"],
  ["audio/webm", "sanvel-exprompt.webm"],
  ["", "sanvel-exprompt.webm"],
])("a recording of %o is saved as %s", (type, name) => {
  expect(recordingFile(new Blob(["…"], { type })).name).toBe(name);
});

test("friends get the topic, and of the result its figures alone", () => {
  // Spaces around an id are dropped, while an id with a dot gives no link at all.
  expect(buildChallengeLink(" cuff_general_01 ")).toContain("startapp=challenge_cuff_general_01");
  expect(buildChallengeLink("cuff.general")).toBeNull();

  const topic = findTopic("cuff_general_01");
  if (!topic) throw new Error("the first topic is gone");
  const { item } = impromptuShareItem("result", { topic, speakElapsed: 41.7, score: 64 });
  expect(item).toEqual({
    kind: "result",
    id: "trainer",
    title: topic.title,
    topic: "cuff_general_01",
    duration: 41,
    score: 64,
  });
  // 0.4 seconds are cut to 0, below the least duration of 1, so the field is left out; 41.7 above
  // became 41.
  const silent = impromptuShareItem("result", { topic, speakElapsed: 0.4, score: null });
  expect(silent.item).not.toHaveProperty("duration");
});
