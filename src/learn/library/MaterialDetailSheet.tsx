/*
 * Shows a material in a sheet with its text, film, sound, pictures, a suggested next step and a
 * footer for finishing it. MaterialDetailSheet owns the sheet and the ways onward, and
 * MaterialDetail draws the content. Progress goes through library.markMaterialProgress: playing
 * marks a material as viewed, while the footer button, the end of a film or sound, or scrolling to
 * the end of a suitable text marks it as completed. On opening, useMediaOnOpening asks for fresh
 * media addresses, and the new material then arrives through props.
 */
import { type RefObject, Suspense, useEffect, useEffectEvent, useRef, useState } from "react";
import { getMediaUrl, type KnowledgeItem } from "../../api/learn/knowledge";
import { isMaterialUnsent } from "../../api/learn/knowledge-items";
import { filtersOutsideLinks, hideContactLinks } from "../../core/outside-links";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Chip } from "../../ui/kit/Chip";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { Sheet } from "../../ui/sheet/Sheet";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { LateViewer } from "../viewers/LateViewer";
import { isScrolledToEnd } from "../viewers/reader-math";
import { ArticleProgress } from "./ArticleProgress";
import { KnowledgeGalleryCarousel } from "./KnowledgeGalleryCarousel";
import { MaterialAudio } from "./MaterialAudio";
import { FavoriteHeart } from "./MaterialRows";
import {
  completesOnReadEnd,
  isCompletedMaterial,
  isPodcastMaterial,
  type MaterialNextStep,
  materialActionLabel,
  materialAutoMarkHint,
  materialDoneLabel,
  materialDurationChip,
  materialMetaLine,
  materialNextStep,
  materialSheetLabel,
} from "./material";
import type { Library } from "./use-library";
import "./MaterialDetailSheet.css";

/**
 * The player's module is imported dynamically, so the sheet can draw its text before that code has
 * arrived. Suspense shows a skeleton in the meantime.
 */
const film = preloadableImport(() => import("../viewers/VideoPlayer"));
const VideoPlayer = createLateComponent(film, (code) => code.VideoPlayer);

interface MaterialDetailSheetProps {
  material: KnowledgeItem;
  library: Library;
  accessToken: string;
  materialsReader: boolean;
  videoResume: boolean;
  showXp: boolean;
  /** A link brought the person here. */
  isLead: boolean;
  /**
   * Leaving out this callback or onOpenTrainer also takes that target away from the suggested next
   * steps.
   */
  onPractice?: () => void;
  onOpenTrainer?: () => void;
  onOpenTongueDeck: () => void;
  onClose: () => void;
}

/** A material that is no document: its text, its film or sound, its pictures. */
export function MaterialDetailSheet({
  material,
  library,
  showXp,
  isLead,
  onPractice,
  onOpenTrainer,
  onOpenTongueDeck,
  onClose,
  ...detail
}: MaterialDetailSheetProps) {
  const isCompleted = isCompletedMaterial(material);
  const complete = () => void library.markMaterialProgress(material.id, "completed");
  const content = useRef<HTMLDivElement>(null);
  // Listens only while the material is unfinished and of a kind that reading to the end completes.
  // Once it is completed, the flag turns false and the listener goes.
  useReadToEnd(content, complete, !isCompleted && completesOnReadEnd(material));

  // Diction is always on offer because onOpenTongueDeck is a required prop, unlike the other two
  // callbacks.
  const next = materialNextStep(material, {
    trainer: Boolean(onOpenTrainer),
    practice: Boolean(onPractice),
    diction: true,
  });
  function goOn({ target }: MaterialNextStep) {
    // The sheet closes before the target opens. A target that is neither trainer nor practice
    // leads to the tongue deck.
    onClose();
    if (target === "trainer") onOpenTrainer?.();
    else if (target === "practice") onPractice?.();
    else onOpenTongueDeck();
  }

  // The footer has two states. An unfinished material gets the hint and the button that completes
  // it, a finished one a status line. That line speaks of XP in the profile only if showXp is on
  // and the material is not reported as unsent.
  return (
    <Sheet
      open
      className="sv-article"
      title={materialSheetLabel(material) ?? materialActionLabel(material)}
      onClose={onClose}
      footer={
        <div className="sv-article__footer">
          {isCompleted ? (
            <p role="status">
              {showXp && !isMaterialUnsent(detail.accessToken, material.id)
                ? "Пройдено. XP уже в профиле."
                : "Пройдено и сохранено в ваших «Материалах»."}
            </p>
          ) : (
            <>
              <p>{materialAutoMarkHint(material, showXp)}</p>
              <Button full onClick={complete}>
                {materialDoneLabel(material, showXp)}
              </Button>
            </>
          )}
          {isLead && onPractice && (
            <>
              <p>Закрепите материал — откройте практику дня на несколько минут.</p>
              <Button full onClick={onPractice}>
                К практике дня
              </Button>
            </>
          )}
          <Button full variant="ghost" onClick={onClose}>
            Закрыть
          </Button>
        </div>
      }
    >
      <div ref={content}>
        <MaterialDetail material={material} library={library} {...detail} />
        {next && (
          <section className="sv-article__next">
            <b>{next.title}</b>
            <p>{next.body}</p>
            <Button full variant="secondary" onClick={() => goOn(next)}>
              {next.cta}
            </Button>
          </section>
        )}
      </div>
    </Sheet>
  );
}

