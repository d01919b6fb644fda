import { listOf, oneOf } from "../api/readers";
import { BASE_TRAINER_KEYS, type BaseTrainerKey } from "../api/trainers/start-now";
import { messengerWebApp } from "../core/host/platform";
import { readStoredJson, writeStoredJson } from "../core/storage";
import { subjectKey } from "../core/token-subject";
import { readTelegramCloudItem, writeTelegramCloudItem } from "../core/util/telegram-cloud";

/* Trainers that somebody wants to find first. The messenger takes them along to other devices. */

export const PINNED_MAX = 2;

export const PIN_MENU_COPY = {
  pin: "Закрепить первым",
  unpin: "Открепить",
  cancel: "Отмена",
  pinnedFull: "Закрепить можно два тренажёра — самый ранний открепится.",
} as const;

const KEY = "sanvel.home.pinnedTrainers.v1";
const CLOUD_KEY = "home_pinned_trainers_v1";

/** Whatever was stored: the latest trainers in it, each once. */
function normalizePinnedTrainers(value: unknown): BaseTrainerKey[] {
  const trainers = listOf(value, (key) => oneOf(key, BASE_TRAINER_KEYS));
  return [...new Set(trainers)].slice(-PINNED_MAX);
}

export const readPinnedTrainers = (token: string): BaseTrainerKey[] =>
  readStoredJson(subjectKey(KEY, token), normalizePinnedTrainers);

/** For a new device. Null when the messenger keeps none, or takes too long to say. */
export async function readCloudPinnedTrainers(
  messenger = messengerWebApp(),
  timeoutMs = 1500,
): Promise<BaseTrainerKey[] | null> {
  const text = await readTelegramCloudItem(messenger, CLOUD_KEY, timeoutMs);
  try {
    return text ? normalizePinnedTrainers(JSON.parse(text)) : null;
  } catch {
    return null;
  }
}

export const keepPinnedTrainers = (token: string, trainers: readonly BaseTrainerKey[]) =>
  writeStoredJson(subjectKey(KEY, token), normalizePinnedTrainers(trainers));

/** Here and in the messenger. */
export function writePinnedTrainers(token: string, trainers: readonly BaseTrainerKey[]): void {
  keepPinnedTrainers(token, trainers);
  const text = JSON.stringify(normalizePinnedTrainers(trainers));
  void writeTelegramCloudItem(messengerWebApp(), CLOUD_KEY, text);
}

/** One more than there is room for lets the earliest go. */
export const togglePinnedTrainer = (
  pinned: readonly BaseTrainerKey[],
  trainer: BaseTrainerKey,
): BaseTrainerKey[] =>
  pinned.includes(trainer)
    ? pinned.filter((key) => key !== trainer)
    : [...pinned, trainer].slice(-PINNED_MAX);

/** The pinned ones, then the recommended one, then the others as they were. */
export function orderTrainersWithPins<Tile extends { id: BaseTrainerKey }>(
  tiles: readonly Tile[],
  pinned: readonly BaseTrainerKey[],
  recommended: BaseTrainerKey | null,
): Tile[] {
  const first = new Set(recommended ? [...pinned, recommended] : pinned);
  const found = [...first].flatMap((id) => tiles.find((tile) => tile.id === id) ?? []);
  return [...found, ...tiles.filter(({ id }) => !first.has(id))];
}
