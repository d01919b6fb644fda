/*
 * Reads a PDF in a sheet and renders nothing while it is closed. The document comes from the
 * library by its id or from the caller's source, and the stage of its bytes decides between a
 * waiting block, drawn pages and a failure that may offer a retry. Once the bytes are here they
 * also serve the download button and the full-screen mode. That mode lies over the sheet instead
 * of replacing it, because it borrows the canvases already drawn here as previews.
 */
import { Suspense, type UIEvent, useEffect, useRef, useState } from "react";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { SocialShareSheet } from "../../ui/share/SocialShareSheet";
import { Sheet } from "../../ui/sheet/Sheet";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { fetchKnowledgePdf, getKnowledgePdfDownloadUrl } from "./knowledge-pdf";
import { LateViewer } from "./LateViewer";
import { PdfReaderCanvas } from "./PdfReaderCanvas";
import { preloadPdfRenderer } from "./pdf-renderer";
import { ReaderIcon, useReaderIcon } from "./ReaderIcon";
import { isScrolledToEnd, readRememberedPage } from "./reader-math";
import { pdfDownloadFileName, savePdf } from "./save-pdf";
import { type PdfSource, usePdfBytes } from "./use-pdf-bytes";
import "./PdfReaderSheet.css";

export interface PdfReaderSheetProps {
  open: boolean;
  /** For any document that is no material of the library. */
  source?: PdfSource;
  /**
   * Shown as the heading, read out with the pages, and turned into the file name of a download.
   */
  title: string;
  /** The material's id, or the caller's own key for a document. */
  contentUnitId: string;
  accessToken: string;
  /**
   * Just "completed" hides the button for having read it. Null or another value leaves it, if
   * onMarkStudied is given.
   */
  progressStatus?: string | null;
  onClose: () => void;
  /**
   * Called from the share sheet, which a document with its own source never offers.
   */
  onShared?: () => void;
  /** Without it nobody can say that they have read it. */
  onMarkStudied?: () => void;
  /** Once for each opening. */
  onReachedEnd?: () => void;
  /** Offers to read it over the whole screen. */
  readerV1?: boolean;
}

/** The one place where the app shows a PDF. */
export const PdfReaderSheet = ({ open, ...reader }: PdfReaderSheetProps) =>
  open ? <OpenReader key={reader.contentUnitId} {...reader} /> : null;

/**
 * Kept at module level so that the preload in OpenReader and the late component use the same
 * import, and the component's identity stays the same between renders.
 */
const readingMode = preloadableImport(() => import("./PdfReadingMode"));
const PdfReadingMode = createLateComponent(readingMode, (code) => code.PdfReadingMode);

/**
 * Mounted just while the sheet is open and keyed by the document's id, so its state and refs start
 * anew with each opening and each document.
 */
