/*
 * Shows a PDF as a scrolling column of pages with zoom buttons, a page count and a retry after
 * failure. React renders the frame around the pages, while a `PageColumn` gets the desk, column
 * and end elements and reports its progress through `onChange`. New bytes, a new title, another
 * zoom or another attempt closes that object and opens a new one. Above 100% the desk can also be
 * dragged, with the drag's start kept in a variable of the module.
 */
import { type PointerEvent, useEffect, useRef, useState } from "react";
import { scrollStop } from "../../ui/focus/scroll-stop";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { EMPTY_COLUMN, PageColumn } from "./page-column";
import { ReaderIcon, useReaderIcon } from "./ReaderIcon";

const ZOOMS = [0.75, 1, 1.25, 1.5, 2];

/**
 * `zoom` must be one of `ZOOMS`, in rising order. From 1.25 a step up finds 1.5; past either end
 * the lookup gives undefined and the zoom stays as it is.
 */
const nextZoomStep = (zoom: number, step: -1 | 1) => ZOOMS[ZOOMS.indexOf(zoom) + step] ?? zoom;

/** The pages of a document, to scroll through and to make larger. */
export function PdfReaderCanvas({ pdfData, title }: { pdfData: Uint8Array; title: string }) {
  const desk = useRef<HTMLDivElement>(null);
  const column = useRef<HTMLDivElement>(null);
  const end = useRef<HTMLDivElement>(null);
  const [zoom, setZoom] = useState(1);
  const [attempt, setAttempt] = useState(0);
  // Changed by the reports of `PageColumn` alone: a new zoom or attempt doesn't reset it here, so
  // the old counts stand until the first report.
  const [{ total, drawn, isDrawing, error }, setState] = useState(EMPTY_COLUMN);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens the same bytes again
  useEffect(() => {
    if (!desk.current || !column.current || !end.current) return undefined;
    const forgetScrollStop = scrollStop(desk.current);
    const pages = new PageColumn({
      desk: desk.current,
      column: column.current,
      end: end.current,
      title,
      zoom,
      // A report may hold just some of the fields, so it is merged into the newest state, not into
      // the one this effect saw.
      onChange: (change) => setState((state) => ({ ...state, ...change })),
    });
    void pages.open(pdfData);
    // Runs before the next column is opened as well as on unmounting, so two columns never fill
    // the same elements at once.
    return () => {
      forgetScrollStop?.();
      pages.close();
    };
  }, [pdfData, title, zoom, attempt]);

  // The placeholder gives way as soon as one page is drawn, though others may still be on their
  // way.
  const isOpening = isDrawing && drawn === 0 && !error;
  return (
    <>
      <fieldset className="sv-pdf__zoom">
        <legend className="sv-sr-only">Масштаб PDF</legend>
        <ZoomButton
          label="Уменьшить"
          sign="−"
          icon="reading-scale-out"
          disabled={isDrawing || zoom <= 0.75}
          onPress={() => setZoom(nextZoomStep(zoom, -1))}
        />
        {Math.round(zoom * 100)}%
        <ZoomButton
          label="Увеличить"
          sign="+"
          icon="reading-scale"
          disabled={isDrawing || zoom >= 2}
          onPress={() => setZoom(nextZoomStep(zoom, 1))}
        />
      </fieldset>

      <div
        ref={desk}
        className={zoom > 1 ? "sv-pdf__desk is-zoomed" : "sv-pdf__desk"}
        data-complete={total > 0 && drawn === total ? "" : undefined}
        {...(zoom > 1 && DRAG)}
      >
        <div ref={column} className="sv-pdf__column" />
        <div ref={end} className="sv-pdf__end" />
        {isOpening && (
          <div className="sv-pdf__wait" role="status" aria-busy="true">
            Открываем материал…
            <SkeletonBlock height={420} radius={2} />
          </div>
        )}
        {error && (
          <div className="sv-pdf__failure">
            <p role="alert">
              <FailureText text={error} />
            </p>
            <Button full variant="secondary" onClick={() => setAttempt(attempt + 1)}>
              Повторить
            </Button>
          </div>
        )}
      </div>

      {!error && total > 0 && (
        <p className="sv-pdf__count">
          {drawn} из {total} стр.{isDrawing && " · рисуем…"}
        </p>
      )}
    </>
  );
}

interface ZoomButtonProps {
  label: string;
  sign: string;
  icon: "reading-scale" | "reading-scale-out";
  disabled: boolean;
  onPress: () => void;
}

/**
 * `sign` is what the icon falls back to; the button's name for screen readers comes from `label`.
 */
function ZoomButton({ label, sign, icon, disabled, onPress }: ZoomButtonProps) {
  const [ref, replay] = useReaderIcon();
  return (
    <button
      type="button"
      aria-label={label}
      disabled={disabled}
      onClick={() => {
        replay();
        onPress();
      }}
    >
      <ReaderIcon id={icon} ref={ref} fallback={sign} />
    </button>
  );
}

/**
 * Null while nothing is dragged. There is one for the whole module, so a second finger that goes
 * down takes the drag over, and moves of the first are then ignored.
 */
let drag: { pointerId: number; x: number; y: number; left: number; top: number } | null = null;

/** Moves a zoomed page under one finger, or under the mouse. */
const DRAG = {
  onPointerDown({ currentTarget, pointerId, button, clientX, clientY }: PointerEvent<HTMLElement>) {
    // Button 0 is the main mouse button, and also what a touch reports.
    if (button !== 0) return;
    const { scrollLeft: left, scrollTop: top } = currentTarget;
    drag = { pointerId, x: clientX, y: clientY, left, top };
    try {
      currentTarget.setPointerCapture(pointerId);
    } catch {
      // The finger has gone already.
    }
  },
  onPointerMove({ currentTarget, pointerId, clientX, clientY }: PointerEvent<HTMLElement>) {
    if (drag?.pointerId !== pointerId) return;
    // Counted from the start of the drag, not from the last move, so errors don't add up. If it
    // began at scroll 100 and the finger went 40 px left, the scroll becomes 140 and the page
    // follows the finger.
    currentTarget.scrollLeft = drag.left - (clientX - drag.x);
    currentTarget.scrollTop = drag.top - (clientY - drag.y);
  },
  onPointerUp: release,
  onPointerCancel: release,
};

function release({ pointerId }: PointerEvent) {
  // Another finger going up must not end the drag.
  if (drag?.pointerId === pointerId) drag = null;
}
