/*
 * Draws the list of materials, or what stands in its place: a skeleton, a "nothing found" message
 * with a reset, or the caller's own empty text. Each row joins a cover, a title with a meta line
 * and badge, and a heart. Selection and favourites come in as props and presses go back through
 * callbacks; the only state kept here is a cover address that failed and what the skeleton hook
 * holds. MaterialArt and FavoriteHeart are exported for use outside the list.
 */
import { type ReactNode, useState } from "react";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { hapticSelection } from "../../core/bridge/haptics";
import { trainerArtSources } from "../../ui/brand/art-sources";
import { BrandPicture } from "../../ui/brand/BrandPicture";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { EmptyState, type EmptyStateProps } from "../../ui/kit/EmptyState";
import { SkeletonListRow } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import {
  isCompletedMaterial,
  isPracticeMaterial,
  isViewedMaterial,
  materialDurationChip,
  materialMetaLine,
  materialTypeLabel,
} from "./material";
import "../../ui/kit/Row.css";
import "./MaterialRows.css";

export interface MaterialRowsProps {
  items: readonly KnowledgeItem[];
  isLoading: boolean;
  selectedId: string | null;
  favoriteIds: ReadonlySet<string>;
  /** Somebody searches or filters: this lifts both. */
  onReset?: () => void;
  /** Why there is nothing, when nobody searches. */
  empty: Pick<EmptyStateProps, "title" | "description" | "icon" | "art">;
  onOpen: (material: KnowledgeItem) => void;
  onToggleFavorite: (material: KnowledgeItem) => void;
}

export function MaterialRows({
  items,
  isLoading,
  selectedId,
  favoriteIds,
  onReset,
  empty,
  onOpen,
  onToggleFavorite,
}: MaterialRowsProps) {
  // The hook, not isLoading directly, decides whether the skeleton is drawn. It is told when the
  // skeleton's animation starts, and the class it returns goes on the finished list.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(isLoading);
  if (showsSkeleton) {
    return (
      <div
        className="sv-rows sv-skel sv-materials__skeleton"
        role="status"
        aria-busy="true"
        aria-label="Загружаем материалы"
        onAnimationStart={onSkeletonStart}
      >
        <SkeletonListRow />
        <SkeletonListRow />
        <SkeletonListRow />
        <SkeletonListRow />
      </div>
    );
  }
  // This check comes after the skeleton, so a list still hidden by it is not reported as empty.
  // Having onReset means that a search or filter is active, and then offering the reset helps more
  // than the general empty text.
  if (items.length === 0 && onReset) {
    return (
      <EmptyState
        compact
        art="search"
        title="Ничего не нашли"
        description="Попробуйте другое слово или уберите фильтр."
        action={{ label: "Сбросить", onClick: onReset }}
      />
    );
  }
  if (items.length === 0) return <EmptyState compact {...empty} />;
  // The heart stands beside the opening button, not inside it, because HTML allows no button
  // within a button. A press on the heart therefore does not open the material.
  return (
    <ul className={classNames("sv-rows sv-materials", reveal)}>
      {items.map((item, index) => (
        <li key={item.id} className={item.id === selectedId ? "is-selected" : undefined}>
          <button type="button" className="sv-materials__open" onClick={() => onOpen(item)}>
            <MaterialCover material={item} place={index} />
            <span className="sv-row-text">
              <b>
                <BoundText text={item.title} />
              </b>
              <small title={materialDurationChip(item)?.label}>
                <BoundText text={materialMetaLine(item)} />
                <Badge material={item} />
              </small>
            </span>
          </button>
          <FavoriteHeart
            isFavorite={favoriteIds.has(item.id)}
            onToggle={() => onToggleFavorite(item)}
          />
        </li>
      ))}
    </ul>
  );
}

/**
 * Shows one badge at most, and the order decides which: a completed material that is also new says
 * only "Изучено". With nothing to say it returns a falsy value, which React does not draw.
 */
function Badge({ material }: { material: KnowledgeItem }): ReactNode {
  if (isCompletedMaterial(material)) {
    return (
      <span className="sv-materials__done">
        {" · "}
        <Icon name="check" size={13} /> Изучено
      </span>
    );
  }
  if (isViewedMaterial(material)) return " · начато";
  return material.isNew && <span className="sv-materials__new"> · Новое</span>;
}

/**
 * The keys are the visible labels given by materialTypeLabel. If a label is reworded there, its
 * entry here no longer matches and the picture falls back to the practice or article one.
 */
const ART_BY_LABEL: Record<string, string> = {
  Видео: "video",
  "Чек-лист": "checklist",
  Подкаст: "audio",
  Аудио: "audio",
  Книга: "book",
  PDF: "pdf",
};

/** The picture of its kind. */
export function MaterialArt({ material, size }: { material: KnowledgeItem; size: number }) {
  const label = materialTypeLabel(material);
  const art = ART_BY_LABEL[label];
  // The practice picture is used only for labels without art of their own. A practice labelled
  // "Видео" keeps the video picture, "Квиз" gets the practice one, and an unknown label that is no
  // practice gets "article".
  const isPractice = isPracticeMaterial(material) || ["Дикция", "Квиз"].includes(label);
  const picture =
    !art && isPractice
      ? { src: "/trainers/modes/practice_day.webp" }
      : trainerArtSources(`/materials/type/${art ?? "article"}`);
  return <img {...picture} width={size} height={size} alt="" decoding="async" draggable={false} />;
}

/** Rows that nobody has to scroll to come first. */
function MaterialCover({ material, place }: { material: KnowledgeItem; place: number }) {
  const { coverUrl } = material;
  // Remembers the address that failed instead of a plain flag. If the material later brings a
  // different coverUrl, the two no longer match and the new picture is tried.
  const [missingUrl, setMissingUrl] = useState<string>();
  // Places count from 0: rows 0 to 3 load eagerly with high priority, rows 4 and 5 eagerly with
  // the default one, and from 6 on the browser may wait until the row comes near.
  return (
    <span className="sv-materials__cover">
      {coverUrl && coverUrl !== missingUrl ? (
        <img
          src={coverUrl}
          onError={() => setMissingUrl(coverUrl)}
          width={52}
          height={52}
          alt=""
          loading={place < 6 ? "eager" : "lazy"}
          fetchPriority={place < 4 ? "high" : undefined}
          decoding="async"
          draggable={false}
        />
      ) : (
        <MaterialArt material={material} size={40} />
      )}
    </span>
  );
}

export function FavoriteHeart({
  isFavorite,
  onToggle,
}: {
  isFavorite: boolean;
  onToggle: () => void;
}) {
  // Only reports the press. The heart changes its look when the caller passes a new isFavorite.
  function press() {
    hapticSelection();
    onToggle();
  }
  return (
    <button
      type="button"
      className="sv-materials__heart"
      aria-label={isFavorite ? "Убрать из избранного" : "В избранное"}
      aria-pressed={isFavorite}
      onClick={press}
    >
      <BrandPicture
        retina={isFavorite ? "/ui-kit/fav-on" : "/ui-kit/fav-off"}
        size={20}
        fallback={<Icon name="heart" size={20} filled={isFavorite} />}
      />
    </button>
  );
}
