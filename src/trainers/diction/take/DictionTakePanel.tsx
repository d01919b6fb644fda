/*
 * Draws tempo, example, recording and rating for a card of the classic deck, all working on the
 * single take from useCardTake. The recorder's state steers the panel: while it records, tempo and
 * example are disabled and a clock runs; once it holds a blob, listening and rating appear below.
 * Rating opens only after the take counts as listened to.
 */
import { DICTION_RATING_LABELS } from "../../../api/schemas/diction";
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import { Button } from "../../../ui/kit/Button";
import { formatDuration } from "../../../voice/mic/audio";
import { Choices } from "../Choices";
import { DICTION_TEMPOS, type TempoId } from "../diction-modes";
import { RatingGroup } from "./RatingViews";
import { TakeTrouble, useCardBackInView } from "./TakeControls";
import { TAKE_COPY } from "./take-copy";
import { type CardTake, useCardTake } from "./use-card-take";
import type { RatedCard } from "./use-self-rating";

export interface DeckTakeProps extends RatedCard {
  tempo: TempoId;
  /**
   * The tempo is owned by the caller. The panel only reports a choice, so the caller must pass the
   * new value back for it to show.
   */
  onTempoChange: (tempo: TempoId) => void;
}

/**
 * Used both as the visible heading and as the label of the rating group, so the two stay the same.
 */
const QUESTION = "Как получилось?";

/** The take under a card of the classic deck. */
export function DictionTakePanel(props: DeckTakeProps) {
  const take = useCardTake(props);
  const { recorder, player, playing } = take;
  // A card without an example address gets no example button at all.
  const { exampleUrl } = props.card;
  useCardBackInView(take);

  // The large button has one place and three meanings: record, stop while recording, and record
  // again once there is a blob. The example button likewise turns into a stop while playing is
  // "example"; a playing take does not change it.
  return (
    <section className="sv-diction-take" aria-label={TAKE_COPY.section}>
      <Choices
        label="Темп"
        options={DICTION_TEMPOS}
        value={props.tempo}
        disabled={recorder.recording}
        onChoose={props.onTempoChange}
      />
      {exampleUrl && (
        <Button
          variant="secondary"
          disabled={recorder.recording}
          onClick={playing === "example" ? player.stop : () => player.play("example", exampleUrl)}
        >
          {playing === "example" ? "Остановить пример" : "Послушать пример"}
        </Button>
      )}
      {recorder.recording && (
        <p className="sv-diction-take__clock" role="timer">
          {`Говорите · ${formatDuration(recorder.elapsed)} / ${formatDuration(DICTION_TAKE_SECONDS)}`}
        </p>
      )}
      <Button
        full
        size="lg"
        haptic={false}
        variant={recorder.blob ? "secondary" : "primary"}
        onClick={recorder.recording ? recorder.stop : take.startTake}
      >
        {recorder.recording ? "Стоп" : TAKE_COPY[recorder.blob ? "recordAgain" : "record"]}
      </Button>
      <TakeTrouble take={take} />
      {recorder.blob && <ListenAndRate take={take} />}
    </section>
  );
}

function ListenAndRate({ take }: { take: CardTake }) {
  // hasListened opens the rating group and removes the hint below it. Playing goes through
  // togglePlayback, so the same button starts and stops the take.
  const { rating, hasListened } = take;
  // The rating group stays in place after a result, and the notice is added under it, with the
  // fast-tempo line only when this result unlocked it.
  const { result } = rating;
  return (
    <>
      <Button full variant="secondary" onClick={take.togglePlayback}>
        {take.playing === "take" ? TAKE_COPY.stop : "Прослушать запись"}
      </Button>
      <p className="sv-small">Прослушайте запись и отметьте, как получилось.</p>
      <p className="sv-heading">{QUESTION}</p>
      <RatingGroup label={QUESTION} look="plain" rating={rating} isOpen={hasListened} />
      {!hasListened && <p className="sv-small">Сначала послушайте запись, затем оцените.</p>}
      {result && (
        <p className="sv-notice is-success" role="status">
          {`Сохранено: ${DICTION_RATING_LABELS[result.rating]}.`}
          {result.unlocked && ` ${TAKE_COPY.fastOpen}.`}
        </p>
      )}
    </>
  );
}
