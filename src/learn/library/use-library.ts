import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  addKnowledgeFavorite,
  getKnowledgeItem,
  getKnowledgeItemMedia,
  listKnowledgeFavorites,
  removeKnowledgeFavorite,
} from "../../api/late";
import {
  getKnowledgeItems,
  type KnowledgeItem,
  peekKnowledgeFavorites,
  peekKnowledgeItems,
  refreshKnowledgeItems,
} from "../../api/learn/knowledge";
import {
  isMaterialUnsent,
  type KnowledgeMedia,
  markKnowledgeProgress,
} from "../../api/learn/knowledge-items";
import type { RitualOutcome } from "../../api/practice/rituals";
import { useNews } from "../../core/news";
import { settleInSession } from "../../core/session/hold-session";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { isCompletedMaterial, isTongueTwister } from "./material";

export type Library = ReturnType<typeof useLibrary>;

/** Without what has a deck of its own, and with the marks that the server hasn't heard of. */
const listed = (token: string, items: KnowledgeItem[] = []) =>
  items
    .filter((item) => !isTongueTwister(item))
    .map((item) =>
      isMaterialUnsent(token, item.id) ? { ...item, progressStatus: "completed" } : item,
    );

/**
 * What came when a material was opened may be on the page: the list lacks it, or has other addresses. One
 * that is older than a mark doesn't know of it.
 */
function withOpened(item: KnowledgeItem, known: KnowledgeItem[], isOlder: boolean): KnowledgeItem {
  const shown = known.find(({ id }) => id === item.id);
  const { body, mediaUrl, gallery } = shown ?? {};
  return {
    ...item,
    ...(isOlder && shown && { progressStatus: shown.progressStatus }),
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
  const [items, setItems] = useState(() => listed(accessToken, peekKnowledgeItems(accessToken)));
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

  /** How often the server has taken a mark. */
  const marks = useRef(0);

  const load = useEffectEvent(async () => {
    const isFirst = items.length === 0;
    if (isFirst) setLoading(true);
    setLoadError(null);
    const isFirstLoad = reloads.count === 0 && news === firstNews;
    const getItems = isFirstLoad ? getKnowledgeItems : refreshKnowledgeItems;
    const marksBefore = marks.current;
    const answer = await settleInSession(accessToken, () =>
      Promise.all([getItems(accessToken), listKnowledgeFavorites(accessToken).catch(() => null)]),
    );
    if (!answer) return;
    if (answer.stage === "ready") {
      const [list, favorites] = answer.data;
      const next = listed(accessToken, list);
      const isOlder = marks.current !== marksBefore;
      setItems((known) => next.map((item) => withOpened(item, known, isOlder)));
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

  /** What was learnt shows at once: the device keeps the mark until the server has it. */
  async function markMaterialProgress(id: string, status: "viewed" | "completed"): Promise<void> {
    const isDone = status === "completed";
    if (isDone) {
      // Its mark is on the way already.
      if (isMaterialUnsent(accessToken, id)) return;
      merge(id, { progressStatus: status });
      guardSecondPress();
    }
    const mark = () => markKnowledgeProgress(accessToken, id, status);
    const answer = await settleInSession(accessToken, mark);
    if (answer?.stage === "ready") {
      marks.current += 1;
      const { status: progressStatus, ritual } = answer.data;
      // It may have been learnt since it was opened.
      const isNewer = (item: KnowledgeItem) => isDone || !isCompletedMaterial(item);
      setItems((list) =>
        list.map((item) => (item.id === id && isNewer(item) ? { ...item, progressStatus } : item)),
      );
      if (isDone && ritual) onProgressRitual(ritual);
    } else if (answer && isDone && !isMaterialUnsent(accessToken, id)) {
      merge(id, { progressStatus: "viewed" });
      enqueueToast({ message: "Не удалось отметить. Попробуйте ещё раз.", tone: "error" });
    }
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
