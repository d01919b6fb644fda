import * as v from "valibot";
import { listOf } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

/* Texts that somebody wants to speak again. They lie on this device only, newest first. */

const MAX_FAVORITES = 20;

const favoriteSchema = v.object({
  id: v.string(),
  title: v.string(),
  text: v.string(),
  savedAt: v.string(),
});

export type SpeechFavorite = v.InferOutput<typeof favoriteSchema>;

const speechFavoritesKey = (token: string | null) =>
  subjectKey("sanvel.speech.favorites.v1", token);

export const readSpeechFavorites = (token: string | null): SpeechFavorite[] =>
  readStoredJson(speechFavoritesKey(token), (stored) =>
    listOf(stored, (item) => (v.is(favoriteSchema, item) ? item : null)).slice(0, MAX_FAVORITES),
  );

const othersThan = (token: string | null, id: string) =>
  readSpeechFavorites(token).filter((favorite) => favorite.id !== id);

/** Takes the place of one with the same id. False: it was not kept. */
export function saveSpeechFavorite(token: string | null, favorite: SpeechFavorite): boolean {
  if (!favorite.text.trim()) return false;
  const favorites = [favorite, ...othersThan(token, favorite.id)].slice(0, MAX_FAVORITES);
  return writeStoredJson(speechFavoritesKey(token), favorites);
}

export const removeSpeechFavorite = (token: string | null, id: string): boolean =>
  writeStoredJson(speechFavoritesKey(token), othersThan(token, id));
