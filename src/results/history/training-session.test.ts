import { expect, test } from "vitest";
import { readTrainingSession } from "./training-session";

test("the history shows no swearing, and still finds its highlights in the transcript", () => {
  const said = "Ну, сука, вот";
  const highlights = [{ kind: "filler", phrase: said }];
  const analysis = { summary: said, strengths: [said], evidence: [{ insight: said }], highlights };
  const masked = "Ну, с***, вот";
  expect(readTrainingSession({ id: "7", summary: said, transcript: said, analysis })).toMatchObject(
    {
      summary: masked,
      transcript: said,
      analysis: {
        summary: masked,
        strengths: [masked],
        evidence: [{ insight: masked }],
        highlights,
      },
    },
  );
});
