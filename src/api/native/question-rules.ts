/*
 * Decides whether a raw question can be asked without loss and returns it as read, or throws an
 * error with the path of the fault. First the size is limited, then single fields, rows, the
 * answer and the stimuli are checked, each with a message of its own. Only then does
 * parseNativeCourseQuestion read the question, and a last step compares the result with the raw
 * value. Later steps lean on earlier ones, so the order matters. The first fault ends the work,
 * and no state outlives a call.
 */
import * as v from "valibot";
import { parseUrl } from "../../core/util/parse-url";
import { asRecord, numberValue, trimmedValue } from "../readers";
import { uuid } from "../schemas/atoms";
import { type CourseQuestion, parseNativeCourseQuestion } from "../schemas/questions";

/*
 * Readers of questions are kind: they leave out what they can't use. A phone app that lives on for
 * years would then ask less than its author wanted, and nobody would notice. So it refuses a question
 * of which anything would be lost, and says where the fault lies.
 */

class CourseContentInvalidError extends Error {
  override name = "CourseContentInvalidError";
  /**
   * The same for each refusal, so callers can recognise this error without reading its message.
   */
  readonly code = "COURSE_CONTENT_INVALID";

  constructor(
    /** "question.options" */
    readonly path: string,
    reason: string,
  ) {
    super(`${path}: ${reason}`);
  }
}

/**
 * The declared return type never lets TypeScript narrow after a call: once "if
 * (!Array.isArray(list)) fail(…)" is passed, list is known to be an array.
 */
function fail(path: string, reason: string): never {
  throw new CourseContentInvalidError(path, reason);
}

type Raw = Record<string, unknown>;

/**
 * Goes by the prototype, so arrays, dates and instances of classes are no records, while an object
 * made with Object.create(null) is one.
 */
function isPlainRecord(value: unknown): value is Raw {
  if (typeof value !== "object" || value === null) return false;
  return [Object.prototype, null].includes(Object.getPrototypeOf(value));
}

/**
 * The limits for items and characters hold for each list, object or string by itself; bytes and
 * values are sums over the whole question. The outermost value has depth 0.
 */
const QUESTION_BOUNDS = {
  items: 256,
  characters: 10_000,
  bytes: 262_144,
  depth: 6,
  values: 20_000,
} as const;

/** Whether a value is JSON of a size that a question can have. */
export function isBoundedQuestionObject(value: unknown): boolean {
  const { items, characters, bytes, depth: deepest, values } = QUESTION_BOUNDS;
  const encoder = new TextEncoder();
  // Both counters stand outside the recursion, so that many small parts can't add up to more than
  // the whole may have.
  let byteCount = 0;
  let valueCount = 0;

  // Counts a value before going into it, so the walk stops soon after a limit is passed. The depth
  // limit also ends an object that contains itself.
  function isBounded(one: unknown, depth: number): boolean {
    valueCount += 1;
    // A flat price for each value; a string pays for its JSON form in UTF-8 on top. An "a" costs 8
    // + 3 = 11, quotes included.
    byteCount += 8;
    if (valueCount > values || depth > deepest) return false;
    if (typeof one === "string") {
      if (one.length > characters) return false;
      byteCount += encoder.encode(JSON.stringify(one)).length;
    }
    if (byteCount > bytes) return false;
    if (Array.isArray(one)) return one.length <= items && areBounded(one, depth);
    if (isPlainRecord(one)) {
      // Keys are walked like values, so a very long key is refused too. { a: 1 } counts as three
      // values, the object, "a" and 1, and costs 8 + 11 + 8 = 27.
      const entries = Object.entries(one);
      return entries.length <= items && areBounded(entries.flat(), depth);
    }
    // Strings have been measured by now. What JSON can't hold, such as undefined, a function, NaN
    // or Infinity, ends as false.
    return one === null || ["string", "boolean"].includes(typeof one) || Number.isFinite(one);
  }
  const areBounded = (all: unknown[], depth: number) =>
    all.every((one) => isBounded(one, depth + 1));

  return isBounded(value, 0);
}

