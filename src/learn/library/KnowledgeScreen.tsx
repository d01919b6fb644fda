/*
 * Joins the library's data, the chosen view and the one material that may be open. useLibrary
 * supplies the items and takes the progress marks, useLibraryView decides which tab and filters
 * apply, and this component derives the lists and cards from both on each render. Rows, cards and
 * links all open a material through openMaterial, which picks the reader for PDFs and the sheet
 * for the rest. While something is open, the host is told that the tab is covered and gets a
 * handler for going back.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { listCoachSessions } from "../../api/coach/coach";
import { prefetch } from "../../api/endpoint";
import { accountKey } from "../../api/keys";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import type { RitualOutcome } from "../../api/practice/rituals";
import { useNews } from "../../core/news";
import { runDeferred } from "../../core/run-deferred";
import { useLoad } from "../../core/session/use-load";
import { preloadBrandIcons, primeImage } from "../../ui/brand/load-ahead";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { SectionReadyGate } from "../../ui/kit/SectionReadyGate";
import { waitSectionReady } from "../../ui/kit/wait-section-ready";
import { brandIconsEnabled } from "../../ui/switches/switches";
import { prefetchKnowledgePdf } from "../viewers/knowledge-pdf";
import { preloadPdfRenderer } from "../viewers/pdf-renderer";
import { digestRecentAnalyses, type RecentAnalysesDigest, rankForYouMaterials } from "./for-you";
import { ContinueCard, ForYouCard } from "./LibraryCards";
import { LibraryList } from "./LibraryList";
import { LibrarySearch } from "./LibrarySearch";
import { MaterialDetailSheet } from "./MaterialDetailSheet";
import { MaterialReader, materialReader } from "./MaterialReader";
import { hasMaterialPdf, isCompletedMaterial } from "./material";
import { firstViewedMaterial, queryMaterials } from "./material-list";
import { belongsToKnowledgeTab, type KnowledgeTab, materialHomeTab } from "./navigation";
import { ToTopButton } from "./ToTopButton";
import { useInitialItem } from "./use-initial-item";
import { useLibrary } from "./use-library";
import { useLibraryView } from "./use-library-view";
import "./KnowledgeScreen.css";

export interface KnowledgeScreenProps {
  accessToken: string;
  /** "courses" for those who came here and meant the courses. */
  initialTab?: KnowledgeTab | "courses";
  /** A material that a link named. */
  initialItemId?: string;
  /** Raised with every such link, so that the same material opens twice. */
  initialItemNonce?: number;
  /** A link to a material led nowhere. */
  leadError?: string | null;
  /** Raised to have everything loaded again. */
  refreshNonce?: number;
  /**
   * When false, the open material is closed and the loading gate is lifted.
   */
  tabActive?: boolean;
  /** A larger text, and pictures over the whole screen. */
  materialsReader: boolean;
  /** Films go on where they were left. */
  videoResume: boolean;
  navigationConfig?: unknown;
  showXp?: boolean;
  showHelp?: boolean;
  onTabChange: (tab: KnowledgeTab) => void;
  /**
   * Gets the home tab of the material that was found, or "materials" for a tongue twister that
   * opens in its own deck.
   */
  onInitialItemOpened?: (tab: KnowledgeTab) => void;
  onOpenCourses: () => void;
  onOpenTongueDeck: (cardId?: string) => void;
  onPractice?: () => void;
  onOpenTrainer?: () => void;
  /**
   * When given, the retry button of the link notice calls this in place of reloading the library.
   */
  onRetryLead?: () => void;
  /**
   * The handler answers true when it closed something and false when there was nothing to close;
   * null takes it away.
   */
  onRegisterBackHandler: (handler: (() => boolean) | null) => void;
  /** A sheet lies over the tab. */
  onOverlayActiveChange: (isActive: boolean) => void;
  onProgressRitual: (outcome: RitualOutcome) => void;
}

const MISSING = "Материал недоступен. Возможно, он снят с публикации.";

