/*
 * Turns the server's unchecked settings into a week of seven days, and that week into one person's
 * trainers. cleanWeekSchedule checks and tidies the input, or falls back to DEFAULT_WEEK_SCHEDULE;
 * resolveWeekSchedule then puts the favourite into its slots. Both build their result with
 * mapWeek, so it has the days from 1 to 7 even when the input lacks some.
 */
import * as v from "valibot";
import { RETELL_SIZES, TAKE_MAX_TEXT } from "../trainers/trainer-constants";

/** The trainers of the seven-day program, by name and by how long a round takes. */
const PROGRAM_TRAINERS = {
  impromptu: { title: "Экспромт", duration: "1 минута" },
  diagnosis: { title: "Самопрезентация", duration: "1 минута" },
  voice_warmup: { title: "Голос и дыхание", duration: "3 минуты" },
  persuasion: { title: "Убеждение", duration: `до ${TAKE_MAX_TEXT}` },
  retell: { title: "Пересказ", duration: `${RETELL_SIZES[1].retellSec} секунд` },
  speech: { title: "Выступление", duration: "до 5 минут" },
  erudition: { title: "Словарный запас", duration: "1 минута" },
} as const;

export type ProgramTrainerKey = keyof typeof PROGRAM_TRAINERS;
export const PROGRAM_TRAINER_KEYS = Object.keys(PROGRAM_TRAINERS) as ProgramTrainerKey[];

export const trainerTitle = (key: ProgramTrainerKey): string => PROGRAM_TRAINERS[key].title;

/** "«Экспромт» и «Пересказ»" */
export const quoteTrainerTitles = (keys: readonly ProgramTrainerKey[]) =>
  keys.map((key) => `«${trainerTitle(key)}»`).join(" и ");

const WEEK_DAYS = [1, 2, 3, 4, 5, 6, 7] as const;
type WeekDay = (typeof WEEK_DAYS)[number];

/** "favorite" stands for the trainer that the person likes best. */
type WeekSlot = ProgramTrainerKey | "favorite";
export type WeekSchedule = Record<WeekDay, WeekSlot[]>;

/**
 * cleanWeekSchedule hands out this very object and its lists, so a caller that changed its result
 * in place would change the default too.
 */
export const DEFAULT_WEEK_SCHEDULE: WeekSchedule = {
  1: ["impromptu"],
  2: ["diagnosis"],
  3: ["voice_warmup"],
  4: ["persuasion"],
  5: ["retell"],
  6: ["speech"],
  7: ["erudition", "favorite"],
};

/**
 * Counted after cleaning: spin, impromptu, tongue and retell are four slots sent but two kept,
 * which fits.
 */
const MOST_SLOTS_A_DAY = 3;

/**
 * Spin and tongue have no entry in PROGRAM_TRAINERS, but they must pass here, or a week that names
 * them would be refused before cleaning can replace or drop them.
 */
const configuredSlots = v.pipe(
  v.array(v.picklist([...PROGRAM_TRAINER_KEYS, "favorite", "spin", "tongue"])),
  v.maxLength(8),
);

const configuredWeekSchema = v.object({
  days: v.pipe(
    v.record(v.picklist(WEEK_DAYS.map(String)), configuredSlots),
    v.check((days) => Object.keys(days).length > 0),
  ),
});

const unique = <Item>(items: Item[]) => [...new Set(items)];

const mapWeek = <Slot>(slotsOf: (day: WeekDay) => Slot[]) =>
  Object.fromEntries(WEEK_DAYS.map((day) => [day, slotsOf(day)])) as Record<WeekDay, Slot[]>;

/** A week from the server's settings. One that asks too much, or says what we don't know, is ours. */
export function cleanWeekSchedule(input: unknown): WeekSchedule {
  const parsed = v.safeParse(configuredWeekSchema, input);
  if (!parsed.success) return DEFAULT_WEEK_SCHEDULE;

  const week = mapWeek((day) => {
    const slots = parsed.output.days[day];
    // Only a day that was not sent takes ours. An empty list is truthy and stays a day without
    // trainers.
    if (!slots) return DEFAULT_WEEK_SCHEDULE[day];
    const offered = slots.filter((slot) => slot !== "tongue");
    return unique(offered.map((slot) => (slot === "spin" ? "impromptu" : slot)));
  });
  const isTooMuch = Object.values(week).some((slots) => slots.length > MOST_SLOTS_A_DAY);
  return isTooMuch ? DEFAULT_WEEK_SCHEDULE : week;
}

/** The week of one person. */
export const resolveWeekSchedule = (
  schedule: Partial<WeekSchedule>,
  favorite?: ProgramTrainerKey | null,
): Record<WeekDay, ProgramTrainerKey[]> =>
  mapWeek((day) => {
    const trainers = schedule[day]?.map((slot) => (slot === "favorite" ? favorite : slot)) ?? [];
    // A missing favourite leaves a gap, which goes first. A favourite equal to another slot then
    // merges with it, so erudition twice becomes once.
    return unique(trainers.filter((trainer) => trainer != null));
  });
