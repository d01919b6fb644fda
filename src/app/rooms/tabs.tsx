import { Button } from "../../ui/kit/Button";
import type { BackHandler } from "../root/screen-state";
import { Room } from "./Room";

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
