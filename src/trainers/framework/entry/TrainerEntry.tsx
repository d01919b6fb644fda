import { type ComponentType, lazy, Suspense, useEffect, useEffectEvent, useState } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import { dictionLoadingLabel, ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { useTrainerEntryV3 } from "../../../ui/switches/trainer-looks";
import { loadClassicEntry, loadLeverEntry } from "../entry-code";
import { readEntryExtras, withEntryExtras } from "./extras";
import type { TrainerEntryProps } from "./props";
import { useEntryTrack } from "./use-entry-track";
import "./TrainerEntry.css";

type Entry = ComponentType<TrainerEntryProps>;

/** The first screen of every trainer: what it asks for, and all that can be set before it begins. */
export function TrainerEntry(props: TrainerEntryProps) {
  const hasLever = useTrainerEntryV3() && props.v3 !== undefined;
  const [extras] = useState(readEntryExtras);
  const entryProps = useEntryTrack(withEntryExtras(props, hasLever, extras));
  // Made anew with each visit: code that didn't come last time gets another chance.
  const [{ Lever, Classic }] = useState(() => ({ Lever: leverEntry(), Classic: classicEntry() }));
  const Shown = hasLever ? Lever : Classic;

  return (
    <Suspense fallback={<Loading trainer={props.trainer} />}>
      <Shown {...entryProps} />
    </Suspense>
  );
}

const Loading = ({ trainer }: { trainer?: TrainerKey }) => (
  <div className="sv-entry-loading">
    <ScreenSkeleton label={trainer === "tongue" ? dictionLoadingLabel : "Загружаем тренажёр…"} />
  </div>
);

const classicEntry = (): Entry =>
  loadClassicEntry.loaded()?.TrainerEntryV2 ??
  lazy(async () => ({ default: (await loadClassicEntry()).TrainerEntryV2 }));

const leverEntry = (): Entry =>
  loadLeverEntry.loaded()?.TrainerEntryV3 ??
  lazy<Entry>(async () => {
    try {
      return { default: (await loadLeverEntry()).TrainerEntryV3 };
    } catch {
      return { default: gameOnlyEntry((await loadClassicEntry()).TrainerEntryV2) };
    }
  });

/** The classic entry in the place of the other one. It has no catalog, so the trainer goes on as a game. */
function gameOnlyEntry(Classic: Entry): Entry {
  return function GameOnlyEntry(props) {
    const { experience, onExperience } = props.v3 ?? {};
    const mustSwitch = experience === "practice";
    const goOn = useEffectEvent(() => onExperience?.("game"));
    useEffect(() => {
      if (mustSwitch) goOn();
    }, [mustSwitch]);
    return mustSwitch ? <Loading /> : <Classic {...props} />;
  };
}
