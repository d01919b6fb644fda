/*
 * Checks the rules for materials as plain functions, without rendering anything. Each test builds
 * its materials with one helper and names only the fields that matter to it. The cases follow a
 * material from its label and length through search and ordering to the recommendations, the next
 * step and the tabs. Several expected values rest on rounding or on ties, so a changed threshold
 * or order of checks shows up here.
 */
import { expect, test } from "vitest";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { digestRecentAnalyses, rankForYouMaterials } from "./for-you";
import {
  materialAutoMarkHint,
  materialDurationChip,
  materialMetaLine,
  materialNextStep,
  materialTypeLabel,
} from "./material";
import { matchesMaterialQuery, queryMaterials } from "./material-list";
import { belongsToKnowledgeTab, parseKnowledgeNavigation } from "./navigation";

/**
 * Later spreads win, so the given fields replace the defaults: an untyped article card without
 * length, tags or PDF.
 */
const material = (fields: Partial<KnowledgeItem> = {}): KnowledgeItem => ({
  ...{ id: "1", title: "Пауза", summary: "", body: "", type: "card", kind: null },
  ...{ hasPdf: false, pdfUrl: null, coverUrl: null },
  ...fields,
});

// Media time is rounded but never falls below a minute: 65 s gives 1, 3725 s gives 62, 29 s gives
// 1. Reading time is rounded up, 4.2 to 5. The last two rows differ in sound: the word for podcast
// counts in an audio's title, not in the summary of a silent card.
test.each([
  [{ type: "audio", kind: "podcast", durationSec: 65 }, "Подкаст · 1 мин", "Слушать: 1:05"],
  [{ type: "video", durationSec: 3725 }, "Видео · 1 ч 2 мин", "Смотреть: 1:02:05"],
  [{ durationSec: 29 }, "Статья · 1 мин", "Длительность: 0:29"],
  [{ tags: ["Чек-лист"], estimatedReadingMinutes: 4.2 }, "Чек-лист · 5 мин", /примерно 5 мин$/],
  [{ kind: "book", hasPdf: true, estimatedReadingMinutes: 60 }, "Книга · 1 ч", /примерно 60 мин$/],
  [{ type: "image" }, "Карточка", undefined],
  [{ summary: "О том же говорим в подкасте." }, "Статья", undefined],
  [{ type: "audio", title: "Подкаст о паузах" }, "Подкаст", undefined],
])("%j is called %s", (fields, line, label) => {
  expect(materialMetaLine(material(fields))).toBe(line);
  const told = materialDurationChip(material(fields))?.label;
  if (label instanceof RegExp) expect(told).toMatch(label);
  else expect(told).toBe(label);
});

test("a word is found by its beginning, however it is spelled", () => {
  const found = (query: string) =>
    matchesMaterialQuery(material({ title: "Чётко и медленно", tags: ["чек-лист"] }), query);
  // "лист" stands inside a tag and "четк" is written without the dots of "ё"; a query of
  // punctuation alone filters nothing out.
  expect(["четк", "медл чек", " … ", "лист"].map(found)).toEqual([true, true, true, true]);
  // One word that is not found is enough to reject the material.
  expect(found("четко быстро")).toBe(false);
});

test("filters and orders keep the list's own order among equals", () => {
  const list = [
    material({ id: "long", durationSec: 660 }),
    material({ id: "unknown", progressStatus: "viewed" }),
    material({ id: "done", durationSec: 60, progressStatus: "completed" }),
    material({ id: "ten", durationSec: 600, isNew: true }),
  ];
  const ids = (query: Parameters<typeof queryMaterials>[1]) =>
    queryMaterials(list, query).map(({ id }) => id);
  // Only "ten" is marked new, so it moves to the front and the other three stay as listed.
  expect(ids({})).toEqual(["ten", "long", "unknown", "done"]);
  // The minutes are 1, 10 and 11; the unknown length goes last.
  expect(ids({ sort: "short" })).toEqual(["done", "ten", "long", "unknown"]);
  // Ten minutes still count as short, eleven do not, and neither does an unknown length.
  expect(ids({ filter: "short" })).toEqual(["ten", "done"]);
  expect(ids({ filter: "incomplete" })).toEqual(["ten", "long", "unknown"]);
  expect(ids({ filter: "favorite", favoriteIds: new Set(["done"]) })).toEqual(["done"]);
});

