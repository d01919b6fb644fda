/*
 * Draws the speaker's radar three times in one case, so that its forms can be compared side by
 * side.
 */
import { SpeakerProfileRadar } from "../../../results/SpeakerProfileRadar";
import { LOW, NEAR } from "../analyses";
import type { ResultCases } from "../result-case";

export default {
  radar: {
    title: "Профиль спикера",
    // The first takes the radar's own defaults. The second adds a goal, a weakest criterion and
    // deltas that rise, fall and stay at 0. The third puts a 100 and a 0 into one figure.
    draw: () => (
      <div style={{ display: "grid", gap: 16 }}>
        <div className="sv-card">
          <SpeakerProfileRadar scores={NEAR.scores} />
        </div>
        <div className="sv-card">
          <SpeakerProfileRadar
            scores={NEAR.scores}
            size={220}
            legend={false}
            values
            goal={70}
            deltas={{ goalFit: 0, clarity: 6, structure: -4, specificity: 12 }}
            weakest={["specificity"]}
          />
        </div>
        <div className="sv-card">
          <SpeakerProfileRadar
            scores={{ ...LOW.scores, clarity: 100, vocabulary: 0 }}
            legend={false}
            values
          />
        </div>
      </div>
    ),
  },
} satisfies ResultCases;
