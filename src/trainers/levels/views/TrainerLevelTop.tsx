/*
 * Shows a trainer's level as a button that opens the level path sheet. The row comes from
 * useTrainerLevelOf, and the early returns settle guest, error and loading in that order, so the
 * markup below can rely on a row. Whether the sheet is open is the parent's state: this component
 * only reports presses through onPathOpen and onPathClose.
 */
import { useEffect } from "react";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import type { TrainerKey } from "../../../core/trainer-key";
import { classNames } from "../../../ui/class-names";
import { Chevron } from "../../../ui/icons/Chevron";
import {
  requestChallengeStart,
  useLevelChallengesEnabled,
} from "../../../ui/state/levels/challenge";
import { allowLevelCeremony } from "../../../ui/state/levels/levels";
import { LevelBar } from "../LevelBar";
import { LevelEmblem } from "../LevelEmblem";
import { LevelPathSheet } from "../LevelPathSheet";
import { LevelRowSkeleton } from "../LevelSkeletons";
import { useTrainerLevelOf } from "../store";
import { LEVELS_COPY, levelHeadline, levelTitleLine } from "../texts";
import { LevelButton, LevelErrorRow } from "./LevelButton";

interface TrainerLevelTopProps {
  trainer: TrainerKey;
  accessToken: string;
  pathOpen: boolean;
  onPathOpen: () => void;
  onPathClose: () => void;
  /** Beside the challenge's card. */
  compact?: boolean;
}

/** The level above a trainer's entry. */
export function TrainerLevelTop({
  trainer,
  accessToken,
  pathOpen,
  onPathOpen,
  onPathClose,
  compact = false,
}: TrainerLevelTopProps) {
  const { status, data: row, previous, retry } = useTrainerLevelOf(accessToken, trainer);
  const hasChallenges = useLevelChallengesEnabled();
  const isGuest = useGuestMode();
  // Hooks stand above the early returns, so this runs once after mounting for a guest, a failed
  // load or a pending row too.
  useEffect(allowLevelCeremony, []);

  // Only accounts have levels.
  if (isGuest) return null;
  if (status === "error") return <LevelErrorRow text={LEVELS_COPY.loadError} onRetry={retry} />;
  // Reached only when the status isn't an error, so a missing row here means that it is still
  // awaited.
  if (!row) return <LevelRowSkeleton />;

  const headline = levelHeadline(row);
  // The bar may start from the old share only within one level. A previous row of level 3 gives
  // its progress to a new row of level 3, but none to one of level 4, whose share is counted anew;
  // without a previous row it is undefined too.
  const from = previous?.level === row.level ? previous.progress : undefined;
  return (
    <>
      <LevelButton
        row={row}
        className={classNames("sv-level-top", compact && "is-compact")}
        onOpen={onPathOpen}
      >
        <LevelEmblem level={row.level} size={compact ? 36 : 44} />
        <span className="sv-level-line">
          <b>{levelTitleLine(row)}</b>
          {!compact && <small>{headline}</small>}
          {row.next && <LevelBar thin share={row.progress} from={from} label={headline} />}
        </span>
        {!compact && <Chevron />}
      </LevelButton>
      <LevelPathSheet
        row={row}
        open={pathOpen}
        onClose={onPathClose}
        onStartTrial={hasChallenges ? () => requestChallengeStart(trainer) : undefined}
      />
    </>
  );
}
