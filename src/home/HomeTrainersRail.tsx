/*
 * Builds the row of trainer tiles on the home screen. Base trainers are put in order by
 * orderTrainersWithPins from the pins and the lead. The extras follow them in the order they were
 * given. Both groups take their press behaviour from one local helper, so loading, click events
 * and opening work alike, and positions are counted across the whole row. The component holds no
 * state: what the tiles show comes from the props and the helpers they are passed to.
 */
import { memo } from "react";
import type { BaseTrainerKey, StartNowAction } from "../api/trainers/start-now";
import type { UsageCounters } from "../api/trainers/usage";
import { enqueueBehaviorEvent } from "../core/telemetry/queue";
import type { TrainerKey } from "../core/trainer-key";
import { TrainerTile } from "../practice/tiles/TrainerTile";
import type { ExtraTrainerTile } from "../practice/tiles/tile-states";
import { type ExtraTrainerKey, extraTrainerMascot } from "../trainers/framework/extra-trainers";
import type { TileLevels } from "../trainers/levels/TileLevelsSource";
import { Chapter } from "../ui/kit/Chapter";
import { loadScreenChunk } from "../ui/lazy/screen-chunks";
import { homeTrainerSubtitle, homeTrainerTitle, trainerArtUrl } from "../ui/trainer-names";
import { HOME_COPY } from "./copy";
import { orderTrainersWithPins } from "./pins";
import { homeTileStatus } from "./today/tile-status";

export interface HomeTrainersRailProps {
  /** The first five, as far as they are on. */
  actions: readonly StartNowAction[];
  /**
   * These are not passed to the ordering, so neither a pin nor the lead can move them ahead of a
   * base trainer.
   */
  extras?: readonly ExtraTrainerTile[];
  quotas: UsageCounters | null;
  offline: boolean;
  /**
   * Marks the matching tile, while lead only decides the order. Leaving lead out makes it follow
   * this value; passing null for lead keeps the mark but moves nothing, as a default applies to
   * undefined only.
   */
  recommended: BaseTrainerKey | null;
  /** Stands right after the pinned ones: the recommended trainer, unless the tiles must stay. */
  lead?: BaseTrainerKey | null;
  pinned: readonly BaseTrainerKey[];
  practicedToday?: ReadonlySet<TrainerKey>;
  levels?: TileLevels;
  onOpen: (trainer: BaseTrainerKey, tile?: Element) => void;
  onOpenExtra?: (trainer: ExtraTrainerKey, tile?: Element) => void;
  onAll: () => void;
  onPinMenu?: (trainer: BaseTrainerKey) => void;
  /** Another first tile brings the rail back to its beginning. */
  leadInView?: boolean;
  /** Says nothing about the day: for a guest. */
  plain?: boolean;
}

/** How many tiles are seen without scrolling. */
const EAGER_TILES = 3;

/**
 * memo compares props shallowly, so it saves a render only if the parent keeps the same arrays,
 * sets and callbacks between its own renders.
 */
export const HomeTrainersRail = memo(function HomeTrainersRail({
  actions,
  extras = [],
  quotas,
  offline,
  recommended,
  lead = recommended,
  pinned,
  practicedToday,
  levels,
  onOpen,
  onOpenExtra,
  onAll,
  onPinMenu,
  leadInView = false,
  plain = false,
}: HomeTrainersRailProps) {
  // The first tile of this ordered list also goes into the rail's key below.
  const tiles = orderTrainersWithPins(actions, pinned, lead);

  // Key ties the id to the callback, so a base id can't reach the handler for extras. With five
  // base tiles the second extra gets position 5 + 1 = 6.
  const press = <Key extends TrainerKey>(
    id: Key,
    position: number,
    open?: (trainer: Key, tile?: Element) => void,
  ) => ({
    trainer: id,
    layout: "carousel" as const,
    level: levels?.get(id),
    // Loading starts when the press begins, ahead of onPress. Nothing waits for it, hence the
    // void.
    onPressStart: () => void loadScreenChunk(id),
    // The event is queued before the trainer opens, and also when no handler was given.
    onPress(tile?: Element) {
      enqueueBehaviorEvent("home_tile_click", { id, position });
      open?.(id, tile);
    },
  });

  // With leadInView the div's key holds the first tile's id, so a new first tile mounts a new
  // element that starts unscrolled. Otherwise the key stays "rail" and reordering keeps the scroll
  // position.
  return (
    <Chapter
      title={HOME_COPY.trainersTitle}
      titleId="home-v2-trainers-title"
      action={{ label: HOME_COPY.trainersAll, name: HOME_COPY.ctaAllTrainers, onPress: onAll }}
    >
      <div
        key={leadInView ? `lead-${tiles[0]?.id ?? "none"}` : "rail"}
        className="sv-rail"
        data-ptr-ignore="true"
      >
        {tiles.map(({ id, title, description, palette, paletteColor }, position) => (
          <TrainerTile
            key={id}
            {...press(id, position, onOpen)}
            title={homeTrainerTitle(id, title)}
            subtitle={homeTrainerSubtitle(id, description)}
            mascotSrc={trainerArtUrl(id)}
            status={
              plain
                ? null
                : homeTileStatus(id, quotas, { offline, doneToday: practicedToday?.has(id) })
            }
            recommended={id === recommended}
            muted={offline && id !== "tongue"}
            customColor={palette === "custom" ? paletteColor : null}
            eagerImage={position < EAGER_TILES}
            pinned={pinned.includes(id)}
            onLongPress={onPinMenu && (() => onPinMenu(id))}
          />
        ))}
        {extras.map(({ id, title, subtitle, status }, index) => (
          <TrainerTile
            key={id}
            {...press(id, tiles.length + index, onOpenExtra)}
            title={title}
            subtitle={subtitle}
            mascotSrc={extraTrainerMascot(id)}
            status={plain ? null : status}
            muted={offline && id === "retell"}
          />
        ))}
      </div>
    </Chapter>
  );
});
