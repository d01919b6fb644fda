import { afterEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import { readPrompterDraft, savePrompterDraft } from "./prompter-draft";
import { DEFAULT_SOURCE } from "./texts/source";

const DAY_MS = 24 * 60 * 60 * 1000;

afterEach(() => void vi.useRealTimers());

test("a draft is back within a week, and not a minute after it", () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  vi.stubGlobal("localStorage", memoryStorage());
  const source = { ...DEFAULT_SOURCE, freeform: "Завтрашняя речь" };
  savePrompterDraft(source);

  vi.setSystemTime(Date.now() + 7 * DAY_MS);
  expect(readPrompterDraft()).toEqual(source);
  vi.setSystemTime(Date.now() + 60_000);
  expect(readPrompterDraft()).toBeNull();
});