test("the latest analyses recommend what to read", () => {
  // Clarity and structure tie at 50, and the digest is expected to name clarity.
  const scores = { goalFit: 70, clarity: 50, structure: 50, specificity: 80, vocabulary: 90 };
  const digest = digestRecentAnalyses([
    { scores, materialIds: ["b"] },
    { nextAction: { kind: "material", id: "c" } as never, materialIds: ["b"] },
  ]);
  expect(digest).toEqual({
    weak: { criterion: "clarity", trainerId: "diagnosis" },
    recommended: ["b", "c"],
  });

  // The three expected materials stand here in the reverse of their ranking, so list order alone
  // could not pass. "c" is named by an analysis but completed, and "other" meets no reason. The
  // minutes add up to 5 + 10 + 5 = 20.
  const shelf = [
    material({ id: "trainer", tags: ["Самопрезентация"], durationSec: 300 }),
    material({ id: "criterion", tags: ["ясность"], durationSec: 600 }),
    material({ id: "b", durationSec: 300 }),
    material({ id: "c", progressStatus: "completed" }),
    material({ id: "other" }),
  ];
  expect(rankForYouMaterials(shelf, digest)).toMatchObject({
    eyebrow: "Для вас · слабое место «Ясность»",
    headline: "3 материала на 20 минут",
    items: [{ id: "b" }, { id: "criterion" }, { id: "trainer" }],
  });
  // An empty history still gives a digest, but one that no material can match.
  expect(rankForYouMaterials(shelf, digestRecentAnalyses([]))).toBeNull();
  // "other" has no known length, so the headline leaves the minutes out.
  expect(rankForYouMaterials(shelf, { weak: null, recommended: ["other"] })).toMatchObject({
    eyebrow: "Для вас",
    headline: "1 материал",
  });
});

test("the first tag that leads somewhere decides what to practise", () => {
  // "речь" leads nowhere and is passed over; the trainer tag comes before the diction tag and
  // wins.
  const both = material({ tags: ["речь", "Тренажёр", "дикция"] });
  const all = { trainer: true, practice: true, diction: true };
  expect(materialNextStep(both, all)?.cta).toBe("Открыть тренажёр");
  // A switched-off trainer ends the matter: the later diction tag is not tried.
  expect(materialNextStep(both, { ...all, trainer: false })).toBeUndefined();
  expect(materialNextStep(material({ dictionMode: "simple" }), all)?.target).toBe("diction");
});

test("one wrong field in the tabs' settings brings back the default tabs", () => {
  const tabs = (input: unknown) =>
    parseKnowledgeNavigation(input).tabs.map(({ id, label }) => `${id} ${label}`);
  const usual = ["materials Чек-листы", "podcasts Подкасты", "books Книги", "practices Упражнения"];
  // Books move from position 30 to 10 and tie with materials; the smaller id goes first. The label
  // loses its outer spaces.
  expect(tabs({ tabs: [{ id: "books", label: " Полка ", position: 10 }] })).toEqual([
    ...["books Полка", "materials Чек-листы", "podcasts Подкасты", "practices Упражнения"],
  ]);
  // Each mistake just oversteps a rule: a position above 1000, a label over 40 characters, an
  // unknown id.
  for (const mistake of [{ position: 1001 }, { label: "а".repeat(41) }, { id: "films" }]) {
    expect(tabs({ tabs: [{ id: "books", ...mistake }] })).toEqual(usual);
  }
});

test("a podcast by its tag alone stands in two tabs", () => {
  // With neither kind nor sound, the tag alone makes it a podcast, while the article check looks
  // at the kind and lets it through too.
  const tagged = material({ tags: ["подкаст"] });
  expect(materialTypeLabel(tagged)).toBe("Подкаст");
  expect(belongsToKnowledgeTab(tagged, "podcasts")).toBe(true);
  expect(belongsToKnowledgeTab(tagged, "materials")).toBe(true);
  expect(materialAutoMarkHint(tagged, true)).toBe(
    "Отметим сами, когда дослушаете до конца. За отметку начислим XP в профиль.",
  );
});
