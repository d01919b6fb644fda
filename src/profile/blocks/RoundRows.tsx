import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import { RoundSelfRating } from "../../results/rating/RoundSelfRating";
import { formatRoundDate, roundTopicTitle } from "../../trainers/framework/round-history";
import { Row } from "../../ui/kit/Row";

/** Past rounds that lead nowhere, each with how it felt. */
export const RoundRows = ({ rounds }: { rounds: readonly TrainerRoundRecord[] }) => (
  <div className="sv-rows">
    {rounds.map((round) => (
      <Row
        key={round.id}
        title={roundTopicTitle(round)}
        subtitle={formatRoundDate(round.completedAt)}
        trailing={
          round.selfRating === null ? (
            "Без самооценки"
          ) : (
            <span>
              Самооценка: {round.selfRating} из 5
              <span aria-hidden="true">
                <RoundSelfRating value={round.selfRating} readOnly size={16} />
              </span>
            </span>
          )
        }
      />
    ))}
  </div>
);