const isText = (value: unknown) => trimmedValue(value) !== undefined;
/**
 * What isn't a text has length 0 here and passes, so pair this with isText wherever a text is
 * required.
 */
const isNoLongerThan = (value: unknown, most: number) => (trimmedValue(value)?.length ?? 0) <= most;

/** Texts that stand for something: each its own, and none blank. */
function checkIdentities(values: unknown[], longest: number, path: string): void {
  // Compared after trimming, so "a" and " a " are one identity. An empty list passes: callers that
  // need at least one entry have to check that themselves.
  const ids = values.map(trimmedValue);
  const areWhole = ids.every((id) => id !== undefined && id.length <= longest);
  if (!areWhole || new Set(ids).size < ids.length) fail(path, "invalid or duplicate identities");
}

/**
 * The mere presence of one of these refuses the question, even with null or false as its value.
 */
const OTHER_ASSESSMENTS = [
  "kind",
  "assessment",
  "questionType",
  "essay",
  "questions",
  "exam",
  "diploma",
];
/**
 * Numbers written as text are fine as long as numberValue can read them.
 */
const NUMBERS = [
  "atSec",
  "points",
  "numericTarget",
  "tolerance",
  "min",
  "max",
  "step",
  "value",
  "minWords",
  "maxWords",
  "maxChars",
];
/**
 * Only real booleans pass here: 1 or "true" is refused.
 */
const SWITCHES = ["caseSensitive", "multiplePerRow", "allowAttachment", "partial"];
/**
 * A name in this list gets two checks: checkRows before reading and a comparison of lengths
 * afterwards.
 */
const ROW_LISTS = ["options", "items", "columns", "pairs", "rows", "cloze"];

/** The question as it will be asked. Throws when that isn't all of it. */
export function validateNativeQuestion(
  raw: unknown,
  index = 0,
  path = "question",
): CourseQuestion<string | undefined> {
  // Has to come first, since it limits the work of all that follows and makes raw a record that
  // can be read by name.
  if (!isPlainRecord(raw) || !isBoundedQuestionObject(raw)) {
    fail(path, "invalid bounded question object");
  }
  // Null counts as present, so a field that is null still has to pass its check.
  const has = (name: string) => raw[name] !== undefined;

  if (OTHER_ASSESSMENTS.some(has)) fail(path, "ambiguous assessment metadata");
  if (has("type") && !isText(raw.type)) fail(path, "invalid question type");
  // An id may be missing here, and the caller that needs one has to ask for it. If there is one,
  // it has at most 128 characters after trimming.
  if (has("id") && !(isText(raw.id) && isNoLongerThan(raw.id, 128))) {
    fail(path, "invalid question identity");
  }
  if (has("attemptPolicy") && !["single", "until_correct"].includes(String(raw.attemptPolicy))) {
    fail(path, "invalid attempt policy");
  }

  for (const name of NUMBERS.filter(has)) {
    if (numberValue(raw[name]) === undefined) fail(`${path}.${name}`, "non-finite number");
  }
  if ((numberValue(raw.points) ?? 0) < 0) fail(path, "negative points");
  for (const name of SWITCHES.filter(has)) {
    if (typeof raw[name] !== "boolean") fail(`${path}.${name}`, "invalid boolean");
  }
  for (const name of ["correctIds", "accepted", "distractors"].filter(has)) {
    const list = raw[name];
    // No distractors is a fair choice, but without a correct id or an accepted text no answer
    // could be right.
    const mayBeEmpty = name === "distractors";
    if (!Array.isArray(list) || (list.length === 0 && !mayBeEmpty)) {
      fail(`${path}.${name}`, "invalid values");
    }
    checkIdentities(list, name === "correctIds" ? 256 : 10_000, `${path}.${name}`);
  }
  for (const name of ROW_LISTS.filter(has)) checkRows(raw, name, path);

  checkAnswer(raw, path);
  checkStimuli(raw, path);
  // The kind reader comes only now, after the checks that can name a fault precisely. What it
  // gives up on gets the general message, for example a correct id "c" among the options "a" and
  // "b".
  const question = parseNativeCourseQuestion(raw, index);
  if (!question) fail(path, "unsupported or malformed question semantics");
  // Needs both forms, the raw and the read one, and so has to be the last step.
  checkNothingLost(raw, question, path);
  return question;
}