/** The tab with everything to read, watch and listen to. */
export function KnowledgeScreen({
  accessToken,
  initialTab = "materials",
  initialItemId,
  initialItemNonce = 0,
  leadError,
  refreshNonce = 0,
  tabActive = true,
  materialsReader,
  videoResume,
  navigationConfig,
  showXp = false,
  showHelp = true,
  onTabChange,
  onInitialItemOpened,
  onOpenCourses,
  onOpenTongueDeck,
  onPractice,
  onOpenTrainer,
  onRetryLead,
  onRegisterBackHandler,
  onOverlayActiveChange,
  onProgressRitual,
}: KnowledgeScreenProps) {
  const library = useLibrary({ accessToken, refreshNonce, onProgressRitual });
  const { items, favoriteIds, isLoading, loadError, markMaterialProgress } = library;
  const { view, change, tabs, practiceTabs, offered } = useLibraryView({
    ...{ library, initialTab, navigationConfig, onTabChange, onOpenCourses },
  });
  // Apart from what is open, because a PDF row stays selected after its reader has closed.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // Holds the id and not the material, so the open view gets the newest item after a reload or a
  // mark.
  const [opened, setOpened] = useState<{ in: "reader" | "sheet"; id: string } | null>(null);
  // Set while rendering, so React renders again before a hidden tab can show its sheet. The
  // condition is false the second time, which ends the loop.
  if (opened && !tabActive) setOpened(null);
  const openedItem = items.find(({ id }) => id === opened?.id);

  /* Opening and closing */

  function openMaterial(material: KnowledgeItem) {
    const { id, gallery = [], coverUrl, progressStatus } = material;
    const picture = gallery.find(({ url }) => url)?.url;
    for (const url of [picture, coverUrl]) if (url) void primeImage(url);

    // A second tap on the material whose sheet is open closes it.
    if (opened?.in === "sheet" && opened.id === id) return close();
    setSelectedId(id);
    if (hasMaterialPdf(material)) {
      setOpened({ in: "reader", id });
      preloadPdfRenderer();
      // Asks for the document right away, while the reader is still being set up.
      prefetch(() => prefetchKnowledgePdf(accessToken, id));
      // Any status already there is left alone, so a finished document does not fall back to
      // "viewed".
      if (!progressStatus) void markMaterialProgress(id, "viewed");
      return;
    }
    setOpened({ in: "sheet", id });
    // A list item may come without its text; the sheet opens at once and the body follows.
    if (!material.body) void library.loadBody(id);
    // Unlike for a PDF, an already viewed material is marked again here; a completed one is not.
    if (!isCompletedMaterial(material)) void markMaterialProgress(id, "viewed");
  }

  function close() {
    // The row of a document stays marked: the line under the list is about it.
    if (opened?.in !== "reader") setSelectedId(null);
    setOpened(null);
  }

  const { isMissing, lookAgain } = useInitialItem({
    accessToken,
    initialItemId,
    initialItemNonce,
    library,
    // The tab changes along with the opening, so that the list under the sheet is the one the
    // material belongs to.
    onFound(material) {
      const tab = materialHomeTab(material);
      change({ tab });
      openMaterial(material);
      onInitialItemOpened?.(tab);
    },
    // No material opens on this screen, yet the host still hears that the link was dealt with.
    onTongueTwister(id) {
      onOpenTongueDeck(id);
      onInitialItemOpened?.("materials");
    },
  });

  // False when the open id is no longer among the items: nothing is drawn over the tab then, so
  // nothing is reported.
  const isCovered = tabActive && openedItem !== undefined;
  // These effect events read the newest state and props, while the effect below depends on
  // isCovered alone. A plain closure would keep the opened value of the render that registered it.
  const goBack = useEffectEvent(() => {
    if (!opened) return false;
    close();
    return true;
  });
  const tellCovered = useEffectEvent(onOverlayActiveChange);
  const registerBack = useEffectEvent(onRegisterBackHandler);
  useEffect(() => {
    if (!isCovered) return undefined;
    tellCovered(true);
    registerBack(() => goBack());
    // Runs on closing, on leaving the tab and on unmount, so no handler stays behind with the
    // host.
    return () => {
      tellCovered(false);
      registerBack(null);
    };
  }, [isCovered]);

  /* What shows */

  const forYou = rankForYouMaterials(offered, useRecentAnalyses(accessToken));
  const shown = queryMaterials(
    view.showsAll ? offered : items.filter((item) => belongsToKnowledgeTab(item, view.tab)),
    { ...view, favoriteIds },
  );
  // Taken from the filtered list, so the card offers something that the current tab and filters
  // also show.
  const begun = firstViewedMaterial(shown);
  // Whoever searches sees what was found, not what was recommended before.
  const isSearching = view.query.trim() !== "";
  const isReady = useReadyOnce(items.length > 0 || library.wasKnown, tabActive && !isLoading);

  // The reader's code is fetched in idle moments after mounting, ahead of the first PDF.
  useEffect(() => runDeferred(() => void materialReader.preload()), []);
  useEffect(() => {
    if (!brandIconsEnabled()) return;
    preloadBrandIcons(["reading-fullscreen", "reading-scale", "reading-scale-out", "reading-exit"]);
  }, []);

  return (
    <section className="sv-column-wide sv-knowledge">
      <header className="sv-knowledge__head">
        <h1 className="sv-hero">Материалы</h1>
        <SectionHelpTrigger accessToken={accessToken} sectionKey="knowledge" enabled={showHelp} />
      </header>
      <SectionReadyGate ready={isReady || !tabActive} label="Загружаем материалы…">
        <LibrarySearch query={view.query} onChange={(query) => change({ query })} />
        {forYou && !isSearching && <ForYouCard block={forYou} onOpen={openMaterial} />}
        {begun && !isSearching && <ContinueCard material={begun} onOpen={openMaterial} />}
        {(leadError || isMissing) && (
          <ErrorNotice
            text={leadError || MISSING}
            onRetry={() => {
              // The search for the linked material starts again as well, not just the loading of
              // the list.
              lookAgain();
              (onRetryLead ?? library.reload)();
            }}
          />
        )}
        {loadError && <ErrorNotice text={loadError} onRetry={library.reload} />}
        <LibraryList
          view={view}
          tabs={tabs}
          practiceTabs={practiceTabs}
          offered={offered}
          shown={shown}
          isLoading={isLoading && items.length === 0}
          selectedId={selectedId}
          favoriteIds={favoriteIds}
          onChange={change}
          onTabChange={onTabChange}
          onOpen={openMaterial}
          onToggleFavorite={library.toggleFavorite}
        />
        {selectedId && opened?.in !== "reader" && items.some(isReadAsPdf(selectedId)) && (
          <p className="sv-small" role="status">
            Отметим как пройденный, когда дочитаете до конца.
          </p>
        )}
      </SectionReadyGate>
      {tabActive && <ToTopButton />}

      {openedItem && opened?.in === "sheet" && (
        <MaterialDetailSheet
          key={openedItem.id}
          material={openedItem}
          library={library}
          accessToken={accessToken}
          materialsReader={materialsReader}
          videoResume={videoResume}
          showXp={showXp}
          isLead={openedItem.id === initialItemId}
          onPractice={onPractice}
          onOpenTrainer={onOpenTrainer}
          onOpenTongueDeck={onOpenTongueDeck}
          onClose={close}
        />
      )}
      {openedItem && opened?.in === "reader" && (
        <MaterialReader
          material={openedItem}
          library={library}
          accessToken={accessToken}
          onClose={close}
        />
      )}
    </section>
  );
}

