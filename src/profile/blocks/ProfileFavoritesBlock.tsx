/*
 * Lists the saved materials and words with a filter by type, either as a chapter of the profile or
 * as the bare content of a sheet. `favoriteRows` turns the loaded favorites into rows, the types
 * found in those rows become the filter's options, and the chosen type decides which rows are
 * drawn. A row that has a place leads to the materials; one without a place unfolds where it
 * stands.
 */
import { useState } from "react";
import { HubErrorRow } from "../../practice/loading/HubErrorRow";
import { pressHandlers } from "../../ui/gestures/press";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { EmptyState } from "../../ui/kit/EmptyState";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import type { Favorites } from "../data/use-favorites";
import type { ProfileLayoutProps } from "../profile-props";
import { FilterChips } from "./FilterChips";
import { type FavoriteRow, favoriteRows } from "./favorite-rows";
import { LoadingBlock } from "./LoadingBlock";
import "../../ui/kit/Row.css";
import "./ProfileFavoritesBlock.css";

export const FAVORITES_COPY = {
  title: "Избранное",
  browse: "В Материалы",
  failed: "Не получилось загрузить избранное.",
  partial: "Загрузилось не всё избранное.",
};

interface ProfileFavoritesBlockProps extends Pick<ProfileLayoutProps, "onBrowseKnowledge"> {
  favorites: Favorites;
  /** A sheet has the title already. */
  inSheet?: boolean;
}

export function ProfileFavoritesBlock({
  favorites,
  inSheet,
  onBrowseKnowledge,
}: ProfileFavoritesBlockProps) {
  const { loading, failed, retry } = favorites;
  const rows = favoriteRows(favorites);
  // Rows already in hand keep the placeholder from being asked for, so a reload doesn't cover a
  // list that can be read.
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(loading && rows.length === 0);
  const [type, setType] = useState<string | null>(null);
  // One id for the whole list, so unfolding a row folds the one that was open.
  const [expandedId, setExpandedId] = useState<string | null>(null);

  // The set drops repeats and keeps the order of first appearance, which is also the order of the
  // chips.
  const types = [...new Set(rows.map(({ typeLabel }) => typeLabel))];
  // The stored type is looked up among the present ones. If its last row goes away, the filter
  // falls back to all instead of leaving an empty list with a type that no chip offers.
  const chosen = types.find((one) => one === type) ?? null;
  const shown = rows.filter(({ typeLabel }) => !chosen || typeLabel === chosen);
  // A failed load with no rows is not called empty: the person may have favorites that didn't
  // arrive.
  const isEmpty = !failed && rows.length === 0;
  // Stays `undefined` without a handler, which removes the buttons that depend on it. The wrapper
  // also keeps a click event from being passed on as the place to open.
  const browse = onBrowseKnowledge && (() => onBrowseKnowledge());

  // Failure and rows can appear together. With three rows and a failure the text says that part is
  // missing; with none it says that loading failed.
  const body = showsSkeleton ? (
    <LoadingBlock label="Загружаем избранное" onStart={onSkeletonStart}>
      <SkeletonCard lines={2} />
    </LoadingBlock>
  ) : (
    <div className="sv-profile-stack">
      {failed && (
        <HubErrorRow
          text={rows.length > 0 ? FAVORITES_COPY.partial : FAVORITES_COPY.failed}
          onRetry={retry}
        />
      )}
      {isEmpty && (
        <EmptyState
          art="favorites"
          title="В избранном пусто"
          description="Сохраняйте материалы и слова дня — они появятся здесь."
          action={browse && { label: "К материалам", size: "md", onClick: browse }}
        />
      )}
      <FilterChips
        legend="Тип"
        allLabel="Всё"
        options={types}
        labelOf={String}
        chosen={chosen}
        onChoose={setType}
      />
      {shown.length > 0 && (
        <ul className="sv-rows sv-favorites">
          {shown.map(({ place, ...row }) => (
            <ProfileFavoriteItem
              key={row.id}
              row={row}
              isExpanded={row.id === expandedId}
              onOpen={place && onBrowseKnowledge && (() => onBrowseKnowledge(place))}
              onToggle={() => setExpandedId(row.id === expandedId ? null : row.id)}
            />
          ))}
        </ul>
      )}
      {inSheet && browse && !isEmpty && (
        <Button variant="ghost" full onClick={browse}>
          {FAVORITES_COPY.browse}
        </Button>
      )}
    </div>
  );

  // The placeholder, the failure and the list all pass through here, so none of them repeats the
  // title inside a sheet.
  if (inSheet) return body;
  return (
    <Chapter
      title={FAVORITES_COPY.title}
      action={browse && { label: FAVORITES_COPY.browse, onPress: browse }}
    >
      {body}
    </Chapter>
  );
}

interface ProfileFavoriteItemProps {
  row: FavoriteRow;
  isExpanded: boolean;
  /**
   * Present only when the row has a place and the screen can open it; its presence switches the
   * item from unfolding to opening.
   */
  onOpen?: () => void;
  onToggle: () => void;
}

/**
 * The spoken label, the chevron and the press all follow `onOpen`. `aria-expanded` is left out for
 * a row that opens elsewhere, since it has nothing to unfold.
 */
function ProfileFavoriteItem({ row, isExpanded, onOpen, onToggle }: ProfileFavoriteItemProps) {
  const toggle = isExpanded ? "Свернуть" : "Посмотреть";
  return (
    <li>
      <button
        type="button"
        className="sv-row sv-row-tappable"
        aria-label={`${row.title}. ${row.typeLabel}. ${onOpen ? "Открыть" : toggle}`}
        aria-expanded={onOpen ? undefined : isExpanded}
        {...pressHandlers({ onPress: onOpen ?? onToggle, haptic: "selection" })}
      >
        <span className="sv-row-text">
          <b>
            <BoundText text={row.title} />
          </b>
          <small>
            <span className="sv-eyebrow">{row.typeLabel}</span>
            {row.detail && ` · ${row.detail}`}
          </small>
        </span>
        <span className="sv-row-trailing">
          <Chevron to={onOpen ? "right" : "down"} />
        </span>
      </button>
      {isExpanded && row.body && <p>{row.body}</p>}
    </li>
  );
}
