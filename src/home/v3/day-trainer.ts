import { asRecord, stringValue } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import type { QuestTrainer } from "./quest";

/*
 * The trainer that the day's training was begun with. Each take brings a new analysis, which may name
 * another weakness: without this, steps that were done would be open again.
 */

const KEY = "sanvel.home.dayTrainer.v1";

export const keepDayTrainer = (token: string, day: string, trainer: QuestTrainer) =>
  writeStoredJson(subjectKey(KEY, token), { day, trainer });

export function readDayTrainer(token: string, today: string): string | null {
  const { day, trainer } = readStoredJson(subjectKey(KEY, token), asRecord);
  return day === today ? (stringValue(trainer) ?? null) : null;
}
