/*
 * Pins down which questions are refused, with which exact message, and what comes back for those
 * that pass. The rows of the table start from small bases and spoil or add one thing. Since the
 * validator stops at its first fault, the messages also depend on the order of its checks, and
 * moving a check can change them. The last test looks at the size limits alone.
 */
import { expect, test } from "vitest";
import { isBoundedQuestionObject, validateNativeQuestion } from "./question-rules";

const OPTIONS = [
  { id: "a", label: "Тезис" },
  { id: "b", label: "Пример" },
];
/**
 * The part that all fixtures share; by itself it has neither options nor an answer. QUESTION is
 * whole, while MATRIX and CLOZE still wait for their rows.
 */
const CHOICE = { id: "q1", type: "single_choice", atSec: 5, question: "Что дальше?" };
const QUESTION = { ...CHOICE, options: OPTIONS, correctIds: ["a"] };
const MATCHING = { ...CHOICE, type: "matching", pairs: [{ id: "1", left: "А", right: "Б" }] };
const MATRIX = { ...CHOICE, type: "matrix", columns: OPTIONS };
const CLOZE = { ...CHOICE, type: "cloze" };
const URL = "https://media.example/a.webp";
/**
 * Formed as a UUID, which an asset id has to be when it comes without an address.
 */
const ASSET = "8a1b7a5e-00aa-4000-8000-000000000001";

/**
 * The validator's default path, with which each expected message begins.
 */
const path = "question";
const identities = "invalid or duplicate identities";

// Some rows sit right at a limit: 10 001 letters are one too many, and " a " equals "a" once
// trimmed. The asset "7" fails for want of an address, since it is no UUID. The correct id "c"
// gets past all the field checks and fails only when the question is read. The last row has sound
// items, but a single choice doesn't keep them.
test.each<[object, string]>([
  [{ ...QUESTION, note: "я".repeat(10_001) }, `${path}: invalid bounded question object`],
  [{ ...QUESTION, kind: "quiz" }, `${path}: ambiguous assessment metadata`],
  [{ ...QUESTION, id: " " }, `${path}: invalid question identity`],
  [{ ...QUESTION, attemptPolicy: "twice" }, `${path}: invalid attempt policy`],
  [{ ...QUESTION, points: "many" }, `${path}.points: non-finite number`],
  [{ ...QUESTION, points: -1 }, `${path}: negative points`],
  [{ ...QUESTION, partial: 1 }, `${path}.partial: invalid boolean`],
  [{ ...QUESTION, correctIds: [] }, `${path}.correctIds: invalid values`],
  [{ ...QUESTION, correctIds: ["a", " a "] }, `${path}.correctIds: ${identities}`],
  [{ ...QUESTION, options: [...OPTIONS, "c"] }, `${path}.options: malformed authored rows`],
  [{ ...QUESTION, options: [...OPTIONS, { id: "c" }] }, `${path}.options: missing label`],
  [
    { ...MATCHING, pairs: [{ id: "1", left: "А", right: " " }] },
    `${path}.pairs.right: missing text`,
  ],
  [
    { ...MATRIX, rows: [{ id: "r", label: "Строка", correctIds: ["a", "b"] }] },
    `${path}: single matrix row has multiple answers`,
  ],
  [{ ...MATRIX, rows: [{ id: "r", label: "Строка" }] }, `${path}: empty answer choices`],
  [{ ...CLOZE, cloze: [{ id: "a", alternatives: ["и"] }] }, `${path}: invalid blank kind`],
  [
    { ...CLOZE, cloze: [{ id: "a", alternatives: ["и"], kind: "select", distractors: ["и"] }] },
    `${path}: ${identities}`,
  ],
  [{ ...QUESTION, range: [1, 2], value: 1 }, `${path}: ambiguous slider range`],
  [{ ...QUESTION, accepted: ["3"], numericTarget: 3 }, `${path}: ambiguous short answer`],
  [{ ...QUESTION, correct: true, correctBoolean: false }, `${path}: conflicting boolean answer`],
  [{ ...QUESTION, correctId: "b" }, `${path}: conflicting choice answer`],
  [
    { ...QUESTION, media: { assetId: "7" } },
    `${path}.media: stimulus URL unavailable; unresolved asset identity must be a UUID`,
  ],
  [{ ...QUESTION, media: { url: URL }, mediaUrl: "" }, `${path}: conflicting stimulus URLs`],
  [{ ...QUESTION, mediaUrl: "/a.webp" }, `${path}.mediaUrl: invalid stimulus URL`],
  [
    { ...QUESTION, options: [{ ...OPTIONS[0], image: "ftp://a/b" }, OPTIONS[1]] },
    `${path}.options.image: invalid stimulus URL`,
  ],
  [{ ...QUESTION, correctIds: ["c"] }, `${path}: unsupported or malformed question semantics`],
  [{ ...QUESTION, items: OPTIONS }, `${path}.items: authored rows dropped`],
])("%j is refused", (question, message) => {
  // The code is the same for all refusals, so only the message shows that the intended check was
  // the one that failed.
  expect(() => validateNativeQuestion(question)).toThrow(
    expect.objectContaining({ code: "COURSE_CONTENT_INVALID", message }),
  );
});

