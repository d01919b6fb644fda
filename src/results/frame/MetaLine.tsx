/*
 * Prints how long the analysis took and, if asked, a button that opens a sheet on how analyses are
 * reviewed. `hasMetaLine` repeats the conditions under which there is something to print, so a
 * layout can ask it first and avoid an empty line.
 */
import { useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { Sheet } from "../../ui/sheet/Sheet";
import { analysisTimeLine } from "./analysis-time";
import "../../ui/patterns/Steps.css";
import "./MetaLine.css";

interface MetaLineProps {
  analysisMs?: number | null;
  /** Offers to read how analyses are reviewed. */
  quality?: boolean;
}

/** Where the analysis comes from. */
export function MetaLine({ analysisMs, quality }: MetaLineProps) {
  const [isOpen, setOpen] = useState(false);
  // Null when there is no time to tell; the dot is then dropped as well. For 4240 ms the line
  // reads "Разбор за 4,2 с".
  const time = analysisTimeLine(analysisMs);

  function open() {
    hapticSelection();
    setOpen(true);
  }
  return (
    <p className="sv-result-meta">
      {time}
      {time && quality && " · "}
      {quality && (
        <button type="button" aria-haspopup="dialog" onClick={open}>
          как мы проверяем разборы
        </button>
      )}
      <ReviewQualitySheet open={isOpen} onClose={() => setOpen(false)} />
    </p>
  );
}

/**
 * Must stay in step with what `MetaLine` draws: a new part there needs its condition here, or a
 * line holding just that part would not be shown.
 */
export const hasMetaLine = ({ analysisMs, quality }: MetaLineProps) =>
  quality === true || analysisTimeLine(analysisMs) !== null;

/**
 * Pairs of title and text; the title is also the React key, so no two may be alike.
 */
const PROMISES = [
  [
    "Ваша оценка",
    "«Не очень» и причину видит команда — так мы находим разборы, которые надо исправить.",
  ],
  [
    "Цитата — ваши слова",
    "Кнопка «послушать» появляется, только если цитата дословно есть в вашей записи.",
  ],
  [
    "Запись не хранится",
    "После разбора остаётся только текст. Если история выключена — только баллы и вывод.",
  ],
] as const;

const ReviewQualitySheet = ({ open, onClose }: { open: boolean; onClose: () => void }) => (
  <Sheet open={open} title="Как мы проверяем разборы" onClose={onClose}>
    <ol className="sv-guide sv-review-quality">
      {PROMISES.map(([title, text]) => (
        <li key={title}>
          <b>{title}</b>
          <small>{text}</small>
        </li>
      ))}
    </ol>
    <p>Цель — чтобы 8 разборов из 10 помогали, а ответ приходил быстрее 10 секунд.</p>
  </Sheet>
);
