/*
 * Shows a sheet that explains the recommendation: a lead when there is one, then a folded list of
 * the rules in their order, and a footer. It keeps no state, so the caller owns `open` and has to
 * change it in `onClose`.
 */
import { BoundText } from "../../ui/kit/BoundText";
import { Sheet } from "../../ui/sheet/Sheet";
import { TODAY_WHY_COPY, type TodayWhyModel } from "./why";
import "./TodayWhySheet.css";

interface TodayWhySheetProps {
  open: boolean;
  /**
   * An empty `lead` leaves out its paragraph. A rule that is `current` is marked twice, by
   * `aria-current` and by a visible word.
   */
  why: TodayWhyModel;
  onClose: () => void;
}

/** Why home recommends this, and by what rules it chooses. */
export const TodayWhySheet = ({ open, why, onClose }: TodayWhySheetProps) => (
  <Sheet open={open} title={TODAY_WHY_COPY.title} onClose={onClose}>
    <div className="sv-today-why">
      {why.lead && (
        <p>
          <BoundText text={why.lead} />
        </p>
      )}
      <details>
        <summary>{TODAY_WHY_COPY.orderTitle}</summary>
        <ol>
          {why.rules.map(({ id, title, detail, current }) => (
            <li key={id} aria-current={current || undefined}>
              <b>
                {title}
                {current && <em> {TODAY_WHY_COPY.now}</em>}
              </b>
              <span>{detail}</span>
            </li>
          ))}
        </ol>
        <p>{why.footer}</p>
      </details>
    </div>
  </Sheet>
);
