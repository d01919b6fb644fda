import type { FocusFeedback } from "../../voice/feedback/focus-feedback";
import { RESULT_CRITERION_LABELS } from "./criterion-labels";
import { PointCard } from "./PointCard";
import type { ListenMoment } from "./props";

interface MainPointProps {
  focus: FocusFeedback;
  listen?: ListenMoment | null;
}

/** The one thing to do better next time, as the unified layout shows it. */
export const MainPointBlock = ({
  focus: { metric, title, quote, note, doIt },
  listen,
}: MainPointProps) => (
  <PointCard
    kicker={metric ? "Главная точка роста" : "Главное сейчас"}
    metric={metric && { label: RESULT_CRITERION_LABELS[metric.key], value: metric.value }}
    title={title}
    quote={quote}
    listen={listen}
    advice={doIt}
    note={note}
  />
);
