/*
 * Holds the Russian lines that contain a number against what a person should read, word for word.
 * Each row pairs a function of the number with its five readings, and every row runs through the
 * same numbers. Where a line says more than the count, the row cuts the rest away with a replace.
 * Where the function wants something else than the count, the row works backwards: for 5 left of
 * 100 percent it passes 95 as completed, and for 5 minutes a time 300000 ms after zero.
 */
import { expect, test } from "vitest";
import { secondsLeftRu, wordsNoun } from "../core/plural-ru";
import { moduleChipLabel } from "../learn/courses/path";
import { essayLengthLine, essayRequirements } from "../learn/questions/essay-rules";
import { semitoneWord } from "../results/voice-warmup-words";
import { charsLeftLine } from "../support/tickets/support-copy";
import { softenersWord } from "../trainers/coach/views/words";
import { voiceMinuteResult } from "../trainers/erudition/practice/voice-minute";
import { opensLaterLine } from "../trainers/framework/copy";
import { countTopics } from "../trainers/impromptu/modes";
import { formatTimeLeft } from "../trainers/league/duels/duel-copy";
import { formatPoints } from "../trainers/league/league-copy";

/**
 * These stand for the three forms: 1 and 21 take the singular, 2 and 22 the form for a few, 5 the
 * one for many. The readings in each row follow this order, so a number added here needs a reading
 * in all rows. The rows on speech add 20, giving 21, 22, 25, 41 and 42, which keeps the last digit
 * and so the form.
 */
const NUMBERS = [1, 2, 5, 21, 22] as const;

/** What a person reads with each number. */
const LINES: Record<string, [line: (n: number) => string | null, ...read: string[]]> = {
  "words of a draft": [
    (n) => essayLengthLine(`${"я ".repeat(n - 1)}я`).replace(/ ·.*/, ""),
    ...["1 слово", "2 слова", "5 слов", "21 слово", "22 слова"],
  ],
  "signs of a draft": [
    (n) => essayLengthLine("я".repeat(n)).replace(/.* · /, ""),
    ...["1 символ", "2 символа", "5 символов", "21 символ", "22 символа"],
  ],
  "an essay's least length": [
    (minWords) =>
      essayRequirements({ minWords, allowAttachment: false } as Parameters<
        typeof essayRequirements
      >[0]).replace(/.*: /, ""),
    ...["от 1 слова.", "от 2 слов.", "от 5 слов.", "от 21 слова.", "от 22 слов."],
  ],
  "a minute of speech": [
    (n) => voiceMinuteResult(n + 20, 59).title,
    "Вы говорили 21 секунду из 60",
    "Вы говорили 22 секунды из 60",
    "Вы говорили 25 секунд из 60",
    "Вы говорили 41 секунду из 60",
    "Вы говорили 42 секунды из 60",
  ],
  "a shorter time of speech": [
    (n) => voiceMinuteResult(10, n + 20).title,
    "Вы говорили 10 секунд за 21 секунду",
    "Вы говорили 10 секунд за 22 секунды",
    "Вы говорили 10 секунд за 25 секунд",
    "Вы говорили 10 секунд за 41 секунду",
    "Вы говорили 10 секунд за 42 секунды",
  ],
  "a step's clock": [
    secondsLeftRu,
    "Осталась 1 секунда",
    "Осталось 2 секунды",
    "Осталось 5 секунд",
    "Осталась 21 секунда",
    "Осталось 22 секунды",
  ],
  "the time for a duel": [
    (n) => formatTimeLeft(new Date(n * 60_000).toISOString(), 0),
    "осталась 1 минута",
    "осталось 2 минуты",
    "осталось 5 минут",
    "осталась 21 минута",
    "осталось 22 минуты",
  ],
  "the room in a message": [
    (n) => charsLeftLine(4000 - n),
    "Остался 1 знак",
    "Осталось 2 знака",
    "Осталось 5 знаков",
    "Остался 21 знак",
    "Осталось 22 знака",
  ],
  "what is left of a module": [
    (n) =>
      moduleChipLabel({ ordinal: 1, completed: 100 - n, total: 100, locked: false }).replace(
        /.*, /,
        "",
      ),
    "остался 1 процент",
    "осталось 2 процента",
    "осталось 5 процентов",
    "остался 21 процент",
    "осталось 22 процента",
  ],
  "scenarios of higher levels": [
    opensLaterLine,
    "Ещё 1 откроется позже",
    "Ещё 2 откроются позже",
    "Ещё 5 откроются позже",
    "Ещё 21 откроется позже",
    "Ещё 22 откроются позже",
  ],
  topics: [countTopics, "1 тема", "2 темы", "5 тем", "21 тема", "22 темы"],
  points: [formatPoints, "1 балл", "2 балла", "5 баллов", "21 балл", "22 балла"],
  "words under a number": [wordsNoun, "слово", "слова", "слов", "слово", "слова"],
  semitones: [semitoneWord, "полутон", "полутона", "полутонов", "полутон", "полутона"],
  softeners: [
    softenersWord,
    ...["смягчитель", "смягчителя", "смягчителей", "смягчитель", "смягчителя"],
  ],
};

// The row's name fills the title, so a failure says which wording broke.
test.each(Object.entries(LINES))(
  "nouns and verbs go with their number: %s",
  (_, [line, ...read]) => {
    // The arrow passes the number alone; given to map directly, a line function would also receive
    // the index and the array. Comparing whole lists makes a missing or extra reading fail as
    // well.
    expect(NUMBERS.map((n) => line(n))).toEqual(read);
  },
);