/** Calls back once when the text around has been scrolled to its end. */
function useReadToEnd(content: RefObject<Element | null>, onEnd: () => void, isAwaited: boolean) {
  // The callback is a new function on each render. The effect event calls the latest one without
  // making the effect subscribe again.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    // The scrolling element belongs to Sheet and is found by its class name. If that class were
    // renamed, no listener would be added and reading to the end would no longer complete a
    // material.
    const body = content.current?.closest(".sv-sheet-body");
    if (!body || !isAwaited) return undefined;
    function look() {
      if (!body || !isScrolledToEnd(body)) return;
      // The listener goes before the callback runs, so further scroll events at the bottom cannot
      // report the end again.
      body.removeEventListener("scroll", look);
      end();
    }
    body.addEventListener("scroll", look, { passive: true });
    return () => body.removeEventListener("scroll", look);
  }, [content, isAwaited]);
}

/** Lines that only announce the pictures below. */
const isCarouselLine = (line: string) => /^карусель(?![\p{L}\p{N}_])/iu.test(line.trim());

/**
 * "Карусель: 5 фото" is dropped, while "Карусельный станок" stays because a letter follows the
 * word. The pattern spells out letters and digits itself, since \b in JavaScript does not see
 * Cyrillic letters as part of a word.
 */
const stripCarouselLines = (text: string) =>
  text
    .split("\n")
    .filter((line) => !isCarouselLine(line))
    .join("\n")
    .trim();

/**
 * A summary such as "Скороговорка · easy" says nothing beyond the difficulty, so it is not shown.
 * With more text after it, the summary no longer matches and stays.
 */
const DIFFICULTY_ONLY = /^Скороговорка · (?:easy|medium|hard)$/i;
/**
 * Counted in characters of the body after stripping: 601 bring the reading progress, 600 do not.
 */
const LONG_TEXT = 600;

type MaterialDetailProps = Pick<
  MaterialDetailSheetProps,
  "material" | "library" | "accessToken" | "materialsReader" | "videoResume"
>;