function checkRows(raw: Raw, name: string, path: string): void {
  const rows = raw[name];
  const rowsPath = `${path}.${name}`;
  if (!Array.isArray(rows) || rows.length === 0 || !rows.every(isPlainRecord)) {
    fail(rowsPath, "malformed authored rows");
  }
  // A pair without an id is known by its two sides: "A" and "B" give "A-B". The same pair twice is
  // then a duplicate, while another left side with the same right one is not.
  const idOf = ({ id, left, right }: Raw) =>
    name === "pairs" && id === undefined ? `${left}-${right}` : id;
  checkIdentities(rows.map(idOf), 256, rowsPath);

  const label = name === "pairs" ? "left" : "label";
  // Blanks have no label; checkBlank looks at what they have instead.
  if (name !== "cloze" && !rows.every((row) => isText(row[label]))) {
    fail(rowsPath, "missing label");
  }
  if (name === "pairs") {
    // Two pairs may have the same right side: each text can be chosen as often as it stands here.
    if (!rows.every(({ right }) => isText(right) && isNoLongerThan(right, 10_000))) {
      fail(`${path}.pairs.right`, "missing text");
    }
  }
  if (name === "cloze") for (const blank of rows) checkBlank(blank, path);
  if (name === "rows") {
    for (const { correctIds } of rows) {
      // Also settles that correctIds is a list, which the next line relies on. With ["a", "b"] a
      // row is refused unless multiplePerRow is exactly true.
      checkChoices(correctIds, 256, path);
      if (correctIds.length > 1 && raw.multiplePerRow !== true) {
        fail(path, "single matrix row has multiple answers");
      }
    }
  }
}

function checkChoices(
  choices: unknown,
  longest: number,
  path: string,
): asserts choices is unknown[] {
  // Unlike checkIdentities this refuses an empty list. Once it returns, TypeScript knows the
  // choices as an array.
  if (!Array.isArray(choices) || choices.length === 0) fail(path, "empty answer choices");
  checkIdentities(choices, longest, path);
}

/**
 * Missing distractors become an empty list, but null does not and is refused below.
 */
function checkBlank({ alternatives, kind, caseSensitive, distractors = [] }: Raw, path: string) {
  checkChoices(alternatives, 10_000, path);
  if (kind !== "text" && kind !== "select") fail(path, "invalid blank kind");
  if (caseSensitive !== undefined && typeof caseSensitive !== "boolean") {
    fail(path, "invalid blank sensitivity");
  }
  if (!Array.isArray(distractors)) fail(path, "invalid blank distractors");
  // Checked as one pool, since a text in both lists would be right and wrong at once. This holds
  // for a blank of either kind.
  checkIdentities([...alternatives, ...distractors], 10_000, path);
}

/** What is right must not be said in two ways. */
function checkAnswer(raw: Raw, path: string): void {
  const { range, value, accepted, numericTarget, correct, correctBoolean } = raw;
  // A range stands in place of a single value, so [1, 2] together with value 1 is refused. Its
  // ends may be numbers written as text.
  if (range !== undefined) {
    const isPair =
      Array.isArray(range) &&
      range.length === 2 &&
      range.every((end) => numberValue(end) !== undefined);
    if (!isPair || value !== undefined) fail(path, "ambiguous slider range");
  }
  if (accepted !== undefined && numericTarget !== undefined) fail(path, "ambiguous short answer");
  // Both names may be present as long as they say the same.
  if (correct !== undefined && correctBoolean !== undefined && correct !== correctBoolean) {
    fail(path, "conflicting boolean answer");
  }
  const { correctId, correctIds } = raw;
  if (correctId !== undefined && Array.isArray(correctIds)) {
    // A correctId "a" agrees only with the list ["a"]; neither ["b"] nor ["a", "b"] will do. The
    // comparison is exact, without trimming.
    const isSame = correctIds.length === 1 && correctIds[0] === correctId;
    if (!isSame) fail(path, "conflicting choice answer");
  }
}

