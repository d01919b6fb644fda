import { expect, test } from "vitest";
import { readPrompterDraft, savePrompterDraft } from "./prompter-draft";
import { DEFAULT_SOURCE } from "./texts/source";

const DAY_MS = 24 * 60 * 60 * 1000;

test("a draft is back within a day, and not a minute after it", () => {
  const kept = new Map<string, string>();
  const storage = {
    getItem: kept.get.bind(kept),
    setItem: kept.set.bind(kept),
  } as unknown as Storage;
  const source = { ...DEFAULT_SOURCE, freeform: "Завтрашняя речь" };
  savePrompterDraft(source, storage, 1000);

  expect(readPrompterDraft(storage, 1000 + DAY_MS)).toEqual(source);
  expect(readPrompterDraft(storage, 1000 + DAY_MS + 60_000)).toBeNull();
  expect(readPrompterDraft(storage, 0)).toEqual(source);
  expect(readPrompterDraft(storage, 500 + DAY_MS)).toBeNull();
});
