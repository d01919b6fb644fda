/*
 * Shows a document page by page over the whole screen, in a portal on the body. ReadingDesk works
 * on the stage and canvas that it is given and reports through onChange; bars, labels and failures
 * are rendered from the state merged there. Keys, buttons and the slider go the other way, as
 * calls on the desk, so the page number shown changes when the desk reports it and not at the
 * press. A layout effect creates and opens the desk, and its cleanup closes it.
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { CloseMark } from "../../ui/sheet/CloseMark";
import { SECOND_PRESS_MS } from "../../ui/sheet/second-press";
import { useModal } from "../../ui/sheet/use-modal";
import { takePointers } from "./picture-gestures";
import { ReaderIcon, useReaderIcon } from "./ReaderIcon";
import { hideLayersWhenCovered, NOT_OPEN, ReadingDesk } from "./reading-desk";
import "../../ui/patterns/Range.css";
import "../../ui/patterns/ReaderBar.css";
import "./PdfReadingMode.css";

interface PdfReadingModeProps {
  pdfData: Uint8Array;
  title: string;
  contentUnitId: string;
  /** The page as the sheet beneath has drawn it. */
  preview: (page: number) => HTMLCanvasElement | null | undefined;
  onClose: () => void;
  onReachedEnd?: () => void;
}

/**
 * The minus key passes the inverse, about 0.67, so one press each way multiplies back to 1.
 */
const KEY_ZOOM = 1.5;

