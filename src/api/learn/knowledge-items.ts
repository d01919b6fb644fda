/*
 * Opens single materials, reports what was learnt from them, and keeps the lists of hearts and of
 * things to practise again. Answers are read field by field into fixed shapes, and entries without
 * their essential fields are left out. The two lists are cached for each token, but only a change
 * of hearts drops its list. Completion takes another way than viewing: it goes out as a report
 * that can wait, and it also drops the practice figures.
 */
import { invalidateCache } from "../../core/api/cache";
import { ask, cachedRead, send } from "../endpoint";
import { knowledgeFavoritesCacheKey, knowledgeRepeatCacheKey } from "../keys";
import { dropPracticeFigures } from "../practice/figures";
import { normalizeRitual, type RitualOutcome } from "../practice/rituals";
import { asRecord, listOf, stringValue, withoutAbsent } from "../readers";
import { isReportUnsent, sendReport } from "../trainers/unsent-reports";
import { type KnowledgeFavorite, type KnowledgeItem, peekKnowledgeItems } from "./knowledge";

/**
 * Encoding keeps an id to one part of the path: "a/b" becomes "a%2Fb". `as const` keeps the
 * template type, where a plain string would lose the route.
 */
export const itemPath = (id: string) => `/v1/knowledge/items/${encodeURIComponent(id)}` as const;

/** One item with its whole text. What the list knows of it stands; null when nobody knows it. */
export async function getKnowledgeItem(token: string, id: string): Promise<KnowledgeItem | null> {
  const answer = asRecord(await ask(token, `GET ${itemPath(id)}`));
  // The item may come wrapped in `item` or be the answer itself.
  const item = asRecord(answer.item ?? answer);
  // The item's own text goes before the one in its payload.
  const body = stringValue(item.body) ?? stringValue(asRecord(item.payload).body);

  // Looked up after the answer has come, so a list that arrived in the meantime counts too.
  const listed = peekKnowledgeItems(token)?.find((one) => one.id === id);
  // Only the text is taken from the answer. Without one, the listed text stays, and a title that
  // differs from the list's is ignored.
  if (listed) return { ...listed, body: body ?? listed.body };
  const title = stringValue(item.title);
  // An item that isn't listed needs at least a title; the other fields have defaults.
  if (!title) return null;
  return {
    id: stringValue(item.id) ?? id,
    title,
    summary: stringValue(item.summary) ?? "",
    body: body ?? "",
    type: stringValue(item.type) ?? "card",
    kind: stringValue(item.kind) ?? null,
    hasPdf: item.hasPdf === true,
    pdfUrl: stringValue(item.pdfUrl) ?? null,
    coverUrl: stringValue(item.coverUrl) ?? null,
  };
}

export interface KnowledgeMedia {
  mediaUrl?: string;
  mediaMimeType?: string;
  gallery?: { assetId: string; url: string }[];
}

/** Addresses of films, sounds and pictures work for a while only: these are fresh ones. */
export async function getKnowledgeItemMedia(token: string, id: string): Promise<KnowledgeMedia> {
  const media = asRecord(await ask(token, `GET ${itemPath(id)}/media`));
  const gallery = listOf(media.gallery, (value) => {
    const picture = asRecord(value);
    const assetId = stringValue(picture.assetId);
    const url = stringValue(picture.url);
    // A picture needs both its id and its address; otherwise the falsy value makes `listOf` leave
    // it out.
    return assetId && url && { assetId, url };
  });
  return withoutAbsent({
    mediaUrl: stringValue(media.mediaUrl),
    mediaMimeType: stringValue(media.mediaMimeType),
    gallery: gallery.length > 0 ? gallery : undefined,
  });
}

/**
 * This string is both the call and the id of its report. `isMaterialUnsent` finds a waiting report
 * only because it builds the very same one.
 */
const progressCall = (id: string) => `POST ${itemPath(id)}/progress` as const;

/** It was learnt, and the server hears of it later. */
export const isMaterialUnsent = (token: string, id: string) =>
  isReportUnsent(token, progressCall(id));

