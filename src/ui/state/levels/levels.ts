import { createStore, onAccountChange, useStore } from "../../../core/store";
import { createSwitch } from "../../../core/switch-store";
import type { TrainerKey } from "../../../core/trainer-key";
import { createChunkPort } from "../../lazy/chunk-port";

export const LEVELS_COPY = {
  pathTitle: "Путь уровней",
  pathLine: "Что нужно до следующего уровня",
  practiceTitle: "Ваш путь",
  profileTitle: "Уровни",
};

/** Levels that the server says were reached in one trainer, to be celebrated once. */
export interface LevelCeremony {
  trainer: TrainerKey;
  /** The highest of them. */
  level: number;
  tier: string;
  /** The trainer's. */
  title: string;
  levels: number[];
}

/** What trainers, results and profile show of the levels. A further part is one more line here. */
const levelsUi = createChunkPort<{
  LevelCeremonyHost: { token: string };
  ProfileLevelsBlock: { accessToken: string };
  TrainerPathSection: { accessToken: string };
  TrainerLevelTop: {
    trainer: TrainerKey;
    accessToken: string;
    pathOpen: boolean;
    onPathOpen: () => void;
    onPathClose: () => void;
    compact?: boolean;
  };
}>();
export const plugInTrainerLevelsUi = levelsUi.plugIn;
export const loadTrainerLevelsUi = levelsUi.load;
export const trainerLevelsUiComponent = levelsUi.component;

const trainerLevels = createSwitch();
export const trainerLevelsEnabled = trainerLevels.get;
export const useTrainerLevelsEnabled = () => useStore<boolean>(trainerLevels);
export function setTrainerLevels(flag: unknown): void {
  trainerLevels.set(flag);
  if (trainerLevels.get()) levelsUi.preload();
  else pending.set(NONE);
}

const levelPathV2 = createSwitch();
export const setLevelPathV2 = levelPathV2.set;
export const useLevelPathV2 = () => useStore(levelPathV2);

const NONE: readonly LevelCeremony[] = [];
const pending = createStore(NONE);
/** Celebrated already. The server may not know it yet and tell the same level again. */
const acknowledged = new Set<string>();

onAccountChange(() => {
  pending.set(NONE);
  acknowledged.clear();
});

export const levelUpKey = ({ trainer, level }: Pick<LevelCeremony, "trainer" | "level">) =>
  `${trainer}:${level}`;

export function enqueueLevelUps(ceremonies: readonly LevelCeremony[]): void {
  if (!trainerLevels.get()) return;
  const known = new Set([...acknowledged, ...pending.get().map(levelUpKey)]);
  const fresh = ceremonies.filter((ceremony) => {
    const key = levelUpKey(ceremony);
    return !known.has(key) && known.add(key);
  });
  if (fresh.length > 0) pending.set([...pending.get(), ...fresh]);
}

export function acknowledgeLevelUps(ceremonies: readonly LevelCeremony[]): void {
  for (const ceremony of ceremonies) acknowledged.add(levelUpKey(ceremony));
  const left = pending.get().filter((ceremony) => !acknowledged.has(levelUpKey(ceremony)));
  if (left.length < pending.get().length) pending.set(left);
}

export const usePendingLevelUps = () => useStore(pending);
export const useHasPendingLevelUps = () => usePendingLevelUps().length > 0;

const ceremonyHolds = createStore(0);

/** For a screen over which a ceremony may appear, as long as it is open. Call the result to end it. */
export function allowLevelCeremony(): () => void {
  ceremonyHolds.set(ceremonyHolds.get() + 1);
  let isHeld = true;
  return () => {
    if (isHeld) ceremonyHolds.set(ceremonyHolds.get() - 1);
    isHeld = false;
  };
}

export const useLevelCeremonyAllowed = () => useStore(ceremonyHolds) > 0;