function MaterialDetail({
  material,
  library,
  accessToken,
  materialsReader,
  videoResume,
}: MaterialDetailProps) {
  const { id, type, gallery = [], coverUrl } = material;
  const isMediaLoading = useMediaOnOpening(material, library);
  const mediaUrl = getMediaUrl(material);
  // Matches by substring, so each type with "video" in its name counts as a film.
  const isVideo = type.includes("video");
  const isPodcast = isPodcastMaterial(material);
  // Gallery entries may come without an address. Those are left out of the carousel, and if none
  // has an address, a chip gives the number of entries instead.
  const pictures = gallery.filter(({ url }) => url?.trim());

  const hide = (text: string) => hideContactLinks(text, filtersOutsideLinks());
  const summary = hide(stripCarouselLines(material.summary));
  // The body loses its carousel lines only when there are pictures to show. The summary loses them
  // in either case.
  const body = hide(pictures.length > 0 ? stripCarouselLines(material.body) : material.body.trim());
  // The reading layout is for plain texts only: a film, a podcast or an empty body turns it off
  // even when materialsReader is on.
  const isReading = materialsReader && !isVideo && !isPodcast && body !== "";

  const actionLabel = materialActionLabel(material);
  const sheetLabel = materialSheetLabel(material);
  const isCompleted = isCompletedMaterial(material);
  const begin = () => {
    // Playing a finished material again must not report it as merely viewed.
    if (!isCompleted) void library.markMaterialProgress(id, "viewed");
  };
  const complete = () => void library.markMaterialProgress(id, "completed");

  // A known address shows the player at once, even while a newer one is being fetched. Without an
  // address there is a skeleton during loading, and afterwards a notice for podcasts only.
  return (
    <article className={classNames("sv-article__text", isReading && "is-reading")}>
      {isReading && body.length > LONG_TEXT && <ArticleProgress />}
      <header>
        <Chip tone="accent">{actionLabel}</Chip>
        {sheetLabel && sheetLabel !== actionLabel && (
          <Chip tone={isVideo || isPodcast ? "accent" : "neutral"}>{sheetLabel}</Chip>
        )}
        {isCompleted && <Chip tone="accent">Изучено</Chip>}
        {material.isNew && <Chip tone="accent">Новое</Chip>}
        <FavoriteHeart
          isFavorite={library.favoriteIds.has(id)}
          onToggle={() => library.toggleFavorite(material)}
        />
      </header>
      <small title={materialDurationChip(material)?.label}>{materialMetaLine(material)}</small>
      <h3>
        <BoundText text={material.title} />
      </h3>
      {summary && !DIFFICULTY_ONLY.test(summary) && (
        <p className="sv-article__summary">{summary}</p>
      )}
      {body && <p className="sv-article__body">{body}</p>}

      {isVideo && mediaUrl && (
        <LateViewer of={VideoPlayer} failed="Видео не загрузилось. Проверьте интернет.">
          <Suspense fallback={<ScreenSkeleton label="Загружаем видео…" shape="media" />}>
            <VideoPlayer
              src={mediaUrl}
              poster={coverUrl ?? undefined}
              onPlay={begin}
              onEnded={complete}
              onSourceExpired={() => library.loadMedia(id)}
              resume={videoResume ? { accessToken, target: { kind: "material", id } } : undefined}
            />
          </Suspense>
        </LateViewer>
      )}
      {!mediaUrl && isMediaLoading && (
        <ScreenSkeleton label="Загружаем медиа…" shape={isVideo ? "media" : "card"} />
      )}
      {!mediaUrl && !isMediaLoading && isPodcast && (
        <p role="status">Аудио пока недоступно. Обновите карточку или откройте позже.</p>
      )}
      {mediaUrl && (type === "audio_exercise" || isPodcast) && (
        <MaterialAudio
          material={material}
          src={mediaUrl}
          loadMedia={library.loadMedia}
          onPlay={begin}
          onEnded={complete}
        />
      )}
      {pictures.length > 0 && (
        <KnowledgeGalleryCarousel items={pictures} reveal={materialsReader} />
      )}
      {pictures.length === 0 && gallery.length > 0 && (
        <Chip>{gallery.length} фото после открытия</Chip>
      )}
    </article>
  );
}

/** Addresses of films, sounds and pictures work for a while only, so each opening asks for new ones. */
function useMediaOnOpening({ id, mediaMimeType, gallery }: KnowledgeItem, library: Library) {
  // Starts as true only if the material has media or a gallery, so a plain text sends no request
  // and shows no skeleton.
  const [isLoading, setLoading] = useState(Boolean(mediaMimeType || gallery));
  const load = useEffectEvent(() => (isLoading ? library.loadMedia(id) : undefined));
  // Runs once per mount. For a plain text load returns undefined instead of a promise, hence the
  // optional call of then.
  useEffect(() => {
    let isOpen = true;
    void load()?.then(() => isOpen && setLoading(false));
    return () => {
      // An answer that comes after the sheet has closed must not set state any more.
      isOpen = false;
    };
  }, []);
  return isLoading;
}