export async function markKnowledgeProgress(
  token: string,
  id: string,
  status: "viewed" | "completed",
): Promise<{ contentUnitId: string; status: string; ritual?: RitualOutcome }> {
  const call = progressCall(id);
  // A completion goes through `sendReport`, with the call as its id; a view is simply sent. If
  // either rejects, the figures aren't dropped and the caller gets the error.
  const response = await (status === "completed"
    ? sendReport(token, { call, id: call, bodies: [{ status }] })
    : send(token, call, { status }));
  // The profile counts what was learnt.
  if (status === "completed") dropPracticeFigures(token);
  // Whatever the answer leaves out is filled from the call itself; `ritual` is missing when none
  // can be read.
  const answer = asRecord(await response.json());
  return withoutAbsent({
    contentUnitId: stringValue(answer.contentUnitId) ?? id,
    status: stringValue(answer.status) ?? status,
    ritual: normalizeRitual(answer.ritual),
  });
}

const favorites = cachedRead({
  key: knowledgeFavoritesCacheKey,
  load: async (token) => {
    const { items } = asRecord(await ask(token, "GET /v1/knowledge/favorites"));
    // The "" and undefined in the type are what the `&&` chain below gives when an id, the
    // content's id or the title is missing. Such entries are left out.
    return listOf(items, (value): KnowledgeFavorite | "" | undefined => {
      const favorite = asRecord(value);
      const id = stringValue(favorite.id);
      const contentUnitId = stringValue(favorite.contentUnitId);
      const title = stringValue(favorite.title);
      return (
        id &&
        contentUnitId &&
        title && {
          id,
          contentUnitId,
          title,
          createdAt: stringValue(favorite.createdAt) ?? "",
          type: stringValue(favorite.type) ?? "card",
          summary: stringValue(favorite.summary) ?? "",
          kind: stringValue(favorite.kind) ?? null,
        }
      );
    });
  },
});
export const listKnowledgeFavorites = (token: string): Promise<KnowledgeFavorite[]> =>
  favorites.get(token);

export async function addKnowledgeFavorite(token: string, contentUnitId: string): Promise<void> {
  await send(token, "POST /v1/knowledge/favorites", { contentUnitId });
  // Comes after the request, so a failed one leaves the cached list as it was. The list is
  // dropped, not extended, because the server makes the entry's own id and date.
  invalidateCache(knowledgeFavoritesCacheKey(token));
}

export async function removeKnowledgeFavorite(token: string, contentUnitId: string): Promise<void> {
  await send(token, `DELETE /v1/knowledge/favorites/${encodeURIComponent(contentUnitId)}`);
  invalidateCache(knowledgeFavoritesCacheKey(token));
}

const repeat = cachedRead({
  key: knowledgeRepeatCacheKey,
  load: async (token) => {
    const { items } = asRecord(await ask(token, "GET /v1/knowledge/repeat"));
    // Only the ids are kept; an entry without one is left out.
    return listOf(items, (item) => stringValue(asRecord(item).contentUnitId));
  },
});
/** Ids of what is to be practised again. Who marks one keeps count itself until the next load. */
export const listKnowledgeRepeat = (token: string): Promise<string[]> => repeat.get(token);

const repeatPath = (contentUnitId: string) =>
  `/v1/knowledge/${encodeURIComponent(contentUnitId)}/repeat` as const;

/**
 * Leaves the cached list alone, unlike the hearts: if it was loaded as empty,
 * `listKnowledgeRepeat` can still give an empty list after this.
 */
export async function addKnowledgeRepeat(token: string, contentUnitId: string): Promise<void> {
  await send(token, `PUT ${repeatPath(contentUnitId)}`);
}

export async function removeKnowledgeRepeat(token: string, contentUnitId: string): Promise<void> {
  await send(token, `DELETE ${repeatPath(contentUnitId)}`);
}

/** A material that a link from outside promised. Without `contentUnitId` it isn't ready yet. */
export interface LeadMagnet {
  title: string;
  description: string;
  /**
   * An empty string when the answer has none, so test it for being empty, not for undefined.
   */
  contentUnitId: string;
  kind?: string;
}

export async function resolveLeadMagnet(token: string, id: string): Promise<LeadMagnet> {
  const lead = asRecord(await ask(token, `GET /v1/me/lead-magnets/${encodeURIComponent(id)}`));
  // `String` also takes numbers, so 7 becomes "7", and null or a missing value becomes "". Only
  // `kind` can be absent.
  return withoutAbsent({
    title: String(lead.title ?? ""),
    description: String(lead.description ?? ""),
    contentUnitId: String(lead.contentUnitId ?? ""),
    kind: stringValue(lead.kind),
  });
}
