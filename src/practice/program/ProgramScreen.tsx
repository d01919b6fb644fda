/*
 * Opens a person's program and shows the wait, an error, an empty state or the plan, according to
 * the state that the opening returns. One action serves both the first opening and a retry, and
 * its flag tells them apart. Some time after mounting, the screen also reads the switches again
 * and closes itself if the program is off.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { PROGRAM_COPY } from "../../api/practice/program-copy";
import { useAction } from "../../core/session/use-action";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { EmptyState } from "../../ui/kit/EmptyState";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import type { ProgramEntry } from "../../ui/state/practice/program-requests";
import { readProgramSwitches } from "../../ui/switches/switches";
import { loadProgram, openProgramAt } from "./program-opening";
import { type ProgramOpeners, ProgramPlan } from "./screen/ProgramPlan";
import "./ProgramScreen.css";

/** The switches of a start from the stored copy are fresh by then. */
const SWITCH_CHECK_MS = 2500;

interface ProgramScreenProps extends ProgramOpeners {
  accessToken: string;
  /** Read once, as the screen opens. */
  entry: ProgramEntry | null;
  onClose: () => void;
  onOpenFirstMinute: () => void;
}

/** Fourteen days of short steps. */
export function ProgramScreen({
  accessToken,
  entry,
  onClose,
  onOpenFirstMinute,
  ...openers
}: ProgramScreenProps) {
  // Chooses the text of the wait. It turns true only when the opening gets as far as building, so
  // a plain load keeps its text for screen readers alone.
  const [isBuilding, setBuilding] = useState(false);
  // A retry only loads. It doesn't follow the entry again, so a build or a repeat isn't sent a
  // second time.
  const [opening, open] = useAction(accessToken, (_, isFirstTime: boolean) => {
    setBuilding(false);
    return isFirstTime
      ? openProgramAt(accessToken, entry, () => setBuilding(true))
      : loadProgram(accessToken);
  });

  // As effect events these two see the latest props without being dependencies, so the effect can
  // keep its empty list and a new `onClose` doesn't open the program again.
  const openAtEntry = useEffectEvent(() => void open(true));
  // `onClose` runs only if the switch is off.
  const leaveIfOff = useEffectEvent(() => readProgramSwitches().programV1 || onClose());
  useEffect(() => {
    openAtEntry();
    const timer = setTimeout(() => leaveIfOff(), SWITCH_CHECK_MS);
    // Without this, a screen left within 2.5 s could still call `onClose` later.
    return () => clearTimeout(timer);
  }, []);

  // There are two stages here: the action's says whether the call is over, the data's how it went.
  // A load that the server refused is therefore "ready" outside and "error" inside.
  const opened = opening.stage === "ready" ? opening.data : null;
  return (
    <DetailFrame
      className="sv-program"
      aria-label={PROGRAM_COPY.title}
      title={PROGRAM_COPY.title}
      lead={opened?.stage === "ready" && PROGRAM_COPY.focusLine(opened.program.focus)}
    >
      {!opened && (
        <div className="sv-program__wait" role="status" aria-busy="true">
          <p className={isBuilding ? undefined : "sv-sr-only"}>
            {isBuilding ? PROGRAM_COPY.building : PROGRAM_COPY.loading}
          </p>
          <SkeletonCard lines={3} />
        </div>
      )}
      {opened?.stage === "error" && (
        <div role="alert">
          <EmptyState
            art="error"
            title={opened.message}
            action={{ label: PROGRAM_COPY.retry, size: "md", onClick: () => void open(false) }}
          />
        </div>
      )}
      {opened?.stage === "empty" && (
        <EmptyState
          art="mic"
          title={opened.reason === "no_analysis" ? PROGRAM_COPY.noAnalysis : PROGRAM_COPY.empty}
          action={{ label: PROGRAM_COPY.noAnalysisCta, size: "md", onClick: onOpenFirstMinute }}
        />
      )}
      {opened?.stage === "ready" && <ProgramPlan opened={opened} {...openers} />}
      <button type="button" className="sv-link" onClick={onClose}>
        {PROGRAM_COPY.back}
      </button>
    </DetailFrame>
  );
}
