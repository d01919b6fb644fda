/*
 * Checks how long a speech draft is kept, that an older stored entry can still be read, and how
 * edited text is split back into the blocks of a structured speech. The draft tests use an
 * in-memory storage, a signed-in account and a clock they move by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { accountScopedKey } from "../../core/session/scope";
import { memoryStorage, signIn } from "../../core/util/testing";
import { readPrompterDraft, savePrompterDraft } from "./prompter-draft";
import { DEFAULT_SOURCE, sourceWithText } from "./texts/source";

const HOUR_MS = 3_600_000;
const source = { ...DEFAULT_SOURCE, freeform: "Завтрашняя речь" };

beforeEach(() => {
  // Only `Date` is faked; real timers go on working.
  vi.useFakeTimers({ toFake: ["Date"] });
  vi.stubGlobal("localStorage", memoryStorage());
  signIn("anna");
});
afterEach(() => void vi.useRealTimers());

test("a speech that is being prepared waits for a week, also on a phone whose clock goes back", () => {
  savePrompterDraft(source);
  vi.setSystemTime(Date.now() - 48 * HOUR_MS);
  expect(readPrompterDraft()).toEqual(source);
  // The age counts from the read on the clock that went back: 167 hours is within the week of 168,
  // and two more are past it. Counted from the save it would be just 119 and 121.
  vi.setSystemTime(Date.now() + 167 * HOUR_MS);
  expect(readPrompterDraft()).toEqual(source);
  vi.setSystemTime(Date.now() + 2 * HOUR_MS);
  expect(readPrompterDraft()).toBeNull();
});

test("what the version before has stored is found", () => {
  const at = Date.now() - 30 * HOUR_MS;
  localStorage.setItem(
    accountScopedKey("sanvel.prompter.draft.v1"),
    JSON.stringify({ ...source, at }),
  );
  expect(readPrompterDraft()).toEqual(source);
});

test("an edited speech goes back into the parts of its scheme, as long as they are there", () => {
  const speech = { ...DEFAULT_SOURCE, mode: "structure" } as const;
  const blocksOf = (text: string) => sourceWithText(speech, text)?.blocks;

  // A paragraph without a heading stays with the part before it, extra blank lines are dropped,
  // and parts that don't occur come back empty.
  expect(blocksOf("Вчера. Закрыли отчёт.\n\nИ письма.\n\n\nПрошу. Двух людей. ")).toEqual({
    yesterday: "Закрыли отчёт.\n\nИ письма.",
    today: "",
    blocker: "",
    ask: "Двух людей.",
  });
  // Text before the first heading, parts out of order and a part of about 7,000 characters each
  // give undefined instead of blocks.
  expect(blocksOf("Коллеги!\n\nВчера. Закрыли отчёт.")).toBeUndefined();
  expect(blocksOf("Прошу. Двух людей.\n\nВчера. Закрыли отчёт.")).toBeUndefined();
  expect(blocksOf(`Вчера. ${"Отчёт. ".repeat(1000)}`)).toBeUndefined();
});