/**
 * Digest of the latest ten coach sessions, asked for again when the account or the news value
 * changes. If a load fails, the digest heard before stays.
 */
function useRecentAnalyses(token: string): RecentAnalysesDigest | null {
  const owner = accountKey(token);
  const [heard, setHeard] = useState<{ owner: string; digest: RecentAnalysesDigest }>();
  useLoad(
    token,
    `${owner} ${useNews()}`,
    () => listCoachSessions(token, { limit: 10 }),
    (end) => {
      if (end.stage === "ready") setHeard({ owner, digest: digestRecentAnalyses(end.data.items) });
    },
  );
  // After a change of account the state still holds the former owner's digest; comparing owners
  // hides it until the new one arrives.
  return heard?.owner === owner ? heard.digest : null;
}

const isReadAsPdf = (id: string) => (item: KnowledgeItem) => item.id === id && hasMaterialPdf(item);

/** An empty list shows itself together with its fonts. */
function useReadyOnce(isKnown: boolean, mayWait: boolean): boolean {
  // Goes from false to true once and stays there, so a list that becomes empty later does not
  // bring the loading gate back.
  const [isReady, setReady] = useState(isKnown);
  if (isKnown && !isReady) setReady(true);
  // With nothing known and loading over on an active tab, this turns true and the wait begins.
  // While loading goes on or the tab is hidden, it holds off.
  const waits = mayWait && !isReady;
  useEffect(() => {
    if (waits) void waitSectionReady([]).then(() => setReady(true));
  }, [waits]);
  return isReady;
}
