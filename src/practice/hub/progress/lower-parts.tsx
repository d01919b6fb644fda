/*
 * Holds the state and the small pieces that the layouts share. The hook derives the view from the
 * load status and the rows, passes loading through the skeleton hold, and keeps whether the whole
 * history is open. Callers hand onSkeletonStart to the skeletons they draw and put reveal on their
 * container.
 */
import { type AnimationEventHandler, useCallback, useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { SkeletonSection } from "../../../ui/skeleton/SkeletonSection";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { type HistoryRow, historyViewState } from "../../history/history-rows";
import { HubErrorRow } from "../../loading/HubErrorRow";
import type { LowerBlockProps } from "./lower-block";
import "../../../ui/kit/Card.css";
import "./lower-parts.css";

/* What the lower blocks of both layouts have in common. */

export function useLowerBlock({ status, hasData, rows, onOpenRow }: LowerBlockProps) {
  const state = historyViewState({ status, hasData, empty: rows.length === 0 });
  // Callers test showsSkeleton apart from view, since the hold, not the view, decides whether the
  // skeleton stands.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(state.view === "loading");
  const [isWholeOpen, setWholeOpen] = useState(false);
  const openRow = useCallback(
    (row: HistoryRow) => {
      // A row can be pressed inside the sheet with the whole history, so that closes before the
      // row opens. From the page this changes nothing.
      setWholeOpen(false);
      onOpenRow(row);
    },
    [onOpenRow],
  );
  return { ...state, showsSkeleton, onSkeletonStart, reveal, isWholeOpen, setWholeOpen, openRow };
}

interface BlockSkeletonProps {
  shape: "chart" | "list";
  onStart: AnimationEventHandler;
}

/**
 * Animation events bubble, so a start inside the section reaches this handler as well.
 */
export const BlockSkeleton = ({ shape, onStart }: BlockSkeletonProps) => (
  <div className="sv-skel" onAnimationStart={onStart}>
    <SkeletonSection shape={shape} title={false} />
  </div>
);

export const StaleHistoryRow = ({ onRetry }: { onRetry: () => void }) => (
  <HubErrorRow text="Не удалось обновить историю" onRetry={onRetry} />
);

export const EmptyHistory = () => <p className="sv-hub-fine">Здесь будут ваши разборы и раунды.</p>;

/**
 * The dot just divides the two parts for the eye, so screen readers skip it.
 */
export const HowLink = ({ onPress }: { onPress: () => void }) => (
  <button type="button" className="sv-hub-how" onClick={onPress}>
    Средний балл по вашим разборам <span aria-hidden="true">·</span> <b>Как считается ›</b>
  </button>
);

interface HowSheetProps {
  open: boolean;
  /** About what is not counted from analyses. */
  more?: string;
  onClose: () => void;
}

/**
 * The button and the sheet share onClose, so both ways out leave the caller's state the same.
 */
export const HowSheet = ({ open, more, onClose }: HowSheetProps) => (
  <Sheet
    open={open}
    title="Как считается"
    onClose={onClose}
    footer={
      <Button full size="lg" onClick={onClose}>
        Понятно
      </Button>
    }
  >
    <div className="sv-hub-stack">
      <p>
        Для каждого критерия берём среднее по вашим разборам за 30 дней и сравниваем с предыдущими
        30 днями.
      </p>
      <p>Самооценка и раунды без AI в балл не входят — они видны в истории и в карточке недели.</p>
      {more && <p>{more}</p>}
      <p className="sv-hub-fine">
        AI может ошибаться. Если разбор кажется неверным, запишите ещё раз или напишите в поддержку.
      </p>
    </div>
  </Sheet>
);
