import type { RitualOutcome } from "../../api/practice/rituals";
import type { KnowledgeNavigationConfig } from "../../core/texts";
import { Button } from "../../ui/kit/Button";
import type { KnowledgeTab } from "../root/opening-state";
import type { BackHandler } from "../root/screen-state";
import { Room } from "./Room";
import "../../ui/patterns/Notice.css";

/* The tabs, until the real screens take their place. */

interface TabProps {
  accessToken: string;
  /** False while the tab is hidden: it then neither loads nor polls. */
  tabActive: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
}

interface WithOverlays {
  onRegisterBackHandler: (handler: BackHandler | null) => void;
  /** Something lies over the whole tab, which then needs its bar no longer. */
  onOverlayActiveChange: (isActive: boolean) => void;
}

export interface KnowledgeScreenProps extends TabProps, WithOverlays {
  initialTab: KnowledgeTab;
  initialItemId?: string;
  /** A link to a text led nowhere. */
  leadError: string | null;
  highlightProductSlug: string | null;
  highlightNonce: number;
  navigationConfig: KnowledgeNavigationConfig;
  materialsReader: boolean;
  videoResume: boolean;
  showXp: boolean;
  showHelp: boolean;
  onTabChange: (tab: KnowledgeTab) => void;
  onPractice: () => void;
  onOpenTrainer: () => void;
  onOpenTongueDeck: (cardId: string) => void;
  onOpenCourses: (courseId?: string) => void;
  onRetryLead: () => void;
  /** A text was read to its end. */
  onProgressRitual: (step: RitualOutcome) => void;
}
export const KnowledgeScreen = ({ leadError, onRetryLead, onPractice }: KnowledgeScreenProps) => (
  <Room
    title="Материалы"
    art="/trainers/modes/materials.webp"
    lead="Книги, подкасты и статьи о речи готовятся."
  >
    {leadError && (
      <p className="sv-notice is-error" role="alert">
        <span>{leadError}</span>
        <button type="button" onClick={onRetryLead}>
          Повторить
        </button>
      </p>
    )}
    <Button full size="lg" onClick={onPractice}>
      К практике
    </Button>
  </Room>
);

export interface CoursesScreenProps extends TabProps, WithOverlays {
  openCourseSlug: string | null;
  openCourseNonce: number;
  firstName: string;
  goalLabel: string;
  courseSectionsEnabled: boolean;
  videoResume: boolean;
  showHelp: boolean;
  onOpenSupport: () => void;
  onGoToPractice: () => void;
  onPlayerActiveChange: (isActive: boolean) => void;
}
export const CoursesScreen = ({ onGoToPractice }: CoursesScreenProps) => (
  <Room
    title="Курсы"
    art="/trainers/modes/courses.webp"
    lead="Уроки с видео и заданиями готовятся."
  >
    <Button full size="lg" onClick={onGoToPractice}>
      К практике
    </Button>
  </Room>
);
