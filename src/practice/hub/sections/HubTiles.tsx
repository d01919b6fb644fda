/*
 * Draws the grid of trainer tiles with its skeleton, an error row and the cards below it. The hub
 * model gives order, limits and offline state; the grid turns them into one flat list, works out
 * which tiles take a full row, and hands plain values down. A press goes back through the hub's
 * opener with the trainer, its limit state and the pressed element, while the start of the press
 * already loads the trainer's screen.
 */
import { memo } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import type { TrainerKey } from "../../../core/trainer-key";
import { type UsageLimitState, usageLimitState } from "../../../core/util/usage-limit";
import { DIALOGS_COPY } from "../../../trainers/dialogs/dialogs-copy";
import { extraTrainerMascot } from "../../../trainers/framework/extra-trainers";
import { QUOTA_COPY } from "../../../trainers/framework/quota";
import { classNames } from "../../../ui/class-names";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { RowArt } from "../../../ui/kit/Row";
import { loadScreenChunk } from "../../../ui/lazy/screen-chunks";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import { loadDialogsApp, openDialogs, useDialogsAvailability } from "../../../ui/switches/dialogs";
import { useBrandArt } from "../../../ui/switches/switches";
import { homeTrainerSubtitle, homeTrainerTitle, trainerArtUrl } from "../../../ui/trainer-names";
import { HubErrorRow } from "../../loading/HubErrorRow";
import { type TileStatus, TrainerTile, type TrainerTileProps } from "../../tiles/TrainerTile";
import {
  NETWORK_TRAINERS,
  trainerCounter,
  trainerCounterKey,
  trainerTileStatus,
} from "../../tiles/tile-states";
import { DuelQueueCard, LeagueCardSlot } from "../league/LeagueCards";
import type { PracticeHubModel } from "../model/hub-model";
import type { TileOpener } from "../model/use-tile-opener";
import type { HubLevelInfo, HubLevels } from "./HubLevelsLoader";
import "./HubTiles.css";

const DICTION_DONE_ART = "/trainers/states/diction-done-today.webp";
/** How many tiles are seen without scrolling. */
const EAGER_TILES = 3;

interface PracticeHubTilesProps {
  hub: PracticeHubModel;
  levels?: HubLevels;
  v11?: boolean;
  /** Without it there is no way to the duels. */
  accessToken?: string;
}

export function PracticeHubTiles({
  hub,
  v11 = false,
  accessToken = "",
  levels,
}: PracticeHubTilesProps) {
  // The skeleton replaces just the grid: the error row and the duel card do not wait for it, the
  // league card does. Offline, the error row is left out.
  const { quota, tilesSkeleton } = hub;
  return (
    <>
      {tilesSkeleton ? (
        <section aria-busy="true" aria-label="Загружаем тренажёры">
          <div className="sv-skel sv-hub-tiles" onAnimationStart={hub.onTilesShown}>
            <SkeletonBlock height={148} radius={18} tint="impromptu" wide />
            <SkeletonBlock height={180} radius={18} tint="diction" />
            <SkeletonBlock height={180} radius={18} tint="speech-analysis" />
            <SkeletonBlock height={180} radius={18} tint="persuasion" />
            <SkeletonBlock height={180} radius={18} tint="speech-structure" />
          </div>
        </section>
      ) : (
        <TileGrid hub={hub} levels={levels} v11={v11} />
      )}
      {quota.state === "failed" && !hub.offline && (
        <HubErrorRow text="Не удалось загрузить тренажёры" onRetry={quota.retry} />
      )}
      <DuelQueueCard accessToken={accessToken} />
      {v11 && !tilesSkeleton && <LeagueCardSlot accessToken={accessToken} />}
    </>
  );
}

