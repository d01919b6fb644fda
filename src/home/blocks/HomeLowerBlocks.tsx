/*
 * Builds the word, offer, calendar and footer blocks from the home model and renders them in the
 * order that homeSectionOrder derives from the server's layout. Each wrapper carries the ref and
 * the data attribute of its block's name.
 */
import type { ReactNode } from "react";
import { HomeCalendarBlock, type HomeCalendarBlockProps } from "../calendar/HomeCalendarBlock";
import type { HomeModel } from "../home-model";
import { CoursePromoCard } from "./CoursePromoCard";
import { homeSectionOrder, type LowerBlock } from "./section-order";
import { WordOfDayCard } from "./WordOfDayCard";

interface HomeLowerBlocksProps {
  model: HomeModel;
  /** How the layout shows the nearest event. */
  eventRow?: HomeCalendarBlockProps["row"];
  /** Null when it would be empty, so that no gap is left for it. */
  footer: ReactNode;
}

/** What the server can place, name and switch off, in its order. */
export function HomeLowerBlocks({ model, eventRow, footer }: HomeLowerBlocksProps) {
  const { props, refs } = model;
  const { accessToken, handlers, hiddenWidgets, coursePromoWidget } = props;
  // Loading counts as having a word, so that the card can show its skeleton.
  const hasWord = props.wordOfDay !== null || props.wordOfDayLoading;
  // A falsy entry means that the block is left out. The Record type asks for an entry for each
  // lower block, so a new one can't be forgotten here.
  const blocks: Record<LowerBlock, ReactNode> = {
    word: hasWord && !hiddenWidgets.includes("word_of_day") && (
      <WordOfDayCard
        word={props.wordOfDay}
        label={props.wordLabel}
        loading={props.wordOfDayLoading}
      />
    ),
    offer: coursePromoWidget && (
      <CoursePromoCard
        widget={coursePromoWidget}
        accessToken={accessToken}
        onOpenCourse={handlers.onOpenCourse}
      />
    ),
    calendar: !hiddenWidgets.includes("calendar") && (
      <HomeCalendarBlock
        accessToken={accessToken}
        tabActive={props.tabActive}
        refreshNonce={props.refreshNonce}
        cohortRanges={props.cohortRanges}
        monthOpen={model.monthOpen}
        onMonthOpenChange={model.setMonthOpen}
        onSelectEvent={handlers.onSelectEvent}
        row={eventRow}
      />
    ),
    footer,
  };
  // Blocks without a place in the layout come last: with only the calendar placed, at 2, the
  // others get 10000, 10001 and 10003, which gives calendar, word, offer, footer. The name is the
  // key, so a new order moves a block and keeps its state.
  return homeSectionOrder(props.homeLayout).map(
    (name) =>
      blocks[name] && (
        <div key={name} ref={refs[name]} className="sv-home-single" data-home-block={name}>
          {blocks[name]}
        </div>
      ),
  );
}
