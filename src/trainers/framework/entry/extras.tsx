/*
 * Wraps an entry's props so that the level row and the challenge card stand above its own `top`,
 * and adds the level path to `more`. That item and the level row meet in one module store, which
 * holds the trainer whose path is open. Each extra sits in its own boundary with its own
 * placeholder, so one can load or fail without the other.
 */
import { type ReactNode, Suspense, useEffect } from "react";
import { isGuestSession } from "../../../core/session/scope";
import { createStore, useStore } from "../../../core/store";
import type { TrainerKey } from "../../../core/trainer-key";
import { ChallengeResultBoundary } from "../../../ui/state/levels/ChallengeResultMount";
import {
  lazyLevelChallengesExport,
  levelChallengesEnabled,
} from "../../../ui/state/levels/challenge";
import {
  LEVELS_COPY,
  trainerLevelsEnabled,
  trainerLevelsUiComponent,
} from "../../../ui/state/levels/levels";
import { LevelRowSkeleton } from "../../levels/LevelSkeletons";
import type { TrainerEntryProps } from "./props";
import "./extras.css";

/**
 * Made once, outside rendering: a component type created on each render would be new to React
 * every time and lose its state.
 */
const TrainerLevelTop = trainerLevelsUiComponent("TrainerLevelTop");
const TrainerChallengeCard = lazyLevelChallengesExport("TrainerChallengeCard");

/** Whose way to the next level is open. */
const openPath = createStore<TrainerKey | null>(null);

/** Guests have neither. */
export const readEntryExtras = () => ({
  hasLevels: trainerLevelsEnabled() && !isGuestSession(),
  hasChallenges: levelChallengesEnabled() && !isGuestSession(),
});

/**
 * Puts the trainer's level and its next challenge above what the trainer shows there. An entry keeps
 * the extras with which it opened.
 */
export function withEntryExtras<Props extends TrainerEntryProps>(
  props: Props,
  compact = true,
  { hasLevels, hasChallenges } = readEntryExtras(),
): Props {
  // With both off the same object goes back, and the entry shows just what its trainer gave it.
  if (!hasLevels && !hasChallenges) return props;
  const { trainer, accessToken, top, more = [] } = props;
  const of = { trainer, accessToken };

  const card = hasChallenges && <Challenge {...of} compact={compact} />;
  // The level row is compact only beside a challenge card. With `compact` true and challenges off,
  // it gets false.
  const level = hasLevels && <Level {...of} compact={compact && hasChallenges} />;
  const path = {
    label: LEVELS_COPY.pathTitle,
    line: LEVELS_COPY.pathLine,
    brand: "more-levels" as const,
    // The press can't reach `Level` through props, so it goes through the store, where `Level`
    // compares the key with its own trainer.
    onClick: () => openPath.set(trainer),
  };
  return {
    ...props,
    top: (
      <>
        <div className={compact ? "sv-entry-status" : "sv-entry-status is-stacked"}>
          {level}
          {card}
        </div>
        {top}
      </>
    ),
    more: hasLevels ? [...more, path] : more,
  };
}

interface ExtraProps {
  trainer: TrainerKey;
  accessToken: string;
  compact: boolean;
}

function Level({ trainer, accessToken, compact }: ExtraProps) {
  const isPathOpen = useStore(openPath) === trainer;
  // The store outlives the component. Without this, a path left open would be open again when the
  // trainer's entry is next mounted.
  useEffect(() => () => openPath.set(null), []);
  return (
    <Extra placeholder={<LevelRowSkeleton />}>
      <TrainerLevelTop
        trainer={trainer}
        accessToken={accessToken}
        compact={compact}
        pathOpen={isPathOpen}
        onPathOpen={() => openPath.set(trainer)}
        onPathClose={() => openPath.set(null)}
      />
    </Extra>
  );
}

const Challenge = (props: ExtraProps) => (
  <Extra
    placeholder={
      <span className={props.compact ? "sv-challenge-slot is-compact" : "sv-challenge-slot"} />
    }
  >
    <TrainerChallengeCard {...props} />
  </Extra>
);

/** When one of these fails, it goes, and the entry stays. */
const Extra = ({ placeholder, children }: { placeholder: ReactNode; children: ReactNode }) => (
  <ChallengeResultBoundary>
    <Suspense fallback={placeholder}>{children}</Suspense>
  </ChallengeResultBoundary>
);
