/*
 * Builds the rows of a unified result in their order on screen; a row without content becomes
 * false or null in the list. The figures, speech and comparison rows hold empty elements whose
 * refs report them to `useResultRowPortals`. The panel, rendered in the details row inside the
 * context, then receives those elements and draws its pieces into them, while the captions it
 * reports return as row summaries. So the panel has to stay inside the provider, or it can't reach
 * the rows.
 */
import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { ResultPortalsContext } from "../../../ui/kit/result-details";
import type { ResultRowSpec } from "../../frame/props";
import { Digest, detailsRowCaption, examplesRow, GotLine } from "../coach/detail-rows";
import type { ImpromptuResultProps } from "./props";
import type { useResultRowPortals } from "./result-row-portals";

interface UnifiedRows extends Pick<ImpromptuResultProps, "milestone" | "notes" | "onShare"> {
  analysis: CoachAnalysis;
  transcript: string;
  /**
   * Serves twice in the details row: for its caption and as a line at the top of its body.
   */
  got: string | null;
  digest: string | null;
  /** How long somebody spoke. */
  meta: string | null | undefined;
  /** "58 → 64"; null when there are no scores to compare. */
  change: string | null;
  /**
   * Decides alone whether the comparison row exists. Without an overall score the row stays and
   * just has no caption.
   */
  hasComparison: boolean;
  panel: ReactNode;
  /**
   * Falsy when the vote stands in the card or has no session; the row is then left out.
   */
  rating: ReactNode;
  /**
   * Comes from the same hook call for refs, portals and facts, since they share one state. A
   * reported figure takes precedence over the speaking time as the caption.
   */
  places: ReturnType<typeof useResultRowPortals>;
}

/** The trainer's panel stands in the details and puts its pieces into the rows above them. */
export const unifiedRows = ({
  places: { portals, refs, facts },
  ...result
}: UnifiedRows): (ResultRowSpec | false | null)[] => [
  Boolean(facts.numbers || result.meta) && {
    slot: "numbers",
    title: "Цифры речи",
    summary: facts.numbers ?? result.meta ?? undefined,
    body: (
      <>
        {result.meta && <p className="sv-small">{result.meta}</p>}
        <div ref={refs.numbers} />
      </>
    ),
  },
  result.transcript.trim() !== "" && {
    slot: "speech",
    title: "Ваша речь с метками",
    summary: facts.speech ?? undefined,
    body: <div ref={refs.speech} />,
  },
  result.hasComparison && {
    slot: "compare",
    title: "Было → стало",
    summary: result.change ?? undefined,
    body: <div ref={refs.compare} />,
  },
  {
    slot: "details",
    title: "Подробный разбор",
    summary: detailsRowCaption(result.got),
    body: (
      <>
        {result.got && <GotLine got={result.got} />}
        {result.digest && <Digest text={result.digest} />}
        {result.milestone}
        <ResultPortalsContext value={portals}>{result.panel}</ResultPortalsContext>
        {result.notes && (
          <>
            <h3 className="sv-heading">Запись и заметки</h3>
            {result.notes}
          </>
        )}
      </>
    ),
  },
  examplesRow(result.analysis),
  Boolean(result.rating) && {
    slot: "rate",
    title: "Разбор помог?",
    inline: result.rating,
  },
  result.onShare
    ? {
        slot: "share",
        title: "Поделиться",
        summary: "Карточка результата",
        onAction: result.onShare,
      }
    : null,
];
