/*
 * Extends an entry's props with its track and library marks. The hooks run before the switch is
 * looked at, because React needs the same hooks on every render; with the switch off the props go
 * back untouched.
 */
import { useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import { buildEntryLibrary } from "./library";
import type { TrainerEntryProps } from "./props";
import { emptyEntryStats, useEntryStats } from "./stats";
import { entryStatsTrack } from "./track";
import { useTrainerLevel } from "./trainer-level";

/** Adds what the server knows of somebody's work: the track of three numbers, the marks in the library. */
export function useEntryTrack<Props extends TrainerEntryProps>(props: Props): Props {
  const { trainer, accessToken, library } = props;
  const isOn = useTrainerEntryV11();
  const { stats, failed } = useEntryStats(trainer, accessToken, isOn);
  const level = useTrainerLevel(trainer, accessToken);
  if (!isOn) return props;

  const libraryMarks = library && buildEntryLibrary(library, stats, level);
  // Empty stats stand in until an answer comes, so the pending cells already have their labels.
  const cells = entryStatsTrack(trainer, stats ?? emptyEntryStats(trainer), libraryMarks);
  const pending = cells.map((cell) => ({ ...cell, value: "", pending: true }));
  return { ...props, libraryMarks, track: failed ? undefined : stats ? cells : pending };
}
