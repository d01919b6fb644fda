/*
 * Lists the measured side of a speech: tempo, pauses with their strip, and two lists of marks.
 * Everything comes from one `SpeechReading`, and a figure whose data is null or empty is left out.
 * `hasSpeechFigures` tells beforehand whether any figure would be drawn, because the closing note
 * is drawn regardless.
 */
import type { ReactNode } from "react";
import { formatTenthsRu } from "../../../core/numbers-ru";
import { IMPROMPTU_DISTRACTING_MARKS, IMPROMPTU_WEAKENING_MARKS } from "../copy";
import { PauseStrip } from "./PauseStrip";
import { foundMarks, type SpeechReading } from "./speech-reading";
import "./SpeechFigures.css";

interface SpeechFiguresProps {
  speech: SpeechReading;
  /**
   * Governs both the strip's buttons and the sentence that invites one to press them, so the two
   * appear together.
   */
  canPlay: boolean;
  onPlayFrom: (seconds: number) => void;
}

/**
 * Repeats the conditions under which the component draws a figure, so a new kind of figure has to
 * be added here too. `pauses` counts even if its number is null, since the block then says that
 * they weren't measured.
 */
export const hasSpeechFigures = (speech: SpeechReading): boolean =>
  speech.wordsPerMinute !== null ||
  speech.pauses !== null ||
  foundMarks(speech, [...IMPROMPTU_DISTRACTING_MARKS, ...IMPROMPTU_WEAKENING_MARKS]).length > 0;

/** The speech in figures: how fast, where it paused, and what got in its way. */
export function SpeechFigures({ speech, canPlay, onPlayFrom }: SpeechFiguresProps) {
  const { wordsPerMinute, pauses, lengthSec } = speech;
  const places = pauses?.places ?? [];
  // The strip divides by the length to place each pause in percent, so a length of 0 must not
  // reach it.
  const hasStrip = places.length > 0 && lengthSec > 0;
  return (
    <div className="sv-speech-figures">
      {wordsPerMinute !== null && (
        <Figure label="Темп" value={`${wordsPerMinute} слов/мин`}>
          Сколько слов вы произносите за минуту, паузы входят. Это не оценка: сравнивайте со своими
          прошлыми записями.
        </Figure>
      )}
      {pauses && (
        <Figure label="Паузы" value={pauseText(pauses)}>
          {pauseHint(pauses, canPlay && hasStrip)}
        </Figure>
      )}
      {hasStrip && (
        <PauseStrip
          places={places}
          lengthSec={lengthSec}
          onPlayFrom={canPlay ? onPlayFrom : null}
        />
      )}
      <MarkList title="Мешает слушать" speech={speech} list={IMPROMPTU_DISTRACTING_MARKS} />
      <MarkList title="Ослабляет позицию" speech={speech} list={IMPROMPTU_WEAKENING_MARKS} />
      <p className="sv-small">Категории без находок не показываем.</p>
    </div>
  );
}

type Pauses = NonNullable<SpeechReading["pauses"]>;

/**
 * Null means not measured and differs from 0, which is shown as "0". Long pauses are counted from
 * the places, so they are named only where places are known: a count of 4 gives "4" without
 * places, and "4 · долгих 1" with places of which one is long.
 */
function pauseText({ count, places, longCount }: Pauses): string {
  if (count === null) return "не измерены";
  return places.length > 0 ? `${count} · долгих ${longCount}` : String(count);
}

/**
 * The caller passes `canPlay` already joined with the presence of a strip, so the invitation to
 * press a mark isn't added where there are none.
 */
function pauseHint({ count }: Pauses, canPlay: boolean): string {
  if (count === null) return "Не хватило слышимого сигнала, чтобы найти паузы.";
  const hint =
    "Пауза после законченной мысли — это хорошо. Долгая тишина посреди речи звучит как потерянная мысль.";
  return canPlay ? `${hint} Нажмите на метку, чтобы послушать это место.` : hint;
}

function MarkList({
  title,
  speech,
  list,
}: {
  title: string;
  speech: SpeechReading;
  list: typeof IMPROMPTU_DISTRACTING_MARKS;
}) {
  // Entries without finds are already dropped here, so an empty list means that the heading would
  // have nothing under it.
  const found = foundMarks(speech, list);
  // Used for the `fillers` entry alone. The other entries, and fillers whose rate is null, show
  // the bare count.
  const { fillersPer100 } = speech;
  if (found.length === 0) return null;
  return (
    <section>
      <h4 className="sv-eyebrow">{title}</h4>
      {found.map(({ key, label, count, hint }) => (
        <Figure
          key={key}
          label={label}
          value={
            key === "fillers" && fillersPer100 !== null
              ? `${count} · ${formatTenthsRu(fillersPer100)} на 100 слов`
              : String(count)
          }
        >
          {hint}
        </Figure>
      ))}
    </section>
  );
}

const Figure = ({
  label,
  value,
  children,
}: {
  label: string;
  value: string;
  children: ReactNode;
}) => (
  <div className="sv-speech-figure">
    <b>{label}</b>
    <span>{value}</span>
    <p className="sv-small">{children}</p>
  </div>
);
