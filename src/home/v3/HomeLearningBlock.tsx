/*
 * Shows a group course on home as a calendar narrowed to that course, with a row below that opens
 * it, and offers a pinned button for the same course. learningStatus supplies both the row's words
 * and the button's label, so the two agree. Whether the month is open is kept in the block and
 * handed to the calendar, which draws its next event through the row callback.
 */
import { useState } from "react";
import type { CourseSummary } from "../../api/learn/courses";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { Row } from "../../ui/kit/Row";
import { cohortRangesOf } from "../calendar/cohorts";
import { HomeCalendarBlock } from "../calendar/HomeCalendarBlock";
import type { HomeModelInput } from "../home-model";
import { HomeNextEventRow } from "./HomeNextEventRow";
import { HomePin } from "./HomePin";
import { learningStatus } from "./learning";
import "./HomeLearningBlock.css";

interface HomeLearningBlockProps {
  course: CourseSummary;
  /**
   * A part of the home input, so a caller can pass the whole of it.
   */
  home: Pick<HomeModelInput, "accessToken" | "tabActive" | "refreshNonce" | "handlers">;
}

/** For whoever learns with a group: what comes next there, and the way back to the lessons. */
export function HomeLearningBlock({ course, home }: HomeLearningBlockProps) {
  // Starts closed, and is forgotten when the block unmounts.
  const [monthOpen, setMonthOpen] = useState(false);
  const { accessToken, tabActive, refreshNonce, handlers } = home;
  const { title, cta } = learningStatus(course);
  return (
    <section className="sv-home-learning" aria-label="Обучение потоком" data-home-block="learning">
      <Chapter title={course.title}>
        <div className="sv-home-joined">
          <HomeCalendarBlock
            accessToken={accessToken}
            tabActive={tabActive}
            refreshNonce={refreshNonce}
            cohortRanges={cohortRangesOf([course])}
            courseId={course.id}
            monthOpen={monthOpen}
            onMonthOpenChange={setMonthOpen}
            onSelectEvent={handlers.onSelectEvent}
            row={(row) => <HomeNextEventRow {...row} />}
          />
          <div className="sv-rows">
            <Row title={title} subtitle={cta} onClick={() => handlers.onOpenCourse(course.id)} />
          </div>
        </div>
      </Chapter>
    </section>
  );
}

/**
 * A press does what the caller passes in onOpen, unlike the block's row, which opens the course by
 * its id.
 */
export const HomeLearningPin = ({
  course,
  onOpen,
}: {
  course: CourseSummary;
  onOpen: () => void;
}) => (
  <HomePin name="learning">
    <Button size="lg" full onClick={onOpen}>
      {learningStatus(course).cta}
    </Button>
  </HomePin>
);
