/*
 * Lists the levels of all trainers for two places that differ in title, layout, skeleton and item.
 * Both go through one component, which reads the level store, picks between skeleton, list and
 * error row, and remembers which trainer was tapped. The path sheet belongs to that component too,
 * so an item just reports that it was opened.
 */
import { type ComponentType, useState } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import { Chevron } from "../../../ui/icons/Chevron";
import { LevelsSkeleton } from "../../../ui/state/levels/LevelsSkeleton";
import type { TrainerLevelRow } from "../api";
import { LevelBar } from "../LevelBar";
import { LevelEmblem } from "../LevelEmblem";
import { LevelPathSheet } from "../LevelPathSheet";
import { LevelListSkeleton } from "../LevelSkeletons";
import { useTrainerLevels } from "../store";
import { LEVELS_COPY, levelHeadline, levelsTotalText, levelTitleLine } from "../texts";
import { LevelButton, LevelErrorRow } from "./LevelButton";
import "../../../ui/kit/Row.css";
import "./LevelLists.css";

/** All trainers' levels in the practice tab. */
export const TrainerPathSection = ({ accessToken }: { accessToken: string }) => (
  <AllLevels
    accessToken={accessToken}
    title={LEVELS_COPY.practiceTitle}
    listClass="sv-rows"
    Skeleton={LevelListSkeleton}
    Item={LevelListItem}
  />
);

/** The same in the profile. */
export const ProfileLevelsBlock = ({ accessToken }: { accessToken: string }) => (
  <AllLevels
    accessToken={accessToken}
    title={LEVELS_COPY.profileTitle}
    listClass="sv-levels__grid"
    Skeleton={LevelsSkeleton}
    Item={LevelCell}
  />
);

interface ItemProps {
  row: TrainerLevelRow;
  onOpen: () => void;
}

/**
 * `Skeleton` and `Item` are component types, not elements. Pass ones defined at module level: a
 * function created during render would be a new type each time, and React would mount the list
 * anew.
 */
interface AllLevelsProps {
  accessToken: string;
  title: string;
  listClass: string;
  Skeleton: ComponentType<{ title: string }>;
  Item: ComponentType<ItemProps>;
}

function AllLevels({ accessToken, title, listClass, Skeleton, Item }: AllLevelsProps) {
  const { status, data, retry } = useTrainerLevels(accessToken);
  // Keeps the trainer's key rather than its row, so an open sheet is handed the newest row after a
  // refresh.
  const [chosen, setChosen] = useState<TrainerKey | null>(null);
  // The status is "loading" just while nothing is known. A refresh over known levels stays "ready"
  // and doesn't bring the skeleton back.
  if (status === "loading") return <Skeleton title={title} />;

  // From here on missing data means that loading failed, which is why the other branch is the
  // error row. The sheet stays mounted in both, with a null row while no trainer is chosen.
  return (
    <section className="sv-levels" aria-label={title}>
      <header>
        <h2 className="sv-heading">{title}</h2>
        {data && <p className="sv-small">{levelsTotalText(data.total, data.maxTotal)}</p>}
      </header>
      {data ? (
        <div className={listClass}>
          {data.trainers.map((row) => (
            <Item key={row.trainer} row={row} onOpen={() => setChosen(row.trainer)} />
          ))}
        </div>
      ) : (
        <LevelErrorRow text={LEVELS_COPY.listError} onRetry={retry} />
      )}
      <LevelPathSheet
        row={data?.trainers.find(({ trainer }) => trainer === chosen) ?? null}
        open={chosen !== null}
        onClose={() => setChosen(null)}
      />
    </section>
  );
}

/**
 * Without a next level the bar is full, whatever `progress` says. A master with a level above him
 * gets a bar that still follows `progress`, though its label is then his title instead of a
 * percentage.
 */
const LevelListItem = ({ row, onOpen }: ItemProps) => (
  <LevelButton row={row} className="sv-row sv-row-tappable" onOpen={onOpen}>
    <LevelEmblem level={row.level} size={36} />
    <span className="sv-level-line">
      <b>{row.title}</b>
      <small>{levelTitleLine(row)}</small>
      <LevelBar thin share={row.next ? row.progress : 1} label={levelHeadline(row)} />
    </span>
    <Chevron />
  </LevelButton>
);

/**
 * The grid cell has no bar and shows the tier without the level's number; the number is still in
 * the label that LevelButton sets.
 */
const LevelCell = ({ row, onOpen }: ItemProps) => (
  <LevelButton row={row} className="sv-levels__cell" onOpen={onOpen}>
    <LevelEmblem level={row.level} size={40} />
    <b>{row.title}</b>
    <small>{row.tier}</small>
  </LevelButton>
);