function TileGrid({ hub, levels, v11 }: PracticeHubTilesProps) {
  const { dialogs } = useDialogsAvailability();
  const { offline, doneToday, nextStep } = hub;
  const { quotas, state: loadState } = hub.quota;

  // Extra tiles follow the ordered ones and come ready-made from the hub, so names and status are
  // worked out here for the ordered ones alone.
  const tiles = [
    ...hub.ordered.map(({ id, title, description, palette, paletteColor }) => ({
      id,
      title: homeTrainerTitle(id, title),
      subtitle: homeTrainerSubtitle(id, description),
      customColor: palette === "custom" ? paletteColor : null,
      status: trainerTileStatus(id, { quotas, loadState, offline, doneToday: doneToday.has(id) }),
    })),
    ...hub.extraTiles,
  ];
  // The first ordered tile is wide. With no ordered tiles this is 0, so an extra tile does not
  // take that place.
  const wideCount = Math.min(1, hub.ordered.length);
  // A tile that would stand alone in the last row takes all of it, or shares it with the talks.
  const isLastAlone = (tiles.length - wideCount) % 2 === 1;
  // Six tiles leave five after the wide one, so the sixth is alone. With v11 and the talks on, it
  // keeps half the row and the talks take the other; otherwise it grows wide. Five tiles leave
  // four, which fill their rows.
  const sharesLastRow = isLastAlone && Boolean(v11) && dialogs;
  const isWide = (index: number) =>
    index < wideCount || (isLastAlone && !sharesLastRow && index === tiles.length - 1);
  // A trainer without a counter has no limit to reach, so its quotas are not read.
  const quotaStateOf = (id: TrainerKey) =>
    trainerCounterKey(id) ? usageLimitState(trainerCounter(id, quotas)) : "unlimited";

  return (
    <section className={classNames("sv-hub-tiles", hub.tilesReveal)} aria-label="Тренажёры">
      {tiles.map(({ id, status, ...tile }, index) => (
        <HubTrainerTile
          key={id}
          {...tile}
          trainer={id}
          layout={isWide(index) ? "wide" : "grid"}
          recommended={id === nextStep?.trainer}
          statusKind={status?.kind}
          statusText={status?.text}
          muted={offline && NETWORK_TRAINERS.has(id)}
          eagerImage={index < EAGER_TILES}
          level={levels?.get(id)}
          quotaState={quotaStateOf(id)}
          onOpen={hub.openTile}
        />
      ))}
      {dialogs && <DialogsSlot half={sharesLastRow} />}
    </section>
  );
}

/** The status comes in two plain values, so that a tile renders only for its own news. */
interface HubTrainerTileProps extends Omit<TrainerTileProps, "status" | "onPress"> {
  statusKind?: TileStatus["kind"];
  statusText?: string;
  /**
   * Worked out in the grid, so that a tile does not get the quotas themselves, whose change would
   * render it again.
   */
  quotaState: UsageLimitState;
  /**
   * The same function for all the tiles, and each adds its own trainer when pressed. A closure
   * made per tile in the grid would be new on each render and undo the memo.
   */
  onOpen: TileOpener;
}

/** The level's line says more than a counter that is still on its way. */
const levelLineStatus = (status: TileStatus, level?: HubLevelInfo | null) =>
  level && status.text === QUOTA_COPY.pending ? null : status;

/**
 * memo compares props shallowly, so what the grid passes must keep its identity while nothing has
 * changed. The status object for TrainerTile is put together in here, after that comparison.
 */
const HubTrainerTile = memo(function HubTrainerTile({
  statusKind: kind,
  statusText: text,
  quotaState,
  onOpen,
  ...tile
}: HubTrainerTileProps) {
  // Read from the rest and not taken out of it, so both still reach TrainerTile in the spread.
  const { trainer, level } = tile;
  // useBrandArt comes first because && stops at the first false: behind the other tests the hook
  // would run on some renders and not on others, which React forbids.
  const isDictionDone = useBrandArt() && trainer === "tongue" && kind === "out";
  // An extra trainer's mascot wins, and the others fall back to the art by key.
  const art = extraTrainerMascot(trainer) ?? trainerArtUrl(trainer);
  return (
    <TrainerTile
      {...tile}
      status={kind && text ? levelLineStatus({ kind, text }, level) : null}
      mascotSrc={isDictionDone ? DICTION_DONE_ART : art}
      onPressStart={() => void loadScreenChunk(trainer)}
      onPress={(element) => onOpen(trainer, quotaState, element)}
    />
  );
});

/**
 * Pointer down starts the loading before the click arrives. A press by keyboard has no pointer
 * down, and then the click alone opens the talks.
 */
const DialogsSlot = ({ half }: { half: boolean }) => (
  <button
    type="button"
    className={classNames("sv-row sv-row-tappable sv-hub-dialogs", half && "sv-hub-dialogs--half")}
    onPointerDown={() => void loadDialogsApp()}
    onClick={() => {
      hapticImpact("light");
      openDialogs("practice_hub");
    }}
  >
    <RowArt path="/practice/rows/dialogs" />
    <span className="sv-row-text">
      <b>
        <BoundText text={DIALOGS_COPY.slot.title} />
      </b>
      <small>
        <BoundText text={DIALOGS_COPY.slot.text} />
      </small>
    </span>
    <span className="sv-row-trailing">
      <Chevron />
    </span>
  </button>
);
