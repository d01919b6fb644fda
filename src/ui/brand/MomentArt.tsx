import type { CSSProperties } from "react";
import { trainerArtSources } from "./art-sources";
import "./MomentArt.css";

/* Pictures for small moments. Those of the day screen and of the two voices move as their screens say. */

/** The day is stamped as counted. */
export const DayStampArt = () => (
  <Moment
    className="moment-stamp is-stamp"
    layers={{
      "/rituals/day-stamp-ink": "day-screen__ink moment-stamp__ink",
      "/rituals/day-stamp-base": "moment-stamp__base",
      "/rituals/day-stamp-move": "moment-stamp__move",
    }}
  />
);

export const ReminderBellArt = ({ size, delay = 0 }: { size: number; delay?: number }) => (
  <Moment
    className="moment-bell"
    style={{ width: size, height: size, "--bell-delay": `${delay}ms` } as CSSProperties}
    layers={{
      "/moments/remind-bell-base": "moment-bell__base",
      "/moments/remind-bell-move": "moment-bell__move",
    }}
  />
);

/** The first recording and the latest, as two waves. */
export const VoiceCompareArt = () => (
  <Moment
    className="voice-compare__hero"
    layers={{
      "/moments/voice-compare-glow": "voice-scene__glow",
      "/moments/voice-compare-base": "voice-scene__base",
      "/moments/voice-compare-move": "voice-scene__move",
    }}
  />
);

/** The second week begins; with `lift` its flame jumps once. */
export const WeekTwoArt = ({ size = 96, lift = false }: { size?: number; lift?: boolean }) => (
  <Moment
    className={lift ? "moment-week-two is-animated" : "moment-week-two"}
    style={{ width: size, height: size }}
    layers={{
      "/moments/week-two-base": "moment-week-two__base",
      "/moments/week-two-move": "moment-week-two__move",
    }}
  />
);

interface MomentProps {
  className: string;
  style?: CSSProperties;
  /** Paths with the class of each, from the bottom up. */
  layers: Record<string, string>;
}

const Moment = ({ className, style, layers }: MomentProps) => (
  <span className={`moment-art ${className}`} style={style} aria-hidden="true">
    {Object.entries(layers).map(([path, layer]) => (
      <img
        key={path}
        {...trainerArtSources(path)}
        className={`moment-art__layer ${layer}`}
        alt=""
        decoding="async"
        draggable={false}
      />
    ))}
  </span>
);
