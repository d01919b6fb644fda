/*
 * Frames the trainer's own panel until a result arrives. The repeat and the other actions come
 * from the same props; whether the repeat is the main button or the first of the links depends on
 * who is in charge of the screen, the panel or this view.
 */
import type { Ref } from "react";
import { ResultV2 } from "../../frame/ResultV2";
import { ResultSkeleton } from "../../ResultSkeleton";
import { otherActions, pendingAction } from "./actions";
import type { ImpromptuResultProps } from "./props";

interface PendingImpromptuProps extends ImpromptuResultProps {
  hasWaitScreen: boolean;
  panelRef: Ref<HTMLDivElement>;
}

/** Around the trainer's own panel while it waits for the analysis. */
export function PendingImpromptu(props: PendingImpromptuProps) {
  const { analysis, waiting, panelActs = false, meta, milestone, notes, hasWaitScreen } = props;
  const repeat = pendingAction(props);
  const others = otherActions(props);
  // Either a panel with its own actions or a wait screen takes the main button away; the repeat
  // isn't lost but leads the links.
  const hasButton = !panelActs && !hasWaitScreen;
  // The skeleton stands only for a take on its way. When the wait is over without a result, the
  // panel remains and the frame itself is marked as pending.
  const hasSkeleton = waiting && !hasWaitScreen;

  return (
    <ResultV2
      pending={!hasSkeleton}
      hue="impromptu"
      heading="Разбор экспромта"
      hero={
        <div ref={props.panelRef} className="rv2__pending">
          {meta && !hasWaitScreen && <p className="sv-small">{meta}</p>}
          {analysis}
        </div>
      }
      primary={hasButton ? repeat : null}
      links={hasButton ? others : [repeat, ...others]}
      aside={milestone}
      details={notes}
      detailsLabel="Запись и заметки"
    >
      {hasSkeleton && <ResultSkeleton label="Готовим разбор…" announce={false} />}
    </ResultV2>
  );
}