function OpenReader({
  source,
  title,
  contentUnitId,
  accessToken,
  progressStatus,
  onClose,
  onShared,
  onMarkStudied,
  onReachedEnd,
  readerV1 = false,
}: Omit<PdfReaderSheetProps, "open">) {
  // A retry raises it by one: usePdfBytes gets the new number, and the canvas component, which has
  // it as its key, mounts afresh.
  const [attempt, setAttempt] = useState(0);
  const pdf = usePdfBytes({ accessToken, contentUnitId, source }, attempt);
  const [note, setNote] = useState<string | null>(null);
  const [isSharing, setSharing] = useState(false);
  const [isReading, setReading] = useState(false);
  // Surrounds the drawn pages, so the full-screen mode can find a canvas in it by its data-page
  // number.
  const pages = useRef<HTMLDivElement>(null);
  // A ref, since nothing on screen depends on it. It outlasts the share sheet, so coming back from
  // there doesn't let scrolling report the end again.
  const hasReachedEnd = useRef(false);
  const bytes = pdf.stage === "ready" ? pdf.bytes : undefined;

  // Runs beside the loading of the bytes, so the worker and the renderer's code may be ready
  // first. A failure here is swallowed and doesn't stop the sheet.
  useEffect(preloadPdfRenderer, []);
  // Somebody who has the document can read it to its end, whatever the network does.
  const isOffered = bytes !== undefined && readerV1 && !source;
  useEffect(() => {
    if (isOffered) void readingMode.preload();
  }, [isOffered]);

  // Scroll events don't bubble, so the wrapper catches them in the capture phase. The target is
  // then the element that scrolled, not the wrapper.
  function followScroll({ target }: UIEvent) {
    const desk = target as HTMLElement;
    // The end of what is drawn so far is no end.
    if (hasReachedEnd.current || desk.dataset.complete === undefined) return;
    if (!isScrolledToEnd(desk)) return;
    // Set before the callback, so the many scroll events that follow at the bottom stop at the
    // first check.
    hasReachedEnd.current = true;
    onReachedEnd?.();
  }

  // Works before the bytes have arrived and after they failed to, because getFile can fetch the
  // document by itself.
  async function download() {
    setNote(null);
    const getFile = async () => {
      // The source comes first, even when its bytes are already here, because it is asked for the
      // document as an attachment.
      if (source) return source.loadPdf("attachment");
      if (!bytes) return fetchKnowledgePdf(accessToken, contentUnitId, "attachment");
      return new Blob([bytes.slice()], { type: "application/pdf" });
    };
    const getLink = async () =>
      source ? source.downloadUrl() : getKnowledgePdfDownloadUrl(accessToken, contentUnitId);
    try {
      const file = { fileName: pdfDownloadFileName(title), getFile, getLink };
      // Notes on the way come through setNote, and the returned one stands last. Null takes the
      // note away.
      setNote(await savePdf(file, setNote));
    } catch (error) {
      const message = "Не удалось скачать. Проверьте сеть и попробуйте снова.";
      // The source's own words win. The general message stands in when there is no source or it
      // has no message for this error.
      setNote(source?.describeError(error)?.message ?? message);
    }
  }

  // Comes after all hooks, so their order stays the same in each render. OpenReader stays mounted
  // and keeps its bytes, but the pages unmount and must be drawn again afterwards.
  if (isSharing) {
    const item = { kind: "material", id: contentUnitId, title } as const;
    return <SocialShareSheet item={item} onShared={onShared} onClose={() => setSharing(false)} />;
  }
  return (
    <Sheet
      open
      title={title}
      onClose={onClose}
      className="sv-pdf"
      footer={
        <div className="sv-pdf__actions">
          {progressStatus !== "completed" && onMarkStudied && (
            <Button size="sm" onClick={onMarkStudied}>
              Прочитано
            </Button>
          )}
          <Button size="sm" variant="secondary" disabled={!contentUnitId} onClick={download}>
            Скачать
          </Button>
          {!source && (
            <Button size="sm" variant="secondary" onClick={() => setSharing(true)}>
              Поделиться
            </Button>
          )}
          {note && (
            <p role="status">
              <FailureText text={note} />
            </p>
          )}
        </div>
      }
    >
      <div className="sv-pdf__reader" ref={pages} onScrollCapture={followScroll}>
        {isOffered && (
          <ReadingButton contentUnitId={contentUnitId} onPress={() => setReading(true)} />
        )}
        {pdf.stage === "loading" && <Downloading />}
        {pdf.stage === "ready" && (
          <PdfReaderCanvas key={attempt} pdfData={pdf.bytes} title={title} />
        )}
        {pdf.stage === "failed" && (
          <div className="sv-pdf__failure">
            <p role="alert">
              <FailureText text={pdf.message} />
            </p>
            {pdf.retry && (
              <Button full variant="secondary" onClick={() => setAttempt(attempt + 1)}>
                Повторить
              </Button>
            )}
          </div>
        )}
      </div>
      {bytes && isReading && (
        <LateViewer of={PdfReadingMode} failed="Режим чтения не открылся. Проверьте интернет.">
          <Suspense>
            <PdfReadingMode
              pdfData={bytes}
              title={title}
              contentUnitId={contentUnitId}
              preview={(page) => pages.current?.querySelector(`canvas[data-page="${page}"]`)}
              onClose={() => setReading(false)}
              onReachedEnd={onReachedEnd}
            />
          </Suspense>
        </LateViewer>
      )}
    </Sheet>
  );
}

/**
 * Offers to continue when a page is remembered for this id, and otherwise to start the reading
 * mode.
 */
function ReadingButton({ contentUnitId, onPress }: { contentUnitId: string; onPress: () => void }) {
  const [icon, replay] = useReaderIcon();
  function press() {
    replay();
    onPress();
  }
  return (
    <div className="sv-pdf__mode">
      <Button
        full
        variant="secondary"
        onClick={press}
        iconSlot={<ReaderIcon id="reading-fullscreen" ref={icon} fallback={null} />}
      >
        {readRememberedPage(contentUnitId) ? "Продолжить чтение" : "Режим чтения"}
      </Button>
    </div>
  );
}

/**
 * Its desk carries no data-complete, so followScroll takes no scrolling here for the end of the
 * document.
 */
const Downloading = () => (
  <div className="sv-pdf__desk">
    <div className="sv-pdf__wait" role="status" aria-busy="true">
      Скачиваем файл… это может занять несколько секунд.
      <SkeletonBlock height={420} radius={2} />
    </div>
  </div>
);