/** One page at a time over the whole screen. */
export function PdfReadingMode({
  pdfData,
  title,
  contentUnitId,
  preview,
  onClose,
  onReachedEnd,
}: PdfReadingModeProps) {
  // The selector must match the class of the exit button below. The back button gets the same
  // onClose.
  const panel = useModal(onClose, ".sv-reading__exit");
  const stage = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  // State and not a ref: the stage gets its pointer handlers in the render that follows the desk's
  // creation.
  const [desk, setDesk] = useState<ReadingDesk>();
  // At page 2 of 5 the slider is filled to 100 * 1 / 4 = 25%. With fewer than two pages the fill
  // stays at 0 and the slider is disabled, which also avoids a division by zero.
  const [{ total, page, isDrawn, isZoomed, error }, setState] = useState(NOT_OPEN);
  const [showsBars, setShowsBars] = useState(true);
  const [exitIcon, replayExit] = useReaderIcon();
  useBackButtonHandler(true, onClose);

  // The sheet passes a new preview function with each render. As a dependency of the effect below
  // it would close and reopen the desk each time; this way the effect still reaches the latest
  // one.
  const findPreview = useEffectEvent((number: number) => preview(number));
  const reachEnd = useEffectEvent(() => onReachedEnd?.());

  // Before the first paint, so that the page of the sheet stands here at once.
  useLayoutEffect(() => {
    if (!stage.current || !canvas.current) return undefined;
    // Measured against the time of each tap, so both must come from the same clock.
    const openedAt = performance.now();
    const own = new ReadingDesk({
      stage: stage.current,
      canvas: canvas.current,
      bytes: pdfData,
      contentUnitId,
      preview: (number) => findPreview(number),
      // Changes are partial and merge into the latest state, so several reports before one render
      // add up instead of overwriting each other.
      onChange: (change) => setState((state) => ({ ...state, ...change })),
      onTap: (time) => {
        // The second press of a double press on the opening button can land on the stage. Until
        // SECOND_PRESS_MS has passed, a tap therefore leaves the bars as they are.
        const wasMeantForButton = time - openedAt < SECOND_PRESS_MS;
        if (!wasMeantForButton) setShowsBars((shown) => !shown);
      },
      onReachedEnd: () => reachEnd(),
    });
    setDesk(own);
    void own.open();
    // Runs on unmount and before a desk is made for other bytes or another id, so two desks don't
    // share one canvas.
    return () => own.close();
  }, [pdfData, contentUnitId]);

  useEffect(() => {
    if (!panel.current) return undefined;
    const { classList } = document.body;
    // The class waits for this callback and isn't set at once.
    const stopWaiting = hideLayersWhenCovered(panel.current, () =>
      classList.add("has-reading-mode"),
    );
    // Closing can come before the callback or after it, so the wait is ended and the class removed
    // in both cases. Removing a class that was never added does nothing.
    return () => {
      stopWaiting();
      classList.remove("has-reading-mode");
    };
  }, [panel]);

  // Hears keys from anything focused inside the dialog, the slider included, because they bubble
  // up to the section.
  function answerKey(event: KeyboardEvent) {
    const answer = {
      ArrowRight: () => desk?.turn(1),
      PageDown: () => desk?.turn(1),
      ArrowLeft: () => desk?.turn(-1),
      PageUp: () => desk?.turn(-1),
      "+": () => desk?.zoomBy(KEY_ZOOM),
      "=": () => desk?.zoomBy(KEY_ZOOM),
      "-": () => desk?.zoomBy(1 / KEY_ZOOM),
    }[event.key];
    // Other keys, such as Tab, keep their usual effect.
    if (!answer) return;
    // Without this, an arrow key on the focused slider would move it natively as well as turn the
    // page.
    event.preventDefault();
    answer();
  }

  // Zooming hides the lower bar alone. The top bar follows showsBars, so the exit can stay in view
  // over an enlarged page.
  const isBarHidden = !showsBars || isZoomed;
  return createPortal(
    <section
      ref={panel}
      className="sv-reading"
      role="dialog"
      aria-modal="true"
      aria-label={`${title}. Режим чтения`}
      tabIndex={-1}
      onKeyDown={answerKey}
    >
      <div ref={stage} className="sv-reading__stage" {...(desk && takePointers(desk.gestures))}>
        <canvas
          ref={canvas}
          className={isDrawn ? "is-drawn" : undefined}
          role="img"
          aria-label={`${title}, страница ${page}`}
        />
        {!isDrawn && !error && <p role="status">Открываем страницу…</p>}
      </div>
      {error && (
        <div className="sv-reading__failure">
          <p role="alert">
            <FailureText text={error} />
          </p>
          <Button variant="gold" onClick={() => desk?.open()}>
            Повторить
          </Button>
        </div>
      )}

      <header className={classNames("sv-reading__top", !showsBars && "is-hidden")}>
        <button
          type="button"
          className="sv-reading__exit"
          aria-label="Выйти из режима чтения"
          onClick={() => {
            replayExit();
            onClose();
          }}
        >
          <ReaderIcon
            id="reading-exit"
            ref={exitIcon}
            fallback={<CloseMark tone="disc" size={36} />}
          />
        </button>
        <b>{title}</b>
        {total > 0 && (
          <span aria-live="polite">
            {page} / {total}
          </span>
        )}
      </header>
      <footer className={classNames("sv-reader-bar sv-reading__bar", isBarHidden && "is-hidden")}>
        <button
          type="button"
          aria-label="Предыдущая страница"
          disabled={page <= 1}
          onClick={() => desk?.turn(-1)}
        >
          <Icon name="chevron" className="sv-reading__previous" />
        </button>
        <input
          type="range"
          className="sv-range"
          style={{ "--v": `${total > 1 ? (100 * (page - 1)) / (total - 1) : 0}%` } as CSSProperties}
          aria-label="Страница"
          min={1}
          max={Math.max(1, total)}
          value={Math.max(1, page)}
          disabled={total < 2}
          onChange={({ target }) => desk?.goTo(target.valueAsNumber)}
        />
        <button
          type="button"
          aria-label="Следующая страница"
          disabled={page >= total}
          onClick={() => desk?.turn(1)}
        >
          <Icon name="chevron" />
        </button>
      </footer>
    </section>,
    document.body,
  );
}
