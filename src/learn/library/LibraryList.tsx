/*
 * Turns a library view and a ready set of materials into filter chips and rows. The view is
 * controlled from outside: chips send partial changes through onChange, and the new view comes
 * back as props. Numbers on the chips are counted from the offered materials, while the rows come
 * from the shown ones. The practices tab goes through Practices, which splits its items into two
 * sections; the other tabs, and all tabs together, go straight to MaterialRows.
 */
import type { KnowledgeItem } from "../../api/learn/knowledge";
import type { EmptyStateProps } from "../../ui/kit/EmptyState";
import { type FilterOption, FilterRow } from "./LibraryFilters";
import { MaterialRows, type MaterialRowsProps } from "./MaterialRows";
import { isCompletedMaterial, isDictionMaterial } from "./material";
import { MATERIAL_SORT_OPTIONS, type MaterialFilter, type MaterialSort } from "./material-list";
import {
  belongsToKnowledgeTab,
  type KnowledgePracticeTab,
  type KnowledgeTab,
  type parseKnowledgeNavigation,
} from "./navigation";

/** What somebody wants to see of the library, and in which order. */
export interface LibraryView {
  tab: KnowledgeTab;
  /** All tabs together. */
  showsAll: boolean;
  query: string;
  filter: MaterialFilter;
  sort: MaterialSort;
  /**
   * There is no "tongue" segment, which matches the chips: that practice tab is dropped when they
   * are built.
   */
  segment: "all" | Exclude<KnowledgePracticeTab, "tongue">;
}

type Navigation = ReturnType<typeof parseKnowledgeNavigation>;
type Empty = Pick<EmptyStateProps, "title" | "description" | "icon" | "art">;

interface LibraryListProps
  extends Pick<
    MaterialRowsProps,
    "isLoading" | "selectedId" | "favoriteIds" | "onOpen" | "onToggleFavorite"
  > {
  view: LibraryView;
  tabs: Navigation["tabs"];
  practiceTabs: Navigation["practiceTabs"];
  /** Everything that the tabs hold, whatever the search. */
  offered: readonly KnowledgeItem[];
  /**
   * Drawn in the order given. Search, filter and sort are not applied here, so the caller must
   * have applied them already.
   */
  shown: readonly KnowledgeItem[];
  /**
   * Carries only the fields that change, so the receiver has to merge them into the present view.
   */
  onChange: (change: Partial<LibraryView>) => void;
  onTabChange: (tab: KnowledgeTab) => void;
}

/**
 * The filter value "all" has no chip of its own. It comes back when the chosen chip is pressed a
 * second time, or through the reset.
 */
const KNOWLEDGE_FILTER_CHIPS: FilterOption<MaterialFilter>[] = [
  { id: "incomplete", label: "Не изучено" },
  { id: "short", label: "До 10 минут" },
  { id: "favorite", label: "Избранное" },
];

const NO_MATERIALS: Empty = {
  title: "Материалов пока нет",
  description: "Загляните позже, здесь появятся карточки и гайды.",
  icon: "spark",
};
/**
 * Practices are left out because their sections bring their own texts. The Record type makes a
 * newly added tab fail to compile until it has a text here.
 */
const EMPTY: Record<Exclude<KnowledgeTab, "practices">, Empty> = {
  materials: NO_MATERIALS,
  books: { title: "Книг пока нет", description: "Они появятся после публикации.", icon: "book" },
  podcasts: {
    title: "Подкасты скоро",
    description:
      "Добавим подборки для прослушивания в дороге. Дикцию можно потренировать на главной — в колоде скороговорок.",
    icon: "wave",
    art: "podcasts",
  },
};

