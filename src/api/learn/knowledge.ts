/*
 * Reads knowledge items from the server into one steady form and keeps them per account, as a full
 * list or narrowed to one type. Each answer passes through readItem, which drops what has no title
 * and fills gaps with defaults. The full list is also written to storage, so that
 * peekKnowledgeItems can show something when memory holds no list yet. A refresh drops the cached
 * entry and then takes the same way as an ordinary get.
 */
import {
  invalidateCache,
  peekCached,
  persistResponseCopy,
  readPersistedCopy,
} from "../../core/api/cache";
import { runIfNativeRouteExists } from "../../core/api/native-routes";
import { ask, cachedRead } from "../endpoint";
import {
  accountKey,
  knowledgeFavoritesCacheKey,
  knowledgeItemsCacheKey,
  knowledgeRepeatCacheKey,
} from "../keys";
import {
  asRecord,
  listOf,
  oneOf,
  positiveValue,
  stringValue,
  unlessEmpty,
  wholeListOf,
  withoutAbsent,
} from "../readers";
import { type DictionCardMeta, parseDictionFields } from "../schemas/diction";

interface KnowledgeGalleryImage {
  assetId: string;
  url?: string;
}

/** Something to read, watch, listen to or say; a diction card has the fields of one too. */
export interface KnowledgeItem extends Partial<DictionCardMeta> {
  id: string;
  title: string;
  summary: string;
  body: string;
  type: string;
  kind: string | null;
  /**
   * Can be true while pdfUrl is null: a flag or an asset id in the payload is enough, so check the
   * address before opening it.
   */
  hasPdf: boolean;
  pdfUrl: string | null;
  coverUrl: string | null;
  durationSec?: number;
  estimatedReadingMinutes?: number;
  isNew?: true;
  tags?: string[];
  difficulty?: "easy" | "medium" | "hard";
  /** What to say. */
  phrase?: string;
  dictionMode?: string;
  /** Null until it was opened; absent when the server doesn't say. */
  progressStatus?: string | null;
  mediaUrl?: string;
  mediaMimeType?: string;
  gallery?: KnowledgeGalleryImage[];
}

/**
 * A picture without an id is dropped, while one without an address stays, so whoever shows the
 * gallery must allow for a missing url.
 */
function readGalleryImage(value: unknown): KnowledgeGalleryImage | undefined {
  const { assetId, url } = asRecord(value);
  const id = stringValue(assetId);
  return id ? withoutAbsent({ assetId: id, url: stringValue(url) }) : undefined;
}

/** Fields stand in the item itself or, from older editors, in its payload. */
function readItem(value: unknown): KnowledgeItem | undefined {
  const item = asRecord(value);
  const payload = asRecord(item.payload);
  // The item's own text wins, and the payload is asked only when the item has none.
  const text = (name: string) => stringValue(item[name]) ?? stringValue(payload[name]);

  const title = stringValue(item.title);
  // The title has no fallback, not even in the payload. With nothing but the title "Breath", the
  // item gets the id "Breath", the type "card" and an empty summary.
  if (!title) return undefined;
  const { progressStatus } = item;
  const phrase = text("phrase");
  const pdfUrl = text("pdfUrl");
  const hasPdf = item.hasPdf === true || payload.hasPdf === true;
  // The order is the order of preference, because the first usable address becomes mediaUrl: the
  // item's own three come before the four of the payload.
  const addresses = [
    ...[item.mediaUrl, item.url, item.videoUrl],
    ...[payload.url, payload.mediaUrl, payload.videoUrl, payload.playableUrl],
  ];
  // Diction fields are spread first, so a field of the same name written below replaces them. For
  // the diction reader too, the item's fields lie over those of the payload.
  return withoutAbsent({
    ...parseDictionFields({ ...payload, ...item }),
    id: stringValue(item.id) ?? title,
    title,
    summary: text("summary") ?? "",
    body: text("body") ?? phrase ?? "",
    type: stringValue(item.type) ?? "card",
    kind: text("kind") ?? null,
    hasPdf: hasPdf || Boolean(pdfUrl ?? stringValue(payload.pdfAssetId)),
    pdfUrl: pdfUrl ?? null,
    coverUrl: text("coverUrl") ?? null,
    durationSec: positiveValue(item.durationSec),
    estimatedReadingMinutes: positiveValue(item.estimatedReadingMinutes),
    isNew: item.isNew === true || undefined,
    tags: unlessEmpty(listOf(item.tags ?? payload.tags, stringValue)),
    difficulty: oneOf(text("difficulty"), ["easy", "medium", "hard"]),
    phrase,
    dictionMode: text("dictionMode"),
    progressStatus:
      typeof progressStatus === "string" || progressStatus === null ? progressStatus : undefined,
    mediaUrl: addresses.map(stringValue).find(Boolean),
    mediaMimeType: text("mediaMimeType"),
    gallery: unlessEmpty(listOf(item.gallery ?? payload.gallery, readGalleryImage)),
  });
}

