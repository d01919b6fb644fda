/*
 * Draws the stations of a path as an ordered list of cards, with a picture, a title and lines
 * supplied by the caller. One station may be singled out as current, and the guide picture, the
 * `currentArt` ref and the `aria-current` mark all follow that one choice.
 */
import type { CSSProperties, ReactNode, Ref } from "react";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import type { PathStation } from "./path";
import "../../ui/kit/Card.css";
import "./PathStations.css";

interface PathStationsProps {
  stations: readonly PathStation[];
  /** What stands under a station's title. */
  lines: (station: PathStation) => ReactNode;
  /** Lights the first station that is not done. */
  marksCurrent?: boolean;
  /** A figure beside the current station. */
  guide?: string;
  /** Gets the current station's picture. */
  currentArt?: Ref<HTMLImageElement>;
}

export function PathStations(props: PathStationsProps) {
  const { stations, lines, marksCurrent = true, guide, currentArt } = props;
  // Done flags of true, false, true make the second station current. With all of them done, or
  // with `marksCurrent` off, this is undefined: no row matches, the guide isn't drawn and the ref
  // isn't attached. Rows are compared by identity, so `current` has to come from this same array.
  const current = marksCurrent ? stations.find(({ done }) => !done) : undefined;
  // `--i` hands the row's index, from 0, to the stylesheet.
  return (
    <ol className="sv-card sv-card-raised sv-stations">
      {stations.map((station, index) => (
        <li
          key={station.key}
          className={classNames(station.done && "is-done", station.chosen && "is-chosen")}
          style={{ "--i": index } as CSSProperties}
          aria-current={station === current ? "step" : undefined}
        >
          <span className="sv-stations__art">
            <img
              ref={station === current ? currentArt : undefined}
              src={station.art}
              alt=""
              width={52}
              height={52}
            />
            {station.done && <Icon name="check" size={14} />}
            {guide && station === current && (
              <img className="sv-stations__guide" src={guide} alt="" width={36} height={36} />
            )}
          </span>
          <span className="sv-stations__text">
            <b>
              <BoundText text={station.title} />
            </b>
            {lines(station)}
          </span>
        </li>
      ))}
    </ol>
  );
}
