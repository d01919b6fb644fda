/*
 * Shows one requirement as its label, small print, count and a thin bar; one that doesn't count
 * yet gets no bar.
 */
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import type { LevelRequirement } from "./api";
import { LevelBar } from "./LevelBar";
import "./LevelRequirementItem.css";
import { LEVELS_COPY, requirementCountText } from "./texts";

/** One thing that the next level asks for, in a list. */
export function LevelRequirementItem({ requirement }: { requirement: LevelRequirement }) {
  // The schema in ./api keeps `need` above 0 and `have` at most `need`, so the share below stays
  // within 0 and 1: 1 of 4 gives 0.25.
  const { label, note, have, need, done, soon, selfReported } = requirement;
  // A null note or a false flag is dropped here; if both are, the text is empty and no small print
  // is rendered.
  const small = [note, selfReported && LEVELS_COPY.selfReported].filter(Boolean).join(" · ");
  return (
    <li className={classNames("sv-level-requirement", done && "is-done", soon && "is-soon")}>
      <span className="sv-level-requirement__text">
        {label}
        {small && (
          <small>
            <BoundText text={small} />
          </small>
        )}
      </span>
      <span className="sv-level-requirement__count">
        {done && <Icon name="check" size={14} />}
        {requirementCountText(requirement)}
      </span>
      {!soon && <LevelBar thin share={have / need} label={label} />}
    </li>
  );
}
