import { Icon } from "../../ui/icons/Icon";
import { HOME_V3_BLOCK_COPY } from "./copy";
import type { QuestStep } from "./quest";
import "./QuestStepsList.css";

/** How far the training of the day has come. */
export const QuestStepsList = ({ steps }: { steps: QuestStep[] }) => (
  <ol className="sv-quest-steps" aria-label={HOME_V3_BLOCK_COPY.questStepsLabel}>
    {steps.map(({ key, name, state }, index) => (
      <li key={key} className={`is-${state}`} aria-current={state === "now" ? "step" : undefined}>
        <i aria-hidden="true">{state === "done" ? <Icon name="check" size={14} /> : index + 1}</i>
        {name}
        {state === "done" && (
          <span className="sv-sr-only">, {HOME_V3_BLOCK_COPY.questDone.toLowerCase()}</span>
        )}
      </li>
    ))}
  </ol>
);