/** Pictures, sounds and films must have an address, or an asset that can be asked for one. */
function checkStimulus(value: unknown, path: string, urlName = "url", assetName = "assetId"): void {
  if (!isPlainRecord(value)) fail(path, "malformed stimulus reference");
  // The names are parameters because rows keep their address in image and drag objects in
  // imageUrl.
  const { [urlName]: url, [assetName]: asset } = value;
  if (asset !== undefined && !(isText(asset) && isNoLongerThan(asset, 256))) {
    fail(path, "invalid stimulus asset identity");
  }
  // Only a missing address lets the asset stand in for it, and then the asset must be a UUID. An
  // empty address counts as given and fails below.
  if (url === undefined) {
    if (v.is(uuid, asset)) return;
    fail(path, "stimulus URL unavailable; unresolved asset identity must be a UUID");
  }
  const address = parseUrl(trimmedValue(url) ?? "");
  const isWeb = address?.protocol === "https:" || address?.protocol === "http:";
  if (!isWeb || address.username || address.password) fail(path, "invalid stimulus URL");
}

function checkStimuli(raw: Raw, path: string): void {
  const { media, mediaUrl, background } = raw;
  if (media !== undefined) {
    checkStimulus(media, `${path}.media`);
    const { kind = "image", url } = asRecord(media);
    if (!["image", "audio", "video"].includes(String(kind))) fail(path, "invalid stimulus kind");
    // Next to media, mediaUrl may only repeat its address exactly. If media has just an asset, any
    // mediaUrl is a conflict.
    if (mediaUrl !== undefined && mediaUrl !== url) fail(path, "conflicting stimulus URLs");
  } else if (mediaUrl !== undefined) {
    // Wrapped into a record so that the same rule applies; there is no asset to fall back on.
    checkStimulus({ url: mediaUrl }, `${path}.mediaUrl`);
  }
  if (background !== undefined) checkStimulus(background, `${path}.background`);

  for (const name of ["options", "columns", "items"]) {
    for (const row of rowsOf(raw, name)) {
      // A row of text alone has nothing to check. An asset id by itself already makes it a
      // picture.
      const isPicture = row.image !== undefined || row.imageAssetId !== undefined;
      if (isPicture) checkStimulus(row, `${path}.${name}.image`, "image", "imageAssetId");
    }
  }
  for (const object of rowsOf(raw, "dragObjects")) {
    if (object.kind !== "image") continue;
    checkStimulus(object, `${path}.dragObjects.image`, "imageUrl", "imageAssetId");
  }
}

/**
 * A missing list counts as an empty one, so checkNothingLost can set one raw row against none in
 * the question that was read.
 */
const rowsOf = (record: object, name: string): Raw[] => {
  const rows = asRecord(record)[name];
  return Array.isArray(rows) ? rows.map(asRecord) : [];
};

function checkNothingLost(
  raw: Raw,
  question: CourseQuestion<string | undefined>,
  path: string,
): void {
  for (const name of ROW_LISTS.filter((list) => raw[list] !== undefined)) {
    // A matrix may lose its options without being refused; its columns and rows are still
    // compared.
    if (name === "options" && question.type === "matrix") continue;
    // Only the numbers are compared, so a row that was changed but kept goes unnoticed here.
    if (rowsOf(raw, name).length !== rowsOf(question, name).length) {
      fail(`${path}.${name}`, "authored rows dropped");
    }
  }
  const authored = asRecord(raw.background).assetId;
  const kept = asRecord(asRecord(question).background).assetId;
  if (authored !== undefined && authored !== kept) fail(path, "spatial asset identity dropped");
  for (const [index, { imageAssetId }] of rowsOf(raw, "dragObjects").entries()) {
    // Matched by position, so the reader has to keep the order of drag objects: if it left one
    // out, those after it would be compared with the wrong partner.
    const object = rowsOf(question, "dragObjects")[index];
    if (imageAssetId !== undefined && imageAssetId !== object?.imageAssetId) {
      fail(path, "spatial object asset identity dropped");
    }
  }
}
