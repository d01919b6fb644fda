/*
 * Shows a locked row for each feature that practice will open later, and nothing at all if there
 * is none. unlockKeys decides which rows appear and in what order; the component only adds the
 * texts, with a closing line that depends on the wording.
 */
import { Icon } from "../../ui/icons/Icon";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "./copy";
import "./FirstWeekUnlocks.css";

/** What opens after some practice, as far as it is on. */
export type Unlocks = Readonly<Record<"league" | "year" | "trials" | "weekly", boolean>>;

/**
 * The weekly row fills in when neither league nor year is there. With league and weekly on the
 * result is ["league"]; with trials and weekly it is ["trials", "weekly"]. The order comes from
 * the fixed list and not from the object passed in.
 */
export function unlockKeys({ league, year, trials, weekly }: Unlocks): (keyof Unlocks)[] {
  const shown = { league, year, trials, weekly: weekly && !league && !year };
  return (["league", "year", "trials", "weekly"] as const).filter((key) => shown[key]);
}

export function FirstWeekUnlocks({ unlocks, d2 }: { unlocks: Unlocks; d2: boolean }) {
  const keys = unlockKeys(unlocks);
  // Without this an empty section would still show its heading and closing line.
  if (keys.length === 0) return null;
  return (
    <section className="sv-week-unlocks">
      <h3>{FIRST_WEEK_COPY.unlockTitle}</h3>
      <ul data-count={keys.length}>
        {keys.map((key) => (
          <li key={key}>
            <Icon name="lock" size={16} />
            <b>{FIRST_WEEK_COPY.unlocks[key].title}</b>
            <small>{FIRST_WEEK_COPY.unlocks[key].when}</small>
          </li>
        ))}
      </ul>
      <p>{(d2 ? FIRST_WEEK_D2_COPY : FIRST_WEEK_COPY).unlockFoot}</p>
    </section>
  );
}
