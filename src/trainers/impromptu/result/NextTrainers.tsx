/*
 * Draws the suggestions of `impromptuNextTrainers` as rows that open a trainer, followed by a link
 * to the whole practice list. Each row joins three sources: a name from the start-now config or a
 * local constant, a quota line from the usage counters, and the reason that came with the
 * suggestion. Which trainers appear, and in what order, is decided outside this component.
 */
import type { CriterionScores } from "../../../api/schemas/criteria";
import type { NextFocusTrainerId } from "../../../api/trainers/trainer-constants";
import type { UsageCounters } from "../../../api/trainers/usage";
import { Row } from "../../../ui/kit/Row";
import { useStartNowConfig } from "../../../ui/state/trainers/start-now";
import { practiceActionById } from "../../../ui/trainer-names";
import { quotaOutLine, quotaState } from "../../framework/quota";
import { NEXT_TRAINER_COUNTERS } from "../copy";
import { impromptuNextTrainers } from "./next-trainers";

interface NextTrainersProps {
  accessToken: string;
  scores: CriterionScores;
  fillersPer100: number | null;
  manyFillers: number;
  quotas: UsageCounters | null;
  onOpen: (id: NextFocusTrainerId) => void;
  onOpenPractice: () => void;
}

/**
 * Takes the place of the `practiceActionById` lookup for the id `trainer_research`, so this row
 * doesn't depend on the config.
 */
const RESEARCH = {
  title: "Экспромт: «Изучить тему»",
  description: "Найти факт и пример перед речью",
};

/** Where to go on from here, and why there. */
export function NextTrainers(props: NextTrainersProps) {
  const { scores, fillersPer100, manyFillers, quotas, onOpen, onOpenPractice } = props;
  const { config } = useStartNowConfig(props.accessToken);

  // Finds the counter that belongs to the trainer and words its state. While `quotas` is null the
  // line is empty and the row leaves it out. The line only informs: the row can be pressed
  // whatever it says.
  function outLineOf(id: NextFocusTrainerId): string {
    const counter = NEXT_TRAINER_COUNTERS[id];
    return quotas ? quotaOutLine(quotaState(counter, quotas.counters[counter])) : "";
  }

  return (
    <>
      <div className="sv-rows">
        {impromptuNextTrainers(scores, fillersPer100, manyFillers).map(({ id, reason }) => {
          const named = id === "trainer_research" ? RESEARCH : practiceActionById(id, config);
          const outLine = outLineOf(id);
          return (
            <Row
              key={id}
              title={named.title}
              subtitle={
                <span className="sv-next-trainer">
                  {outLine && <b>{outLine}</b>}
                  {named.description && <span>{named.description}</span>}
                  <span>{reason}</span>
                </span>
              }
              haptic={false}
              onClick={() => onOpen(id)}
            />
          );
        })}
      </div>
      <button type="button" className="sv-link" onClick={onOpenPractice}>
        Все тренажёры
      </button>
    </>
  );
}
