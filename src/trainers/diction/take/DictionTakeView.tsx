/*
 * Draws two forms of the take: the full one for a round and a shorter one for free practice. Both
 * get their recorder from useCardTake, and the recorder's flags together with the rating result
 * decide which blocks are on screen. In a round the path runs from recording to listening, rating
 * and moving on, with a link to move on unrated both before the recording and after it. Free
 * practice stops at listening and asks for no rating.
 */
import { DICTION_RATING_LABELS } from "../../../api/schemas/diction";
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import { hapticSelection } from "../../../core/bridge/haptics";
import { b10Art } from "../../../ui/brand/art-sources";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { useBrandIcons } from "../../../ui/switches/switches";
import { fastTempoLine } from "../../../voice/feedback/trainer-focus";
import { LiveMicBars } from "../../framework/round/LiveMicBars";
import { Choices } from "../Choices";
import { DICTION_TEMPOS } from "../diction-modes";
import { repetitionsLabel } from "../diction-round";
import type { DeckTakeProps } from "./DictionTakePanel";
import { RatingAnswer, RatingGroup } from "./RatingViews";
import { StopButton, TakeLink, TakeTrouble, useCardBackInView } from "./TakeControls";
import { ExampleButton, PlayTakeButton, TakePlayer, takeLength } from "./TakePlayer";
import { TAKE_COPY } from "./take-copy";
import { type SpokenCard, useCardExample } from "./use-card-example";
import { markTakeStarted, useCardTake, usePrivacyNote } from "./use-card-take";
import type { RatedCard } from "./use-self-rating";

/**
 * tempo is left out of SpokenCard because DeckTakeProps already declares it as a TempoId, and that
 * is the type which holds here.
 */
interface DictionTakeViewProps extends DeckTakeProps, Omit<SpokenCard, "tempo"> {
  /** The mode's entry in the summary. */
  summary: { fastUnlocked: boolean } | null;
  nextLabel: string;
  /**
   * Called for skipping without a rating as well as for going on after one. It gets no argument,
   * so the caller cannot tell the two apart from the call.
   */
  onNext: () => void;
}

/** The take under a card of a round, before the newer cards. */
export function DictionTakeView(props: DictionTakeViewProps) {
  const { card, nextLabel, onNext } = props;
  const take = useCardTake(props);
  const example = useCardExample(take, props);
  const showsPrivacy = usePrivacyNote();
  const { recorder, rating, hasListened } = take;
  // Null or absent until a rating is given. It swaps the question and its links for the answer,
  // while the player block above stays as long as there is a blob.
  const { result } = rating;
  // The line at the bottom is drawn only for the kind "open". It is held back when the current
  // result is the one that unlocked the tempo, since the answer already receives that result.
  const fast = fastTempoLine(props.summary);
  useCardBackInView(take);

  function record() {
    // The example is silenced before the microphone starts; otherwise it could sound into the
    // recording. First takes and repeats all come through this function, so they share the order.
    example.silence();
    markTakeStarted();
    take.startTake();
  }

  // One element for two places that exclude each other: before there is a recording, and beside
  // "record again" until a rating exists. After the rating a full-width button takes over the same
  // callback.
  const skip = (
    <TakeLink muted onClick={onNext}>
      {nextLabel}
    </TakeLink>
  );

  // Recording again is disabled while a rating is being saved, so a new take cannot start from
  // that link in the middle of the save. With a result on screen, the repeat link is muted only
  // after a "clean" rating.
  return (
    <section className="sv-diction-take" aria-label={TAKE_COPY.section}>
      <Choices
        label="Темп записи"
        options={DICTION_TEMPOS}
        value={props.tempo}
        disabled={recorder.recording}
        onChoose={props.onTempoChange}
      />
      {recorder.recording && (
        <>
          <StopButton take={take} />
          <LiveMicBars live />
        </>
      )}
      {!recorder.recording && !recorder.blob && (
        <>
          <TakeTrouble take={take} />
          <div className="sv-diction-row">
            <RecordButton
              name={TAKE_COPY.record}
              label="Записать"
              note={repetitionsLabel(card.dictionRepetitions)}
              onClick={record}
            />
            <ExampleButton example={example} />
          </div>
          <div className="sv-diction-links">{skip}</div>
        </>
      )}
      {recorder.blob && (
        <>
          <div className="sv-diction-row">
            <TakePlayer take={take} />
            <ExampleButton example={example} />
          </div>
          <TakeTrouble take={take} />
          {showsPrivacy && <p className="sv-small">Запись слышите только вы</p>}
        </>
      )}
      {recorder.blob && !result && (
        <>
          <p className="sv-heading">{TAKE_COPY.question}</p>
          <RatingGroup
            label={TAKE_COPY.question}
            look="explained"
            rating={rating}
            isOpen={hasListened}
          />
          {!hasListened && <p className="sv-small">{TAKE_COPY.listenFirst}</p>}
          <div className="sv-diction-links">
            <TakeLink muted disabled={rating.saving !== null} onClick={record}>
              {TAKE_COPY.recordAgain}
            </TakeLink>
            {skip}
          </div>
        </>
      )}
      {result && (
        <>
          <RatingAnswer
            {...{ card, result }}
            soundEnabled={take.soundEnabled}
            unlockArt={<Icon name="bolt" size={30} />}
          >
            <p className="sv-sr-only" role="status">
              {`Сохранено: ${DICTION_RATING_LABELS[result.rating]}`}
            </p>
          </RatingAnswer>
          <div className="sv-diction-take__foot">
            <Button full size="lg" onClick={onNext}>
              {nextLabel}
            </Button>
            <TakeLink muted={result.rating === "clean"} onClick={record}>
              {TAKE_COPY.again}
            </TakeLink>
          </div>
        </>
      )}
      {fast.kind === "open" && !result?.unlocked && (
        <p className="sv-diction-take__fast">
          <Icon name="bolt" size={20} />
          {fast.text}
        </p>
      )}
    </section>
  );
}

