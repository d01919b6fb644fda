import { useEffect } from "react";
import type { GoalKey } from "../../api/onboarding";
import type { TodayPractice } from "../../api/practice";
import type { UsageCounters } from "../../api/usage";
import type { VisitStreak } from "../../api/visit-streak";
import { markHomeMounted } from "../../ui/state/home-mounted";
import type { SupportRoute } from "../../ui/state/support-route";
import type { KnowledgeTab } from "../root/opening-state";
import type { BackHandler } from "../root/screen-state";
import { Room, Ways } from "./Room";

/* The five tabs, until their own subsystems bring them. */

interface TabProps {
  accessToken: string;
  /** False while the tab is hidden: it then neither loads nor polls. */
  tabActive: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
}

interface WithOverlays {
  onRegisterBackHandler: (handler: BackHandler | null) => void;
  onOverlayActiveChange: (isActive: boolean) => void;
}

export interface HomePremiumProps extends TabProps, WithOverlays {
  firstName: string;
  goalKey?: GoalKey;
  practice: TodayPractice | null;
  initialQuotas: UsageCounters | null;
  onTrainer: () => void;
  onSituation: () => void;
  onSpeech: () => void;
  onTongueDeck: () => void;
  onSpeechDiagnosis: () => void;
  onOpenPracticeHub: () => void;
  onOpenRetell: () => void;
  onOpenVoiceWarmup: () => void;
  onOpenErudition: () => void;
  onOpenSupport: (route: SupportRoute) => void;
}
export function HomePremium(props: HomePremiumProps) {
  useEffect(markHomeMounted, []);
  return (
    <Room title="Главная">
      <Ways
        ways={{
          Экспромт: props.onTrainer,
          Дикция: props.onTongueDeck,
          Практика: props.onOpenPracticeHub,
          Поддержка: () => props.onOpenSupport({ view: "home" }),
        }}
      />
    </Room>
  );
}

export interface KnowledgeScreenProps extends TabProps, WithOverlays {
  initialTab: KnowledgeTab;
  initialItemId?: string;
  onPractice: () => void;
}
export const KnowledgeScreen = ({ onPractice }: KnowledgeScreenProps) => (
  <Room title="Материалы">
    <Ways ways={{ "К практике": onPractice }} />
  </Room>
);

export interface CoursesScreenProps extends TabProps, WithOverlays {
  openCourseSlug: string | null;
  openCourseNonce: number;
  onGoToPractice: () => void;
}
export const CoursesScreen = ({ onGoToPractice }: CoursesScreenProps) => (
  <Room title="Курсы">
    <Ways ways={{ "К практике": onGoToPractice }} />
  </Room>
);

export interface PracticeHubScreenProps {
  accessToken: string;
  initialQuotas: UsageCounters | null;
  retellEnabled: boolean;
  eruditionEnabled: boolean;
  showAiMentor: boolean;
  onOpenTrainer: () => void;
  onOpenSituation: () => void;
  onOpenSpeech: () => void;
  onOpenAiMentor: () => void;
  onOpenTongueDeck: () => void;
  onOpenSpeechDiagnosis: () => void;
  onOpenRetell: () => void;
  onOpenVoiceWarmup: () => void;
  onOpenErudition: () => void;
  onOpenFirstMinute: () => void;
}
export const PracticeHubScreen = (props: PracticeHubScreenProps) => (
  <Room title="Практика">
    <Ways
      ways={{
        Экспромт: props.onOpenTrainer,
        Ситуации: props.onOpenSituation,
        Телесуфлёр: props.onOpenSpeech,
        Дикция: props.onOpenTongueDeck,
        Самопрезентация: props.onOpenSpeechDiagnosis,
        "Разминка голоса": props.onOpenVoiceWarmup,
        Пересказ: props.retellEnabled && props.onOpenRetell,
        Эрудиция: props.eruditionEnabled && props.onOpenErudition,
        Наставник: props.showAiMentor && props.onOpenAiMentor,
        "Минута о себе": props.onOpenFirstMinute,
      }}
    />
  </Room>
);

export interface ProfileScreenProps extends TabProps {
  firstName: string;
  photoUrl?: string;
  visitStreak: VisitStreak | null;
  onOpenTrainerMode: (mode: string) => void;
  onOpenExtraTrainer: (key: string) => void;
  onOpenSupport: (route: SupportRoute) => void;
}
export const ProfileScreen = (props: ProfileScreenProps) => (
  <Room title={props.firstName || "Профиль"}>
    <Ways
      ways={{
        Экспромт: () => props.onOpenTrainerMode("trainer"),
        Поддержка: () => props.onOpenSupport({ view: "home" }),
      }}
    />
  </Room>
);
