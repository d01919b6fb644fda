/*
 * Shows blocks of the home page with sample data, along with the sheets and the story dialog that
 * open over it. WithAccount supplies an access token, and Blocks passes it on to the promo card
 * and both sheets. One state value names what is open, so opening one thing replaces another.
 * Callbacks such as onSupport and onOpenCourse just clear it.
 */
import { useState } from "react";
import type { WordOfDay } from "../../../api/home/home";
import type { WeeklyReport } from "../../../api/schemas/weekly-report";
import { CoursePromoCard } from "../../../home/blocks/CoursePromoCard";
import { HomeFooter } from "../../../home/blocks/HomeFooter";
import { WordOfDayCard } from "../../../home/blocks/WordOfDayCard";
import { FeedbackPromptSheet } from "../../../home/sheets/FeedbackPromptSheet";
import { GoalRefineSheet } from "../../../home/sheets/GoalRefineSheet";
import { WeeklyStoryDialog } from "../../../home/weekly/WeeklyStoryDialog";
import { WeeklyStoryRailItem } from "../../../home/weekly/WeeklyStoryRailItem";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";
import { WithAccount } from "../WithAccount";

const WORD: WordOfDay = {
  id: "1",
  word: "Лаконичный",
  meaning: "Краткий и ясный, без лишних слов.",
  example: "Его тост был лаконичным: три слова и улыбка.",
  usageHint: "Когда хотите похвалить короткую речь.",
  favorited: false,
  remembered: false,
};
/**
 * practicedDays equals goalDays, so this week has met its goal, 5 of 5.
 */
const REPORT: WeeklyReport = {
  weekStart: "2026-03-02",
  minutes: 48,
  practicedDays: 5,
  goalDays: 5,
  bestCriterion: { key: "clarity", delta: 8 },
  bestQuote: "Пауза — это тоже слово",
  nextFocus: { criterion: "structure", trainerId: "speech" },
};
/**
 * as const keeps brand as the literal "telegram" instead of string, but it also makes the list
 * readonly, so the footer gets a spread copy that is mutable.
 */
const LINKS = [
  { label: "Канал в Telegram", url: "https://t.me/example", brand: "telegram" },
  { label: "Сайт", url: "https://example.org" },
] as const;

function Blocks({ accessToken }: { accessToken: string }) {
  // Undefined means nothing is open. "social" belongs to the footer, the rest to the dialog and
  // the sheets.
  const [opened, setOpened] = useState<"goal" | "feedback" | "week" | "social">();
  const close = () => setOpened(undefined);
  // Shared by both footers. The first overrides socialOpen from state after the spread, and the
  // order matters; the second keeps the false from here.
  const footer = {
    socialLinks: [...LINKS],
    socialTitle: "",
    socialOpen: false,
    onSocialOpenChange: (isOpen: boolean) => setOpened(isOpen ? "social" : undefined),
    onSupport: close,
    onOpenLink: close,
  };
  // The story dialog is mounted only while open, but both sheets stay mounted and follow their
  // open prop. The second word card covers loading, with no word yet.
  return (
    <>
      <WordOfDayCard word={WORD} label="Слово дня" loading={false} />
      <WordOfDayCard word={null} label="Слово дня" loading />
      <CoursePromoCard
        widget={{
          key: "course_promo",
          title: "",
          position: 1,
          config: { productSlug: "bolshoe-vystuplenie" },
        }}
        accessToken={accessToken}
        onOpenCourse={close}
      />
      <HomeFooter {...footer} socialOpen={opened === "social"} showSupport />
      <HomeFooter {...footer} showSupport={false} />
      <div className="kit-line">
        <WeeklyStoryRailItem report={REPORT} unread onOpen={() => setOpened("week")} />
        <WeeklyStoryRailItem report={REPORT} unread={false} onOpen={() => setOpened("week")} />
        <Button variant="secondary" onClick={() => setOpened("goal")}>
          Уточнить цель
        </Button>
        <Button variant="secondary" onClick={() => setOpened("feedback")}>
          Отзыв
        </Button>
      </div>
      {opened === "week" && <WeeklyStoryDialog report={REPORT} onClose={close} onStart={close} />}
      <GoalRefineSheet
        accessToken={accessToken}
        open={opened === "goal"}
        onClose={close}
        onRefined={() => {}}
      />
      <FeedbackPromptSheet accessToken={accessToken} open={opened === "feedback"} onClose={close} />
    </>
  );
}

export default {
  group: "Поверх экрана",
  title: "Блоки главной",
  content: <WithAccount>{(accessToken) => <Blocks accessToken={accessToken} />}</WithAccount>,
} satisfies KitSection;
