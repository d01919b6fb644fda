/*
 * Draws the third look of a result in its "b" variant, with an analysis, a transcript and a
 * recording but no session id.
 */
import { ResultV3 } from "../../../results/result-v3/ResultV3";
import { NEAR, recording, TRANSCRIPT } from "../analyses";
import type { ResultCases } from "../result-case";

export default {
  "third-cards": {
    title: "Третий вид для тех, кто видел уже несколько результатов",
    // `recording()` is called inside `draw`, so it runs again with each drawing.
    draw: () => (
      <ResultV3
        hue="persuasion"
        trainer="situation"
        heading="Разбор готов"
        analysis={NEAR}
        sessionId={null}
        transcript={TRANSCRIPT}
        recording={recording()}
        animate
        analysisMs={4240}
        variant="b"
      />
    ),
  },
} satisfies ResultCases;
