/*
 * Lists the PDFs of a lesson and opens the chosen one in a reader whose code loads on demand. A
 * press on a row stores its id, from which both the open attachment and the source that the reader
 * loads through are derived; closing clears the id. The source reads the access token at the
 * moment of each call and hands failures to a function that turns status and code into a message
 * and a retry flag.
 */
import { useLayoutEffect, useMemo, useRef, useState } from "react";
import { errorCodeOf, errorStatusOf } from "../../../core/util/error-fields";
import { Row } from "../../../ui/kit/Row";
import { lateScreen } from "../../../ui/lazy/late-screen";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { LateViewer } from "../../viewers/LateViewer";
import type { PdfLoadError, PdfSource } from "../../viewers/use-pdf-bytes";
import { fetchAttachmentPdf, getAttachmentDownloadUrl } from "../courses-api";
import type { CourseAttachment } from "../records";

export const PdfReaderSheet = lateScreen(
  () => import("../../viewers/PdfReaderSheet"),
  "PdfReaderSheet",
  { Placeholder: () => <ScreenSkeleton shape="media" label="Открываем PDF…" /> },
);

interface LessonAttachmentsProps {
  attachments: CourseAttachment[];
  courseId: string;
  lessonId: string;
  accessToken: string;
}

/** The PDFs of a lesson. */
export function LessonAttachments({
  attachments,
  courseId,
  lessonId,
  accessToken,
}: LessonAttachmentsProps) {
  const [openId, setOpenId] = useState<string | null>(null);
  // Looked up on each render instead of being stored, so a PDF that disappears from the list takes
  // its reader with it.
  const open = attachments.find(({ id }) => id === openId);
  // Kept in a ref so that a renewed token doesn't make a new source, which the reader would
  // receive as a changed prop.
  const token = useRef(accessToken);
  // Runs after every commit, having no dependency list. As a layout effect it comes before the
  // ordinary effects of the same commit, so a load started in one of those already finds the new
  // token.
  useLayoutEffect(() => {
    token.current = accessToken;
  });
  // The source keeps its identity until the course, the lesson or the chosen PDF changes.
  const source = useMemo(
    (): PdfSource => ({
      loadPdf: (disposition, signal) =>
        fetchAttachmentPdf(token.current, courseId, lessonId, openId ?? "", disposition, signal),
      downloadUrl: () => getAttachmentDownloadUrl(token.current, courseId, lessonId, openId ?? ""),
      describeError: describeCourseAttachmentError,
    }),
    [courseId, lessonId, openId],
  );

  return (
    <section aria-label="PDF к уроку">
      <div className="sv-rows">
        {attachments.map(({ id, title }) => (
          <Row
            key={id}
            lead={<span className="sv-chip sv-chip-primary">PDF</span>}
            title={title}
            subtitle="Открыть PDF"
            haspopup
            onClick={() => setOpenId(id)}
          />
        ))}
      </div>
      {open && (
        <LateViewer of={PdfReaderSheet} failed="PDF не открылся. Проверьте интернет.">
          <PdfReaderSheet
            open
            title={open.title}
            contentUnitId={`course:${courseId}:${lessonId}:${open.id}`}
            accessToken={accessToken}
            source={source}
            onClose={() => setOpenId(null)}
          />
        </LateViewer>
      )}
    </section>
  );
}

/** Undefined for whatever the reader can explain itself. */
function describeCourseAttachmentError(error: unknown): PdfLoadError | undefined {
  // Statuses without a case fall out of the switch and give undefined. The code only refines the
  // message within a status.
  const code = errorCodeOf(error);
  const final = (message: string) => ({ message, retry: false });
  switch (errorStatusOf(error)) {
    case 403:
      return final(
        code === "LESSON_NOT_OPEN_YET"
          ? "Урок ещё не открылся. PDF появится вместе с ним."
          : "Нет доступа к курсу.",
      );
    // A 404 can mean three things here: the attachment is gone from the lesson, its file is
    // missing, or, with any other code, the course itself has changed.
    case 404:
      if (code === "ATTACHMENT_NOT_FOUND") return final("Этот PDF убрали из урока.");
      return final(
        code === "PDF_NOT_FOUND"
          ? "Файл сейчас недоступен. Напишите в поддержку, если он нужен."
          : "Курс обновился. Откройте его заново.",
      );
    // The one case that offers another try.
    case 409:
      return { message: "PDF только что обновили. Откройте ещё раз.", retry: true };
  }
}
