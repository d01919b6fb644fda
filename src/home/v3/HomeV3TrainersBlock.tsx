/*
 * Shows the trainers' tiles at once and adds their levels later. With `levels` on, the code that
 * finds them is imported after mount; `Source` then passes what it finds to `Told`, which puts it
 * into the state that the tiles read.
 */
import { useEffect, useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { TileLevels, TileLevelsSource } from "../../trainers/levels/TileLevelsSource";
import { HomeTrainersBlock } from "../blocks/HomeTrainersBlock";
import type { HomeModel } from "../home-model";
import "./HomeV3TrainersBlock.css";

interface HomeV3TrainersBlockProps {
  model: HomeModel;
  /** Each tile shows its level, as soon as that is known. */
  levels: boolean;
  recommended: BaseTrainerKey | null;
}

/** The tiles never wait for their levels, and stay where they are when these come. */
export function HomeV3TrainersBlock({ model, levels, recommended }: HomeV3TrainersBlockProps) {
  const [Source, setSource] = useState<typeof TileLevelsSource | null>(null);
  const [tileLevels, setTileLevels] = useState<TileLevels>();

  useEffect(() => {
    if (!levels) return;
    // The setter needs the extra arrow: React would take the bare component for an updater
    // function and call it.
    import("../../trainers/levels/TileLevelsSource").then(
      (module) => setSource(() => module.TileLevelsSource),
      () => {}, // the tiles do without
    );
  }, [levels]);

  return (
    <div className={levels ? "sv-home-levels" : undefined}>
      <HomeTrainersBlock
        model={model}
        recommended={recommended}
        leadInView
        levels={levels ? tileLevels : undefined}
      />
      {levels && Source && (
        <Source accessToken={model.props.accessToken}>
          {(found) => <Told levels={found} tell={setTileLevels} />}
        </Source>
      )}
    </div>
  );
}

interface ToldProps {
  levels?: TileLevels;
  tell: (levels?: TileLevels) => void;
}

/**
 * Carries a value from the render prop up into the parent's state. It does so in an effect because
 * a component must not set another's state while rendering.
 */
function Told({ levels, tell }: ToldProps) {
  useEffect(() => tell(levels), [levels, tell]);
  return null;
}
