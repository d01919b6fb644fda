/*
 * Draws the speaker's criteria from the latest profile, as a radar when the set is complete and as
 * a plain list when it is not. A note beneath explains the target line and names the best growth
 * where there is one. Without a profile a single sentence says when the skills will appear.
 */
import { CRITERION_KEYS, type CriterionScores } from "../../../api/schemas/criteria";
import { TARGET_SCORE } from "../../../api/trainers/trainer-constants";
import { signedDeltaText } from "../../../core/numbers-ru";
import { SpeakerProfileRadar } from "../../../results/SpeakerProfileRadar";
import { classNames } from "../../../ui/class-names";
import type { CriteriaProfile } from "../../history/criteria-profile";
import { bestGrowthText, deltaClass } from "./skills";

/** All five criteria as a radar; fewer of them as a list. */
export function CriteriaRadarCard({ profile }: { profile: CriteriaProfile | null }) {
  if (!profile) return <p className="sv-small">Навыки появятся после первого разбора с AI.</p>;
  const { criteria } = profile;
  const isWhole = criteria.length === CRITERION_KEYS.length;
  // Makes an object from criterion key to value. The cast to full scores in the radar holds only
  // because it is drawn when no criterion is missing.
  const byKey = (field: "score" | "delta") =>
    Object.fromEntries(criteria.map((criterion) => [criterion.key, criterion[field]]));
  // The target is mentioned only beside the radar, since the list draws no such line. With neither
  // sentence the text is empty and its paragraph is left out.
  const fine = [isWhole && `Пунктир — «В цели»: ${TARGET_SCORE} и выше.`, bestGrowthText(profile)]
    .filter(Boolean)
    .join(" ");

  return (
    <div className="sv-hub-stack">
      {isWhole ? (
        <SpeakerProfileRadar
          scores={byKey("score") as CriterionScores}
          deltas={byKey("delta")}
          weakest={criteria.filter(({ weakest }) => weakest).map(({ key }) => key)}
          goal={TARGET_SCORE}
          size={220}
          legend={false}
          values
        />
      ) : (
        <ul className="sv-skills">
          {criteria.map(({ key, label, score, delta, weakest }) => (
            <li key={key} className={classNames("sv-skill", weakest && "is-weak")}>
              <span style={{ gridColumn: "span 2" }}>{label}</span>
              <b>{score}</b>
              <small className={deltaClass(delta)}>{signedDeltaText(delta)}</small>
            </li>
          ))}
        </ul>
      )}
      {fine && <p className="sv-hub-fine">{fine}</p>}
    </div>
  );
}