/** The same in free practice: record and listen, nothing more. */
export function FreeTakeView(props: RatedCard) {
  // The same hook as in a round, but its rating is not used here, so a free take ends with
  // listening.
  const take = useCardTake(props);
  const { recording, blob } = take.recorder;
  // Made from the limit constant, so the spoken name and the visible note follow if the limit
  // changes.
  const seconds = `${DICTION_TAKE_SECONDS} секунд`;

  function record() {
    // RecordButton is a plain button without a haptic of its own, so it is given here.
    hapticSelection();
    take.startTake();
  }

  // While recording, the stop button replaces the whole row, player included. Afterwards the
  // record button offers a new take, and its note changes from the time limit to who holds the
  // recording.
  return (
    <section className="sv-diction-take" aria-label="Запись себя">
      <TakeTrouble take={take} />
      {recording ? (
        <StopButton take={take} />
      ) : (
        <div className="sv-diction-row">
          <RecordButton
            name={blob ? `${TAKE_COPY.recordAgain} ${seconds}` : TAKE_COPY.record}
            label={blob ? "Заново" : "Записать"}
            note={blob ? "Запись только у вас" : seconds}
            onClick={record}
          />
          {blob && (
            <span className="sv-audio">
              <PlayTakeButton take={take} />
              <time>{`Себя · ${takeLength(take)}`}</time>
            </span>
          )}
        </div>
      )}
    </section>
  );
}

interface RecordButtonProps {
  /** For those who listen to the screen. */
  name: string;
  /**
   * Seen but not announced: the aria-label replaces the button's content as its accessible name.
   */
  label: string;
  /**
   * As it is not announced either, anything in it that listeners need must also be in name, as the
   * free view does with the seconds when offering a new take.
   */
  note: string;
  onClick: () => void;
}

/**
 * The hook is the condition itself, so it runs on every render whichever picture is chosen. Both
 * pictures are decoration and add nothing to the button's name.
 */
const RecordButton = ({ name, label, note, onClick }: RecordButtonProps) => (
  <button type="button" className="sv-diction-take__record" aria-label={name} onClick={onClick}>
    {useBrandIcons() ? (
      <img {...b10Art("mic-idle")} width={32} height={32} alt="" />
    ) : (
      <Icon name="mic" size={24} />
    )}
    <span>
      <b>{label}</b>
      <small>{note}</small>
    </span>
  </button>
);
