import { useEffect, useEffectEvent, useState } from "react";
import {
  addKnowledgeFavorite,
  getKnowledgeItem,
  getKnowledgeItemMedia,
  listKnowledgeFavorites,
  markKnowledgeProgress,
  removeKnowledgeFavorite,
} from "../../api/late";
import {
  getKnowledgeItems,
  type KnowledgeItem,
  peekKnowledgeFavorites,
  peekKnowledgeItems,
  refreshKnowledgeItems,
} from "../../api/learn/knowledge";
import type { KnowledgeMedia } from "../../api/learn/knowledge-items";
import type { RitualOutcome } from "../../api/practice/rituals";
import { useNews } from "../../core/news";
import { settleInSession } from "../../core/session/hold-session";
import { isTongueTwister } from "./material";

export type Library = ReturnType<typeof useLibrary>;

const withoutTwisters = (items: KnowledgeItem[] = []) =>
  items.filter((item) => !isTongueTwister(item));

/** What came when a material was opened may be on the page: the list lacks it, or has other addresses. */
function withOpened(item: KnowledgeItem, known: KnowledgeItem[]): KnowledgeItem {
  const { body, mediaUrl, gallery } = known.find(({ id }) => id === item.id) ?? {};
  return {
    ...item,
    body: item.body || body || "",
    ...(mediaUrl && { mediaUrl }),
    ...(gallery && { gallery }),
  };
}

interface LibraryParts {
  accessToken: string;
  /** Each increase has the server asked again. */
  refreshNonce: number;
  onProgressRitual: (outcome: RitualOutcome) => void;
}

/** The materials, the hearts on them and how far somebody has come with each. */
export function useLibrary({ accessToken, refreshNonce, onProgressRitual }: LibraryParts) {
  const [wasKnown] = useState(() => peekKnowledgeItems(accessToken) !== undefined);
  const [items, setItems] = useState(() => withoutTwisters(peekKnowledgeItems(accessToken)));
  const [favoriteIds, setFavoriteIds] = useState<ReadonlySet<string>>(() =>
    idsOf(peekKnowledgeFavorites(accessToken)),
  );
  const [isLoading, setLoading] = useState(!wasKnown);
  const [answers, setAnswers] = useState(0);
  const [loadError, setLoadError] = useState<string | null>(null);
  const [reloads, setReloads] = useState({ count: 0, refreshNonce });
  if (refreshNonce > reloads.refreshNonce) setReloads({ count: reloads.count + 1, refreshNonce });

  const news = useNews();
  const [firstNews] = useState(news);

  const load = useEffectEvent(async () => {
    const isFirst = items.length === 0;
    if (isFirst) setLoading(true);
    setLoadError(null);
    const isFirstLoad = reloads.count === 0 && news === firstNews;
    const getItems = isFirstLoad ? getKnowledgeItems : refreshKnowledgeItems;
    const answer = await settleInSession(accessToken, () =>
      Promise.all([getItems(accessToken), listKnowledgeFavorites(accessToken).catch(() => null)]),
    );
    if (!answer) return;
    if (answer.stage === "ready") {
      const [list, favorites] = answer.data;
      setItems((known) => withoutTwisters(list).map((item) => withOpened(item, known)));
      if (favorites) setFavoriteIds(idsOf(favorites));
    } else if (isFirst) setLoadError("Не удалось загрузить материалы");
    setLoading(false);
    setAnswers((count) => count + 1);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another token, news and each reload ask anew
  useEffect(() => {
    void load();
  }, [accessToken, news, reloads.count]);

  /** Lays what an answer tells over what is known by then. */
  function merge(id: string, fields: Partial<KnowledgeItem>) {
    setItems((list) => list.map((item) => (item.id === id ? { ...item, ...fields } : item)));
  }

  /** Text, film or sound of a material that the list only names. Tells nobody when it fails. */
  async function loadBody(id: string): Promise<void> {
    const answer = await settleInSession(accessToken, () => getKnowledgeItem(accessToken, id));
    const body = answer?.stage === "ready" && answer.data?.body;
    if (body) merge(id, { body });
  }
  async function loadMedia(id: string): Promise<KnowledgeMedia | undefined> {
    const answer = await settleInSession(accessToken, () => getKnowledgeItemMedia(accessToken, id));
    if (answer?.stage !== "ready") return undefined;
    merge(id, answer.data);
    return answer.data;
  }

  async function markMaterialProgress(id: string, status: "viewed" | "completed"): Promise<void> {
    const mark = () => markKnowledgeProgress(accessToken, id, status);
    const answer = await settleInSession(accessToken, mark);
    if (answer?.stage !== "ready") return;
    merge(id, { progressStatus: answer.data.status });
    if (status === "completed" && answer.data.ritual) onProgressRitual(answer.data.ritual);
  }

  async function toggleFavorite({ id }: KnowledgeItem) {
    const isFavorite = favoriteIds.has(id);
    const setFavorite = (isWanted: boolean) =>
      setFavoriteIds(
        (ids) => new Set([...ids].filter((one) => one !== id).concat(isWanted ? id : [])),
      );
    setFavorite(!isFavorite);
    try {
      await (isFavorite ? removeKnowledgeFavorite : addKnowledgeFavorite)(accessToken, id);
    } catch {
      setFavorite(isFavorite);
    }
  }

  return {
    items,
    favoriteIds,
    isLoading,
    loadError,
    /** How often the server was asked for the list and answered, or failed to. */
    answers,
    wasKnown,
    reload: () => setReloads((last) => ({ ...last, count: last.count + 1 })),
    loadBody,
    loadMedia,
    markMaterialProgress,
    toggleFavorite,
  };
}

const idsOf = (favorites: readonly { contentUnitId: string }[] = []) =>
  new Set(favorites.map(({ contentUnitId }) => contentUnitId));
