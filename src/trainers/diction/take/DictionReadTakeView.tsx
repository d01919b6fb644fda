/*
 * Draws the reading, recording and rating steps under a card, following the stage that useReadTake
 * reports. The same flow object feeds the repetition counter, the player, the rating group and the
 * foot, so this view keeps no state of its own. In free use the rating question is left out. The
 * example button can also be drawn inside the card through a portal, while its state stays with
 * this view.
 */
import { createPortal } from "react-dom";
import { DICTION_RATING_LABELS } from "../../../api/schemas/diction";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { useBrandIcons } from "../../../ui/switches/switches";
import { LiveMicBars } from "../../framework/round/LiveMicBars";
import { DictionFormatSwitch } from "../card/CardFace";
import type { ReadingFormat } from "../deck/deck-state";
import type { DictionCard } from "../diction-card";
import type { TempoId } from "../diction-modes";
import { timesLabel } from "../diction-round";
import { RatingAnswer, RatingGroup } from "./RatingViews";
import { ReadTakeFoot } from "./ReadTakeFoot";
import { TakeTrouble } from "./TakeControls";
import { ExampleButton, TakePlayer } from "./TakePlayer";
import { TempoChip } from "./TempoControls";
import { TAKE_COPY } from "./take-copy";
import { usePrivacyNote } from "./use-card-take";
import { type ReadTake, type ReadTakeOptions, useReadTake } from "./use-read-take";
import type { RatingResult } from "./use-self-rating";

interface DictionReadTakeViewProps extends ReadTakeOptions {
  showsParts: boolean;
  onFormat: (format: ReadingFormat) => void;
  /**
   * The tempo chip needs both this and a tempo; with either one absent it is not drawn.
   */
  onTempoChange?: (tempo: TempoId) => void;
  next?: { label: string; onClick: () => void };
  /** "b" has its format and tempo in the round's settings, and its example on the card. */
  layout?: "a" | "b";
  /**
   * An element inside the card that receives the example button. Null or undefined leaves the
   * button off the card.
   */
  cardSlot?: HTMLElement | null;
}

/** Under one of the newer cards. Give each card a view of its own. */
export function DictionReadTakeView(props: DictionReadTakeViewProps) {
  const { card, free, tempo, showsParts, onFormat, onTempoChange, next, cardSlot } = props;
  const { layout = "a" } = props;
  const flow = useReadTake(props);
  const showsPrivacy = usePrivacyNote();
  const { stage, take, example, isTake, rating } = flow;

  // Once recording starts, the tools leave, and the button in the card slot goes too, so the
  // example cannot be started from here while the microphone runs.
  const hasTools = layout === "a" && (stage === "card" || stage === "reading");
  const asksRating = !free && (stage === "rate" || stage === "recorded");
  // A reading without a recording can be rated at once. A take must be listened to first; until
  // then the group is shown closed, under the line that asks for listening.
  const mayRate = !isTake || take.hasListened;
  // One element for two places: the tools row of layout "a" and the card slot. The slot does not
  // depend on the layout, so the caller decides whether to pass it.
  const exampleButton = <ExampleButton bare example={example} />;

  return (
    <section
      className={`sv-diction-take is-${stage}`}
      aria-label={free ? "Чтение и запись" : "Чтение, запись и самооценка"}
    >
      {hasTools && (
        <div className="sv-diction-row sv-diction-take__tools">
          <DictionFormatSwitch {...{ card, showsParts, onFormat }} />
          {tempo && onTempoChange && <TempoChip tempo={tempo} onChoose={onTempoChange} />}
          {exampleButton}
        </div>
      )}
      {isTake && <TakeTrouble take={take} />}
      {stage === "reading" && <RepetitionCounter {...flow.repetitions} />}
      {stage === "recording" && <LiveMicBars live={take.recorder.recording} />}
      {isTake && take.recorder.blob && (
        <TakePlayer
          take={take}
          caption={
            <p>
              <b>{TAKE_COPY.listen}</b>{" "}
              {showsPrivacy && <small className="sv-keep">слышите только вы</small>}
            </p>
          }
        />
      )}
      {asksRating && (
        <>
          <p className="sv-heading">{mayRate ? TAKE_COPY.question : TAKE_COPY.listenFirst}</p>
          <RatingGroup label={TAKE_COPY.question} look="icons" rating={rating} isOpen={mayRate} />
        </>
      )}
      {rating.result && (
        <Answer card={card} result={rating.result} soundEnabled={take.soundEnabled} />
      )}
      <div className="sv-diction-take__foot">
        <ReadTakeFoot {...{ flow, layout, next }} />
      </div>
      {cardSlot && stage !== "recording" && createPortal(exampleButton, cardSlot)}
    </section>
  );
}

/**
 * The whole row is one button, and each press calls add. Marks are lit from the left: with a
 * target of 3 and a count of 2, places 0 and 1 are lit and place 2 is not.
 */
const RepetitionCounter = ({ count, target, add }: ReadTake["repetitions"]) => (
  <button
    type="button"
    className="sv-diction-take__counter"
    aria-label={`Отметить повтор: ${count} из ${target}`}
    onClick={add}
  >
    <span>
      {Array.from({ length: target }, (_, place) => place).map((place) => (
        <i key={place} className={classNames(place < count && "is-lit")} />
      ))}
    </span>
    {timesLabel(target)}
  </button>
);

function Answer(props: { card: DictionCard; result: RatingResult; soundEnabled: boolean }) {
  // stored decides the wording of the notice: it says "saved" only when the result is marked as
  // stored, and otherwise just "marked".
  const { rating, stored } = props.result;
  // Built for every result and handed on; RatingAnswer receives it together with the result.
  const unlockArt = useBrandIcons() ? (
    <img {...trainerArtSources("/diction/v11/fast-open")} width={30} height={30} alt="" />
  ) : (
    <Icon name="bolt" size={30} />
  );
  return (
    <RatingAnswer {...props} unlockArt={unlockArt}>
      <p className="sv-notice is-success" role="status">
        <Icon name="check" />
        {`${stored ? "Сохранено" : "Отмечено"}: «${DICTION_RATING_LABELS[rating]}»`}
      </p>
    </RatingAnswer>
  );
}