// Only ids must differ, and here they are the left sides. The distractors are checked among
// themselves, not against the pairs, whereas a blank refuses such a repetition.
test("two pairs may have the same right side, and a distractor as well", () => {
  const pairs = ["А", "В"].map((left) => ({ id: left, left, right: "Б" }));
  const question = { ...MATCHING, pairs, distractors: ["Б"] };
  expect(validateNativeQuestion(question)).toMatchObject({ pairs, distractors: ["Б"] });
});

test("what is whole passes, also when an asset has no address yet", () => {
  // A number may come as text: "3" is accepted and returned as 3.
  expect(validateNativeQuestion({ ...QUESTION, points: "3" })).toMatchObject({ points: 3 });
  // Without a kind, media counts as an image. No address is invented for it, so mediaUrl must be
  // absent and not merely empty.
  const { media, ...question } = validateNativeQuestion({ ...QUESTION, media: { assetId: ASSET } });
  expect(media).toEqual({ kind: "image", assetId: ASSET });
  expect(question).not.toHaveProperty("mediaUrl");

  const hotspots = [
    { id: "a", label: "Рука", shape: { kind: "circle", x: 0.5, y: 0.5, radius: 0.1 } },
  ];
  const spot = { ...CHOICE, type: "hotspot", hotspots };
  expect(validateNativeQuestion({ ...spot, background: { assetId: ASSET } })).toMatchObject({
    background: { assetId: ASSET },
  });
  // With a good address the asset id needn't be a UUID, so the check of stimuli lets this one
  // through. It is refused at the end, because the question that was read no longer has it.
  const background = { url: URL, assetId: "not a name" };
  expect(() => validateNativeQuestion({ ...spot, background })).toThrow("identity dropped");
});

test("only JSON of a bearable size counts as a question", () => {
  // The outermost object has depth 0, so nested(6) has its innermost at 6, the deepest allowed,
  // and nested(7) goes one too far.
  const nested = (depth: number): object => (depth > 0 ? { a: nested(depth - 1) } : {});
  expect([5, 6, 7].map((depth) => isBoundedQuestionObject(nested(depth)))).toEqual([
    true,
    true,
    false,
  ]);
  const loop: Record<string, unknown> = {};
  // An object that holds itself must end at the depth limit, not in endless recursion.
  loop.self = loop;
  // This letter takes two bytes, so a text costs 10 000, two quotes and a flat 8, which makes 10
  // 010. With 8 for the list, 27 texts come to 270 278, above the limit of 262 144.
  const texts = Array(27).fill("я".repeat(5000));
  for (const value of [
    loop,
    new Date(),
    { a: undefined },
    [Number.NaN],
    Array(257).fill(1),
    texts,
  ]) {
    // A Date has a prototype of its own, JSON has no undefined or NaN, and 257 entries are one
    // more than a list may have.
    expect(isBoundedQuestionObject(value)).toBe(false);
  }
  // The 25 texts that are left come to 250 258 and fit.
  expect(isBoundedQuestionObject(texts.slice(2))).toBe(true);
});
