/*
 * Shows the result of the first take: one large figure, the other figures in a line, a quote or
 * summary, and a tip. Everything is derived from the take that useShownTake returns; until there
 * is one, a skeleton stands in and the main action is disabled. If an award was just shown and
 * motion is on, the rect left by that screen is kept from the first render, and Badge flies the
 * award from there to its place in the header.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { inQuotes } from "../../core/quotes";
import { markFlight } from "../../ui/boot/mark-flight";
import { achievementArtPath, mascotLayerSources } from "../../ui/brand/achievement-art";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { takeScreenHandoffOnce } from "../../ui/kit/screen-handoff";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { shownTranscript } from "../../voice/marks/resolve";
import { ListenLink, RESULT_TITLE, TipBand } from "../first-take/ResultPieces";
import { type FirstTakeStat, firstTakeResultV11 } from "../first-take/result-lines";
import { type ResultScreenProps, useShownTake } from "../first-take/use-shown-take";
import { CountUp } from "../shared/CountUp";
import type { FirstReward } from "../shared/first-progress";
import type { FirstRunPlatform } from "../shared/run-platform";
import { useMainAction } from "../shared/use-main-button";
import { WELCOME_MASCOT } from "../shared/WelcomeStage";
import { wowQuote } from "./wow-quote";
import "../../ui/patterns/Stage.css";
import "./WowResult.css";

const RESULT_COUNT_MS = 600;
const RESULT_FLIGHT_MS = 440;

/**
 * The null for pace keeps it out of the line of smaller figures, because resultLine filters out
 * keys without a short name. Fillers with the value 3 and pauses with 2 give "э-э: 3 · паузы: 2";
 * if nothing is left, the line is null and its paragraph is not drawn.
 */
const SHORT_NAMES = { pace: null, fillers: "э-э", pauses: "паузы" };

/** The figures beside the main one. */
export const resultLine = (stats: readonly FirstTakeStat[], main?: FirstTakeStat) =>
  stats
    .filter((stat) => stat !== main && SHORT_NAMES[stat.key])
    .map(({ key, value }) => `${SHORT_NAMES[key]}: ${value}`)
    .join(" · ") || null;

interface WowResultProps extends ResultScreenProps {
  platform: FirstRunPlatform;
  still: boolean;
  reward: FirstReward | null;
}

export function WowResult(props: WowResultProps) {
  const { platform, still, reward, localFeatures, canPlay, onPlay, onContinue } = props;
  const take = useShownTake(props);
  // Stays empty while there is no take, and the rest of the screen checks it before drawing any
  // figures.
  const view = take && firstTakeResultV11({ ...take, localFeatures });
  const action = useMainAction(platform, { text: "Дальше", disabled: !view, onClick: onContinue });
  // Read in a state initializer, so later renders keep the same starting rect and the flight is
  // not begun anew. The handoff is taken in any case, but its rect is kept only with a reward and
  // with motion on; the dusk layer depends on the same value.
  const [flownFrom] = useState(() => {
    const handoff = takeScreenHandoffOnce();
    return reward && !still ? handoff?.rect : undefined;
  });

  // The pace where there is one, else the fillers.
  const main = view?.stats[0];
  // The label may hold two parts: "A · B" gives the unit A and the tempo B. A label without the
  // separator is all unit, and the tempo is left out.
  const [unit, tempo] = main?.label.split(" · ") ?? [];
  const line = view && resultLine(view.stats, main);
  // When no quote comes back, the summary is shown in its place, and with neither the block is not
  // drawn.
  const quote =
    take && wowQuote(shownTranscript(take.analysis, take.transcript), view?.tip ?? null);

  return (
    <DetailFrame className="sv-wow-result" hue="speech-analysis" action={action}>
      {flownFrom && <i className="sv-wow-result__dusk" />}
      <header className="sv-wow-result__head">
        <h1 className="sv-title" tabIndex={-1}>
          {RESULT_TITLE}
        </h1>
        {reward && <Badge reward={reward} from={flownFrom} />}
      </header>
      {view && main ? (
        <div className="sv-card sv-card-raised sv-first-result">
          <div className="sv-stage sv-stage-side sv-wow-result__figure">
            <b>
              <CountUp value={main.value} still={still} durationMs={RESULT_COUNT_MS} />
            </b>
            <p>
              {unit} {tempo && <b>{tempo}</b>}
            </p>
            <img src={WELCOME_MASCOT} alt="" />
          </div>
          {line && <p className="sv-wow-result__line">{line}</p>}
          {(quote || view.summary) && (
            <div className="sv-first-result__words">
              {quote ? <p className="sv-quote">{inQuotes(quote)}</p> : <p>{view.summary}</p>}
            </div>
          )}
          <TipBand tip={view.tip} />
        </div>
      ) : (
        <SkeletonCard variant="card" />
      )}
      {view && canPlay && <ListenLink onPlay={onPlay} />}
    </DetailFrame>
  );
}

/** The award, which flies to its corner from where the ceremony showed it. */
function Badge({ reward, from }: { reward: FirstReward; from?: DOMRect }) {
  const badge = useRef<HTMLImageElement>(null);
  // Starts with the layered hero picture where the code has one. If that picture fails to load,
  // onError clears it and the image falls back to the plain award art.
  const [hero, setHero] = useState(() => mascotLayerSources(reward.code)?.hero);

  // A layout effect, so the animation is in place before the first paint; otherwise the badge
  // would be seen in its corner for a moment and then jump away. Without a starting rect, or when
  // markFlight gives no flight, the badge just stands there.
  useLayoutEffect(() => {
    const flight = from && badge.current && markFlight(badge.current.getBoundingClientRect(), from);
    if (!flight || !badge.current) return undefined;
    // The easing comes from the style sheet. A custom property can be read with spaces around it,
    // hence the trim, and if it is not defined "ease-out" is used, since animate() throws on an
    // empty easing.
    const spring = getComputedStyle(badge.current).getPropertyValue("--sv-ease-spring").trim();
    // The badge already stands at its end point, so the flight runs from an offset back to "none".
    // A flight with x -120, y 300 and scale 4 starts 120 px to the left, 300 px lower and four
    // times as large.
    const transform = [`translate(${flight.x}px, ${flight.y}px) scale(${flight.scale})`, "none"];
    const animation = badge.current.animate(
      { transform },
      { duration: RESULT_FLIGHT_MS, easing: spring || "ease-out", fill: "backwards" },
    );
    // Cancelling on unmount or on a new rect puts the badge back to its own styles, so two flights
    // do not run on it together.
    return () => animation.cancel();
  }, [from]);

  return (
    <img
      ref={badge}
      src={hero ?? achievementArtPath(reward.code)}
      alt={`Награда: ${reward.title}`}
      width={44}
      height={44}
      onError={() => setHero(undefined)}
    />
  );
}