const STORAGE_KEY = "sanvel.knowledge.v1";

const lists = cachedRead({
  key: knowledgeItemsCacheKey,
  // An empty type means all items: the query is then an empty string and the path ends at "items".
  // A type such as "a b" becomes "?type=a%20b".
  load: async (token, type: string = "") => {
    const query = type && `?type=${encodeURIComponent(type)}`;
    const { items } = asRecord(await ask(token, `GET /v1/knowledge/items${query}`));
    const list = listOf(items, readItem);
    // Only the full list is stored. All types would share this one storage key, so a narrowed
    // answer would overwrite the full list with a part of it.
    if (!type) persistResponseCopy(STORAGE_KEY, accountKey(token), list);
    return list;
  },
});

interface KnowledgeChoice {
  type?: string;
}

/** All items, or those of one type. */
export const getKnowledgeItems = (
  token: string,
  { type }: KnowledgeChoice = {},
): Promise<KnowledgeItem[]> => lists.get(token, type);

export function peekKnowledgeItems(
  token: string,
  { type }: KnowledgeChoice = {},
): KnowledgeItem[] | undefined {
  const known = lists.peek(token, type);
  // An empty list in memory is still an answer and is returned as it is. A narrowed request ends
  // here too, since the stored copy holds items of all types.
  if (known || type) return known;
  // What was stored are items already read, not the raw answer, so readItem has to accept its own
  // output.
  const read = (stored: unknown) => wholeListOf(stored, readItem);
  return readPersistedCopy(STORAGE_KEY, accountKey(token), read) ?? undefined;
}

export function refreshKnowledgeItems(token: string): Promise<KnowledgeItem[]> {
  // Must come before the get, which could otherwise be served from the old entry.
  invalidateCache(knowledgeItemsCacheKey(token));
  return getKnowledgeItems(token);
}

const TONGUE_TWISTERS = "tongue_twister";

/**
 * The path has to name the same request that the load makes, so keep it in step with the query
 * built in lists. Nothing is awaited, and the caller learns nothing of the outcome.
 */
export function prefetchTongueDeck(token: string): void {
  const path = `/v1/knowledge/items?type=${TONGUE_TWISTERS}`;
  const load = () => getKnowledgeItems(token, { type: TONGUE_TWISTERS });
  void runIfNativeRouteExists(token, path, load);
}

export const getMediaUrl = ({ mediaUrl }: KnowledgeItem) => mediaUrl;

/** A material that somebody marked with a heart. */
export interface KnowledgeFavorite {
  id: string;
  contentUnitId: string;
  title: string;
  createdAt: string;
  type: string;
  summary: string;
  kind: string | null;
}

export const peekKnowledgeFavorites = (token: string) =>
  peekCached<KnowledgeFavorite[]>(knowledgeFavoritesCacheKey(token));

/** Ids of what somebody wants to practise again. */
export const peekKnowledgeRepeat = (token: string) =>
  peekCached<string[]>(knowledgeRepeatCacheKey(token));
