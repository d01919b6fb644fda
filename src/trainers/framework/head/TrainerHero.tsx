import type { TrainerKey } from "../../../core/trainer-key";
import { BoundText } from "../../../ui/kit/BoundText";
import { SkeletonBar } from "../../../ui/skeleton/pieces";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import "../../../ui/patterns/Stage.css";
import "./TrainerHero.css";

interface TrainerHeroProps {
  trainer: TrainerKey;
  /** Null while nobody knows it yet. */
  title: string | null;
  /** Picture path. */
  mascot: string | null;
}

/** The trainer's stage with its name. Its tile in the practice tab flies here and back. */
export const TrainerHero = ({ trainer, title, mascot }: TrainerHeroProps) => (
  <div
    className={`sv-trainer-hero sv-trainer-hero--${TRAINER_HUE[trainer]}`}
    data-trainer-hero={trainer}
  >
    <span className="sv-trainer-hero__bg sv-stage sv-stage-side" aria-hidden="true" />
    <h1 className={hasLongWord(title) ? "is-long" : undefined}>
      {title === null ? <SkeletonBar width="8em" height={26} /> : <BoundText text={title} />}
    </h1>
    {mascot && (
      <img
        className="sv-trainer-hero__mascot"
        src={mascot}
        alt=""
        width={84}
        height={84}
        draggable={false}
      />
    )}
  </div>
);

/** "Самопрезентация" has to fit beside the mascot. */
const hasLongWord = (title: string | null) => /\S{13}/.test(title ?? "");
