/*
 * Draws the live figures of the two voiced steps: a trace for how even the hum is, and a ladder
 * for the range. Both subscribe to the stores in measures, where soFar is the step's figure up to
 * now and null before there is one. Each sets that figure beside the best value handed in by the
 * caller. litRungs puts the current range and the record on the same scale.
 */
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { useStore } from "../../../core/store";
import { clamp } from "../../../core/util/clamp";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { classNames } from "../../../ui/class-names";
import { Card } from "../../../ui/kit/Card";
import { LEVER_MASCOT_ART } from "../../framework/art";
import { steadinessPath, TRACE_BOX } from "../measure/steadiness";
import { semitonesLabel, VOICE_WARMUP_COPY, wholeSemitones } from "../voice-warmup-copy";
import { type LiveProps, PitchLine } from "./Listening";
import "../../../ui/patterns/Stage.css";
import "./LiveCards.css";

interface LiveCardProps extends LiveProps {
  /** The best of the earlier days. */
  best: number | null;
}

/** The first even seconds beat any record. */
const RECORD_FROM_SEC = 0.4 * VOICE_STEP_SECONDS;

/** The hum as a line: inside the band it is even. */
export function SteadinessTrace({
  measures,
  isQuiet,
  best,
  elapsedSec,
}: LiveCardProps & { elapsedSec: number }) {
  const points = useStore(measures.trace);
  const steadiness = useStore(measures.soFar);
  // The band is half the height of the even zone: the rectangle runs from middle - band to middle
  // + band.
  const { width, height, middle, band } = TRACE_BOX;

  // The order is the priority: silence first, then the wait for a first figure, then a record.
  // With none of these it returns false and the status stays empty.
  function statusLine() {
    if (isQuiet) return VOICE_WARMUP_COPY.quiet;
    if (steadiness === null) return VOICE_WARMUP_COPY.listening.resonance;
    // Strictly better: with a best of 80, 80 is no record and 81 is one, provided the time gate is
    // passed. Without a best there is nothing to beat, so no record is announced.
    const isRecord = best !== null && steadiness > best && elapsedSec >= RECORD_FROM_SEC;
    return isRecord && <b className="sv-hum__record">Новый рекорд ровности!</b>;
  }

  return (
    <Card className="sv-live-card sv-hum">
      <div className="sv-stage">
        <p className="sv-live-card__figure">
          <b>{steadiness === null ? "—" : `${steadiness}%`}</b>{" "}
          {best === null ? "ровность" : `ровность · рекорд ${best}%`}
        </p>
        <p className="sv-warmup-live" role="status">
          {statusLine()}
        </p>
        <div className="sv-hum__trace">
          <svg viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none" aria-hidden="true">
            <rect y={middle - band} width={width} height={2 * band} />
            <path d={steadinessPath(points, elapsedSec)} />
          </svg>
        </div>
      </div>
    </Card>
  );
}

/**
 * Counted from 1, so a rung can be compared directly with a number of lit rungs, and 0 lights
 * none.
 */
const RUNGS = Array.from({ length: 12 }, (_, index) => index + 1);
/** The whole ladder is two octaves. */
const SEMITONES_PER_RUNG = 2;

/**
 * Whole rungs only: 9 semitones give floor(4.5) = 4, 1.9 give 0, and 30 give 15, which is cut to
 * 12. Null counts as 0.
 */
const litRungs = (range: number | null) =>
  clamp(Math.floor((range ?? 0) / SEMITONES_PER_RUNG), 0, RUNGS.length);

/** In percent of the ladder; rungs count from 1. */
const rungHeight = (rung: number) => 18 + 7 * (rung - 1);

/** The range so far as steps that the bird climbs. */
export function RangeLadder({ measures, isQuiet, best }: LiveCardProps) {
  const range = useStore(measures.soFar);
  const [count, word] = wholeSemitones(range ?? 0);
  const lit = litRungs(range);
  // 0 when there is no record or it is under 2 semitones. No rung is numbered 0, so none is
  // marked, though the foot still names a small record.
  const bestRung = litRungs(best);
  // The bird needs a rung to stand on, so it waits on the first while none is lit.
  const perch = Math.max(1, lit);
  // The middle of the rung's column: rung 1 gives about 4.2, rung 12 about 95.8. CSS takes
  // translate percentages from the moved element's own box, so the bird's span has to match the
  // ladder in size for these numbers to land on the rungs.
  const perchX = (100 * (perch - 0.5)) / RUNGS.length;

  return (
    <Card className="sv-live-card sv-pitch">
      <div className="sv-stage">
        <p className="sv-live-card__figure">
          <b>{count}</b> {word}
        </p>
        <PitchLine measures={measures} isQuiet={isQuiet} />
        <div className="sv-pitch__rungs" aria-hidden="true">
          {RUNGS.map((rung) => (
            <i
              key={rung}
              className={classNames(rung <= lit && "is-lit", rung === bestRung && "is-best")}
              style={{ height: `${rungHeight(rung)}%` }}
            />
          ))}
          <span
            className="sv-pitch__bird sv-goes-first"
            style={{ transform: `translate(${perchX}%, -${rungHeight(perch)}%)` }}
          >
            <img src={resolveArtFallback(LEVER_MASCOT_ART.ready)} alt="" width={64} height={64} />
          </span>
        </div>
      </div>
      <p className={classNames("sv-pitch__foot", bestRung > 0 && "has-best")}>
        {best !== null && <b>{`Рекорд — ${semitonesLabel(best)}. `}</b>}
        Полутон — самый маленький шаг между нотами
      </p>
    </Card>
  );
}
