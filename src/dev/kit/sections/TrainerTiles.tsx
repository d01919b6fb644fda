/*
 * Shows trainer tiles in a grid and in a row that scrolls sideways. The tile helper fills in
 * title, subtitle and picture from the trainer's name, and levelOf prepares the level data; each
 * example then states just what sets it apart.
 */
import { TrainerTile, type TrainerTileProps } from "../../../practice/tiles/TrainerTile";
import { LevelEmblem } from "../../../trainers/levels/LevelEmblem";
import { homeTrainerSubtitle, homeTrainerTitle, trainerArtUrl } from "../../../ui/trainer-names";
import type { KitSection } from "../kit-section";

/**
 * Level 5 is the last, so levelOf(5, 1) has null for next, while levelOf(2, 0.6) points to 3. The
 * emblem is made from the same number and so can't disagree with it.
 */
const levelOf = (level: number, progress: number) => ({
  level,
  next: level === 5 ? null : level + 1,
  progress,
  remaining: null,
  selfReported: false,
  emblem: <LevelEmblem level={level} size={20} />,
});

/**
 * The extra props are spread last, so an example can replace a default as well as add to it.
 * Taking the type from homeTrainerTitle limits the names to those that function accepts.
 */
const tile = (
  trainer: Parameters<typeof homeTrainerTitle>[0],
  props: Partial<TrainerTileProps> = {},
) => (
  <TrainerTile
    trainer={trainer}
    title={homeTrainerTitle(trainer)}
    subtitle={homeTrainerSubtitle(trainer)}
    mascotSrc={trainerArtUrl(trainer)}
    onPress={() => {}}
    {...props}
  />
);

export default {
  group: "Тренажёры",
  title: "Плитки тренажёров",
  wide: true,
  content: (
    <>
      <div className="kit-grid">
        <div style={{ gridColumn: "1 / -1", maxWidth: 390 }}>
          {tile("trainer", { layout: "wide", recommended: true, level: levelOf(2, 0.6) })}
        </div>
        {tile("tongue", {
          level: { ...levelOf(1, 0.5), selfReported: true },
          status: { kind: "done", text: "Сделано сегодня" },
        })}
        {tile("diagnosis", { level: levelOf(5, 1), pinned: true })}
        {tile("situation", { muted: true, status: { kind: "net", text: "Нужен интернет" } })}
        {tile("speech", { recommended: true, status: { kind: "out", text: "На сегодня всё" } })}
        {tile("trainer", { customColor: "#ffcc00", level: levelOf(3, 0.2) })}
      </div>
      <div style={{ display: "flex", gap: 10, overflowX: "auto", padding: "4px 4px 28px" }}>
        {tile("diagnosis", { layout: "carousel", recommended: true, level: levelOf(1, 0.25) })}
        {tile("speech", { layout: "carousel", pinned: true })}
        {tile("tongue", {
          layout: "carousel",
          status: { kind: "done", text: "Сделано сегодня" },
          level: levelOf(4, 0.1),
        })}
      </div>
    </>
  ),
} satisfies KitSection;
