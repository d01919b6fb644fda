import type { RefObject } from "react";
import type { ScreenKey } from "../../core/screen-key";
import type { TrainingHistorySession } from "../../results/history/training-session";
import type { SupportRoute } from "../../ui/state/support-route";
import type { FirstMinuteEntry } from "../root/opening-state";
import type { BackHandler } from "../root/screen-state";
import { Room, Ways } from "./Room";

/* The screens that lie on top of others, until their own subsystems bring them. */

/** What every pushed screen may ask of the root; each takes what it needs. */
export interface PushedScreenProps {
  accessToken: string;
  /** The host has no way back here, and neither has the header. */
  showInlineBack: boolean;
  /** The header has no help button, so the screen shows its own. */
  showHelp: boolean;
  onRegisterBackHandler: (handler: BackHandler | null) => void;
  onReportBug: () => void;
  onCoachProgress: (take: { scenarioId: string; fillerCount: number }) => void;
  /** "attempt": a practice has begun; nothing: the server knows of a finished one. */
  onFirstValue: (kind?: "attempt") => void;
}

type Common<Name extends keyof PushedScreenProps> = Pick<PushedScreenProps, "accessToken" | Name>;

export interface TextCoachScreenProps
  extends Common<"showInlineBack" | "showHelp" | "onRegisterBackHandler" | "onCoachProgress"> {
  allowTextInput?: boolean;
  initialScenarioId: string | null;
  lockScenario?: boolean;
  initialResumeSession?: TrainingHistorySession;
  initialSecondClientSessionId?: string;
  initialRepeatSession?: TrainingHistorySession;
  backLabel?: string;
  onBack: () => void;
  onReportBug?: () => void;
}
export const TextCoachScreen = ({ onBack, backLabel = "Назад" }: TextCoachScreenProps) => (
  <Room title="Ситуации">
    <Ways ways={{ [backLabel]: onBack }} />
  </Room>
);

export interface TongueDeckScreenProps
  extends Common<"showInlineBack" | "showHelp" | "onRegisterBackHandler" | "onFirstValue"> {
  initialItemId?: string;
  onBack: () => void;
  onExplore: () => void;
}
export const TongueDeckScreen = ({ onBack, onExplore }: TongueDeckScreenProps) => (
  <Room title="Дикция">
    <Ways ways={{ "Другие тренажёры": onExplore, Закончить: onBack }} />
  </Room>
);

export interface SpeechTeleprompterScreenProps
  extends Common<"showInlineBack" | "showHelp" | "onCoachProgress"> {
  followEnabled: boolean;
  prompterV2: boolean;
  onBack: () => void;
  onStageActiveChange: (isActive: boolean) => void;
}
export const SpeechTeleprompterScreen = ({ onBack }: SpeechTeleprompterScreenProps) => (
  <Room title="Телесуфлёр">
    <Ways ways={{ Закончить: onBack }} />
  </Room>
);

export interface SpeechDiagnosisScreenProps
  extends Common<
    "showInlineBack" | "showHelp" | "onRegisterBackHandler" | "onCoachProgress" | "onReportBug"
  > {
  allowTextInput: boolean;
  onBack: () => void;
}
export const SpeechDiagnosisScreen = ({ onBack }: SpeechDiagnosisScreenProps) => (
  <Room title="Самопрезентация">
    <Ways ways={{ Закончить: onBack }} />
  </Room>
);

export interface RetellScreenProps extends Common<"showInlineBack" | "showHelp"> {
  soundEnabled: boolean;
  onBack: () => void;
}
export const RetellScreen = ({ onBack }: RetellScreenProps) => (
  <Room title="Пересказ">
    <Ways ways={{ Закончить: onBack }} />
  </Room>
);

export interface VoiceWarmupScreenProps extends Common<"showInlineBack" | "showHelp"> {
  onBack: () => void;
  onOpenCourses: () => void;
}
export const VoiceWarmupScreen = ({ onBack, onOpenCourses }: VoiceWarmupScreenProps) => (
  <Room title="Разминка голоса">
    <Ways ways={{ Курсы: onOpenCourses, Закончить: onBack }} />
  </Room>
);

export interface EruditionScreenProps extends Common<"showInlineBack" | "showHelp"> {
  aiSynonyms: boolean;
  onBack: () => void;
}
export const EruditionScreen = ({ onBack }: EruditionScreenProps) => (
  <Room title="Эрудиция">
    <Ways ways={{ Закончить: onBack }} />
  </Room>
);

export interface DialogsAppProps extends Common<"showInlineBack"> {
  accountId: string;
  backHandlerRef: RefObject<BackHandler | null>;
  onBack: () => void;
}
export const DialogsApp = ({ onBack }: DialogsAppProps) => (
  <Room title="Разговоры">
    <Ways ways={{ Закончить: onBack }} />
  </Room>
);

export interface AiMentorScreenProps extends Common<"showInlineBack"> {
  userGoal: string;
  onBack: () => void;
  onPractice: () => void;
  onMaterial: (id?: string | null) => void;
  onOpenTrainer: () => void;
  onOpenSituation: () => void;
}
export const AiMentorScreen = ({ onBack, onPractice }: AiMentorScreenProps) => (
  <Room title="Наставник">
    <Ways ways={{ "К практике": onPractice, Закончить: onBack }} />
  </Room>
);

export interface SupportScreenProps extends Common<"onRegisterBackHandler"> {
  route: SupportRoute;
  active: boolean;
  originScreen: ScreenKey;
  assistantFlag: boolean;
  onNavigate: (route: SupportRoute) => void;
  onOpenHref: (href: string) => void;
  onTicketsChanged: () => void;
}
export const SupportScreen = ({ route, onNavigate, onOpenHref }: SupportScreenProps) => (
  <Room title={route.view === "home" ? "Поддержка" : "Обращение"}>
    <Ways
      ways={{
        "Новое обращение": route.view === "home" && (() => onNavigate({ view: "new" })),
        "К практике": () => onOpenHref("practice_hub"),
      }}
    />
  </Room>
);

export interface FirstMinuteScreenProps extends Common<"onRegisterBackHandler"> {
  entry: FirstMinuteEntry;
  resumeFirstSessionId: string | null;
  onClose: () => void;
  onFallbackTrainer: () => void;
}
export const FirstMinuteScreen = ({ onClose, onFallbackTrainer }: FirstMinuteScreenProps) => (
  <Room title="Минута о себе">
    <Ways ways={{ "К самопрезентации": onFallbackTrainer, Закрыть: onClose }} />
  </Room>
);

export interface ProgramStepTarget {
  screen: "tongue_deck" | "trainer" | "situation" | "word_of_day" | "materials";
  mode?: string;
  scenarioId?: string;
}
export interface ProgramScreenProps extends Common<never> {
  entry: Record<string, unknown> | null;
  onClose: () => void;
  onOpenFirstMinute: () => void;
  onRecordRepeat: (day: number) => void;
  onOpenStep: (step: { target: ProgramStepTarget }) => void;
}
export const ProgramScreen = ({ onClose, onOpenStep }: ProgramScreenProps) => (
  <Room title="Программа на 14 дней">
    <Ways
      ways={{
        "Шаг дня": () => onOpenStep({ target: { screen: "trainer", mode: "cuff" } }),
        Закрыть: onClose,
      }}
    />
  </Room>
);
