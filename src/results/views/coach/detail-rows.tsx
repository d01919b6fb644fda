/*
 * Makes the parts that tell the details of an analysis, for both layouts. The unified one gets row
 * specs, a details row and perhaps an examples row; the classic one gets the digest and the
 * semantics as one aside. Both leave out what the analysis doesn't have.
 */
import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { lowerFirst } from "../../../core/first-letter";
import { truncateWithEllipsis } from "../../../core/truncate";
import { AnalysisSemanticsSlot } from "../../../voice/feedback/AnalysisSemanticsSlot";
import type { ResultRowSpec } from "../../frame/props";

/** More than this doesn't fit on a closed row. */
const GOT_MAX_CHARS = 48;

/** What the closed row of the details says. */
export function detailsRowCaption(got: string | null): string {
  if (!got) return "5 оценок · советы · вариант коуча";
  // Closing dots and exclamation marks go first, so they neither count towards the 48 characters
  // nor stand before an ellipsis: "Ясный тезис!" ends up as "ясный тезис".
  const short = truncateWithEllipsis(got.replace(/[.!]+$/, ""), GOT_MAX_CHARS);
  return `5 оценок · получилось: ${lowerFirst(short)}`;
}

export const GotLine = ({ got }: { got: string }) => (
  <p className="rv2__got">
    ✓ <b>Получилось:</b> {got}
  </p>
);

export const Digest = ({ text }: { text: string }) => <p className="rv2__summary">{text}</p>;

interface DetailRows {
  analysis: CoachAnalysis;
  got: string | null;
  digest: string | null;
  /**
   * Comes last in the body, after the strength and the digest.
   */
  extra?: ReactNode;
  /**
   * Its default is computed from `got`, so `got` has to stay ahead of it in the destructuring.
   */
  caption?: string;
}

/** The rows that every analysis of the coach has in the unified layout. */
export const coachDetailRows = ({
  analysis,
  got,
  digest,
  extra,
  caption = detailsRowCaption(got),
}: DetailRows): (ResultRowSpec | null)[] => [
  {
    slot: "details",
    title: "Подробный разбор",
    summary: caption,
    body: (
      <>
        {got && <GotLine got={got} />}
        {digest && <Digest text={digest} />}
        {extra}
      </>
    ),
  },
  examplesRow(analysis),
];

/**
 * Null keeps its place in the list of rows, so whoever takes the list has to skip nulls.
 */
export const examplesRow = (analysis: CoachAnalysis): ResultRowSpec | null =>
  analysis.semantics
    ? {
        slot: "examples",
        title: "Как сказать сильнее",
        summary: "Примеры сильного ответа",
        body: <AnalysisSemanticsSlot analysis={analysis} />,
      }
    : null;

/** The same, side by side, in the classic layout. */
export const coachAside = (analysis: CoachAnalysis, digest: string | null): ReactNode =>
  digest || analysis.semantics ? (
    <>
      {digest && <Digest text={digest} />}
      <AnalysisSemanticsSlot analysis={analysis} />
    </>
  ) : null;
