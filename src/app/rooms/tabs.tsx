import type { GoalKey } from "../../api/onboarding/onboarding";
import type { RitualOutcome } from "../../api/practice/rituals";
import type { VisitStreak } from "../../api/practice/visit-streak";
import type { KnowledgeNavigationConfig } from "../../core/texts";
import { Button } from "../../ui/kit/Button";
import type { SupportRoute } from "../../ui/state/support/support-route";
import type { ExtraTrainer } from "../navigation/navigation";
import type { CoachTrainer, KnowledgeTab } from "../root/opening-state";
import type { RecentState } from "../root/recent-state";
import type { BackHandler } from "../root/screen-state";
import { Room } from "./Room";
import type { SupportKind } from "./SupportSheet";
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

interface SupportProps {
  /** The short form; where support has a screen, it opens that. */
  onSupport: (kind?: SupportKind) => void;
  onOpenSupport: (route: SupportRoute) => void;
  onContinueHref: (href: string) => void;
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

interface ResultOpeners {
  onOpenImpromptuResult: (sessionId: string, title: string | null) => void;
  onOpenCoachResult: (sessionId: string, trainer: CoachTrainer) => void;
}

export interface ProfileScreenProps extends TabProps, SupportProps, ResultOpeners {
  firstName: string;
  photoUrl?: string;
  focus: string;
  focusKey: string;
  visitStreak: VisitStreak | null;
  profileV3: boolean;
  showTrajectory: boolean;
  showXp: boolean;
  showHelp: boolean;
  supportChat: boolean;
  supportTickets: RecentState["supportTickets"];
  onFocusChange: (goal: GoalKey) => void;
  onBrowseKnowledge: (place: { contentUnitId?: string; tab?: KnowledgeTab }) => void;
  onOpenTrainerMode: (mode: string) => void;
  onOpenExtraTrainer: (trainer: ExtraTrainer) => void;
  onAccountLinked: (outcome: { claimerRetired: boolean }) => void;
  /** Each only where it is possible. */
  onRateApp?: () => void;
  onOpenDevices?: () => void;
  onWebSignOut?: () => void;
  onDeleteAccount?: () => Promise<void>;
}
export const ProfileScreen = (props: ProfileScreenProps) => (
  <Room
    title={props.firstName || "Профиль"}
    art="/trainers/modes/progress.webp"
    lead="Здесь появятся ваши успехи и настройки."
  >
    <Button full size="lg" onClick={() => props.onOpenTrainerMode("trainer")}>
      Экспромт
    </Button>
    <Button full variant="secondary" onClick={() => props.onSupport()}>
      Поддержка
    </Button>
    {props.onWebSignOut && (
      <Button full variant="ghost" onClick={props.onWebSignOut}>
        Выйти из аккаунта
      </Button>
    )}
  </Room>
);
