import { classNames } from "../../../ui/class-names";
import type { ImpromptuSession } from "../session/session";
import "./TopicWheel.css";

/** The titles that pass by until one of them is drawn. Whatever moves them takes hold of the strip. */
export function TopicWheel({ spin }: Pick<ImpromptuSession, "spin">) {
  const { strip, winner, stripRef, isLanded } = spin;
  return (
    <span className={classNames("sv-topic-wheel", isLanded && "is-landed")} aria-hidden="true">
      {strip.length === 0 ? (
        <span className="sv-topic-wheel__wait">Выбираем тему…</span>
      ) : (
        <span ref={stripRef} className="sv-topic-wheel__strip">
          {strip.map((title, index) => (
            <span
              // biome-ignore lint/suspicious/noArrayIndexKey: a title may pass by several times
              key={index}
              className={index === winner ? "is-winner" : undefined}
            >
              <b>{title}</b>
            </span>
          ))}
        </span>
      )}
    </span>
  );
}
