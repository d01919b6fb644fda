import * as v from "valibot";
import { countWithPluralRu } from "../../core/plural-ru";
import { count, listOf, positive, trimmedText, uuid, whole } from "./atoms";

export const DICTION_CONTRACT_MODES = [
  "tongue_twisters",
  "simple_sounds",
  "complex_sounds",
  "complex_texts",
] as const;
export type DictionMode = (typeof DICTION_CONTRACT_MODES)[number];

/** How fast a card is read out and spoken. */
export const DICTION_CONTRACT_TEMPOS = ["slow", "normal", "fast"] as const;

/** What people say of their own take. */
export const DICTION_RATINGS = ["clean", "stumble", "blurred"] as const;
export type DictionRating = (typeof DICTION_RATINGS)[number];

export const DICTION_RATING_LABELS: Record<DictionRating, string> = {
  clean: "Чётко",
  stumble: "С запинкой",
  blurred: "Смазан звук",
};

export const selfRatingLine = (clean: number, total: number) =>
  `чётко ${clean} из ${total} · по вашей оценке`;

/** Cards in a round; as many clean ones in a row at the normal tempo open the fast one. */
export const DICTION_ROUND_CARDS = 3;
/** "3 карточки" */
export const DICTION_ROUND_TEXT = countWithPluralRu(
  DICTION_ROUND_CARDS,
  "карточка",
  "карточки",
  "карточек",
);

export const dictionCardMetaSchema = v.object({
  dictionLevel: whole(1, 5),
  dictionGoal: trimmedText(1, 300),
  dictionParts: listOf(trimmedText(1, 1000), 1, 24),
  /** The card's own pace, whatever tempo it is practised at. */
  dictionPace: v.picklist(["slow", "steady", "fast"]),
  dictionRepetitions: whole(1, 10),
  /** May begin with the part to watch: "В «скворец»: …". */
  dictionCue: trimmedText(1, 300),
  dictionOrder: whole(1, 100_000),
});
export type DictionCardMeta = v.InferOutput<typeof dictionCardMetaSchema>;

/** The diction fields of a card: all of them, or none when any is wrong. */
export function parseDictionFields(metadata: unknown): DictionCardMeta | Partial<DictionCardMeta> {
  const parsed = v.safeParse(dictionCardMetaSchema, metadata);
  return parsed.success ? parsed.output : {};
}

const dictionModeSummarySchema = v.object({
  mode: v.picklist(DICTION_CONTRACT_MODES),
  clean: count,
  recorded: count,
  fastUnlocked: v.boolean(),
  /** Clean cards in a row so far. */
  fastStreak: v.optional(whole(0, DICTION_ROUND_CARDS - 1)),
});

export const dictionSummarySchema = v.object({
  days: v.literal(14),
  modes: v.pipe(
    v.array(dictionModeSummarySchema),
    v.length(DICTION_CONTRACT_MODES.length),
    v.check((modes) => new Set(modes.map(({ mode }) => mode)).size === modes.length),
  ),
  recommendation: v.nullable(
    v.object({
      mode: v.picklist(DICTION_CONTRACT_MODES),
      cards: v.optional(positive, DICTION_ROUND_CARDS),
    }),
  ),
  recordedToday: v.optional(count),
});
/** The last two weeks of diction practice. */
export type DictionSummary = v.InferOutput<typeof dictionSummarySchema>;

export const dictionAttemptReplySchema = v.object({
  attemptId: uuid,
  /** False when the server had the attempt already. */
  created: v.boolean(),
  fastUnlocked: v.boolean(),
  /** This very attempt opened the fast tempo. */
  justUnlocked: v.boolean(),
  summary: dictionSummarySchema,
});
export type DictionAttemptReply = v.InferOutput<typeof dictionAttemptReplySchema>;

/** Opening a card counts once a day. */
export const tongueOpenIdempotencyKey = (cardId: string, day: string, userId?: string) =>
  userId ? `tongue-user:${userId}:${cardId}:${day}` : `tongue:${cardId}:${day}`;

const ID = "[\\da-f]{8}(?:-[\\da-f]{4}){3}-[\\da-f]{12}";
const IS_ID = new RegExp(`^${ID}$`, "i");
const OPENING = new RegExp(
  `^(?:tongue:(.+)|tongue-user:${ID}:(.+)|native:${ID}:tongue:(${ID})):\\d{4}-\\d\\d-\\d\\d$`,
  "i",
);

/** The card that was opened under a key as above; the phone shell has a form of its own. */
export function parseDictionDrawKey(idempotencyKey: string): string | null {
  const [, ...cards] = idempotencyKey.match(OPENING) ?? [];
  const card = cards.find(Boolean) ?? null;
  return card && IS_ID.test(card) ? card.toLowerCase() : card;
}