export function LibraryList({
  view,
  tabs,
  practiceTabs,
  offered,
  shown,
  onChange,
  onTabChange,
  ...list
}: LibraryListProps) {
  const { tab, showsAll, filter, sort, segment } = view;
  // While showsAll is on, tab still holds the last chosen tab, so checks of tab have to look at
  // showsAll too.
  const isPractices = tab === "practices" && !showsAll;
  const countOf = (id: KnowledgeTab) =>
    offered.filter((item) => belongsToKnowledgeTab(item, id)).length;
  // Drops disabled tabs and the tongue deck in one pass: an entry gives either a list of one chip
  // or an empty list, which flatMap removes. The check on id also narrows its type to what segment
  // accepts.
  const segments = practiceTabs.flatMap(({ id, enabled, label }) =>
    enabled && id !== "tongue" ? [{ id, label }] : [],
  );

  function chooseKind(id: KnowledgeTab | "all") {
    // Showing everything leaves tab as it was and does not call onTabChange, since no single tab
    // was chosen.
    if (id === "all") return onChange({ showsAll: true });
    onChange({ showsAll: false, tab: id });
    onTabChange(id);
  }

  // A query of spaces alone does not count as a search, so the refinements stay above the list.
  const isSearching = view.query.trim() !== "";
  const isNarrowed = isSearching || filter !== "all";
  const reset = () => onChange({ query: "", filter: "all" });
  // MaterialRows takes the presence of onReset as the sign that an empty list comes from a search
  // or filter, so it is passed only then. The reset leaves tab, sort and segment alone.
  const rows = { ...list, onReset: isNarrowed ? reset : undefined };
  // Built once and placed in one of two spots: above the rows normally, below them during a
  // search.
  const refinements = (
    <>
      <FilterRow
        legend="Что показать"
        options={KNOWLEDGE_FILTER_CHIPS}
        chosen={filter}
        onChoose={(id) => onChange({ filter: id === filter ? "all" : id })}
      >
        {offered.length > 0 && (
          <small>
            Изучено {offered.filter(isCompletedMaterial).length} из {offered.length}
          </small>
        )}
      </FilterRow>
      <FilterRow
        quiet
        legend="Порядок"
        lead="Сначала"
        options={MATERIAL_SORT_OPTIONS}
        chosen={sort}
        onChoose={(id) => onChange({ sort: id })}
      />
      {isPractices && (
        <FilterRow
          legend="Тип практики"
          options={[{ id: "all", label: "Все" }, ...segments]}
          chosen={segment}
          onChoose={(id) => onChange({ segment: id })}
        />
      )}
    </>
  );
  // The panel's key joins tab, segment, filter, sort and showsAll, so a change of one of these
  // mounts the panel afresh and drops the rows' local state. The query is not in the key, so
  // typing keeps the rows mounted.
  return (
    <>
      <div className="sv-knowledge__filters">
        <FilterRow
          legend="Какие материалы"
          options={[
            { id: "all", label: `Все · ${offered.length}` },
            ...tabs.map(({ id, label }) => ({ id, label: `${label} · ${countOf(id)}` })),
          ]}
          chosen={showsAll ? "all" : tab}
          onChoose={chooseKind}
        />
        {!isSearching && refinements}
      </div>
      <div key={`${tab} ${segment} ${filter} ${sort} ${showsAll}`} className="sv-knowledge__panel">
        {isPractices ? (
          <Practices segment={segment} items={shown} rows={rows} />
        ) : (
          <MaterialRows
            {...rows}
            items={shown}
            empty={showsAll || tab === "practices" ? NO_MATERIALS : EMPTY[tab]}
            // Where there are hardly any podcasts, more of them is the better promise.
            onReset={tab === "podcasts" && !showsAll ? undefined : rows.onReset}
          />
        )}
      </div>
      {/* Above a keyboard there is room for little more than what was found. */}
      {isSearching && <div className="sv-knowledge__filters">{refinements}</div>}
    </>
  );
}

interface PracticesProps {
  segment: LibraryView["segment"];
  items: readonly KnowledgeItem[];
  rows: Omit<MaterialRowsProps, "items" | "empty">;
}

function Practices({ segment, items, rows }: PracticesProps) {
  const diction = items.filter(isDictionMaterial);
  const others = items.filter((item) => !isDictionMaterial(item));
  const isAll = segment === "all";
  // With "all", the diction section stays even when empty and shows its empty text, while the
  // other section appears only if it has items. With "other", that section is shown even when
  // empty, and diction is left out. Headings are needed only under "all", where both sections can
  // stand together.
  return (
    <>
      {segment !== "other" && (
        <section>
          {isAll && <h2 className="sv-heading">Дикция</h2>}
          <MaterialRows
            {...rows}
            items={diction}
            empty={{
              title: "Упражнений пока нет",
              description: "Скоро добавим разминку для чёткой речи.",
              icon: "wave",
            }}
          />
        </section>
      )}
      {(segment === "other" || (isAll && others.length > 0)) && (
        <section>
          {isAll && <h2 className="sv-heading">Другие практики</h2>}
          <MaterialRows
            {...rows}
            items={others}
            empty={{
              title: "Других практик пока нет",
              description: "Скоро добавим новые упражнения.",
              icon: "spark",
            }}
          />
        </section>
      )}
    </>
  );
}
