import type { ReactNode } from "react";
import { onStageInEnd } from "../../ui/kit/play-once";
import { CoursePromoCard } from "../blocks/CoursePromoCard";
import { HomeFooter } from "../blocks/HomeFooter";
import { WordOfDayCard } from "../blocks/WordOfDayCard";
import { HomeCalendarBlock } from "../calendar/HomeCalendarBlock";
import { homeGreeting } from "../copy";
import type { HomeModel, HomeModelInput } from "../home-model";
import { TodayCard } from "../today/TodayCard";
import { useHomeModel } from "../use-home-model";
import { HomeOverlays } from "./HomeOverlays";
import { HomeProgressNotice } from "./HomeProgressNotice";
import { HomeStoriesRail } from "./HomeStoriesRail";
import { HomeTrainersBlock } from "./HomeTrainersBlock";
import { homeSectionOrder, type LowerBlock } from "./section-order";
import "./HomeClassicLayout.css";

/** Home as everybody knows it: what to do today, the trainers, and whatever else is new. */
export function HomeClassicLayout(input: HomeModelInput) {
  const model = useHomeModel(input);
  const { view, data, refs } = model;
  return (
    <div className="home-v2" data-home-state={view.kind} onAnimationEnd={onStageInEnd}>
      <header className="sv-home-top">
        <h1>{homeGreeting(input.firstName, new Date().getHours())}</h1>
        {input.bell}
      </header>
      <div ref={refs.today} data-home-block="today">
        <TodayCard
          view={view}
          week={model.week}
          offline={model.offline}
          onAction={model.onTodayAction}
          onRetry={data.retry}
          extras={model.extras}
          reward={model.reward}
          minutes={model.minutes}
        >
          {/* It may come late, and must not move the button. */}
          <HomeProgressNotice model={model} />
        </TodayCard>
      </div>
      <HomeTrainersBlock model={model} />
      <HomeStoriesRail model={model} />
      {homeSectionOrder(input.homeLayout).map((name) => {
        const content = lowerBlock(name, model);
        return (
          content && (
            <div key={name} ref={refs[name]} data-home-block={name}>
              {content}
            </div>
          )
        );
      })}
      <HomeOverlays model={model} />
    </div>
  );
}

function lowerBlock(name: LowerBlock, { props, ...model }: HomeModel): ReactNode {
  const { handlers, hiddenWidgets } = props;
  switch (name) {
    case "word":
      return (
        !hiddenWidgets.includes("word_of_day") &&
        (props.wordOfDay || props.wordOfDayLoading) && (
          <WordOfDayCard
            word={props.wordOfDay}
            label={props.wordLabel}
            loading={props.wordOfDayLoading}
          />
        )
      );
    case "offer":
      return (
        props.coursePromoWidget && (
          <CoursePromoCard
            widget={props.coursePromoWidget}
            accessToken={props.accessToken}
            onOpenCourse={handlers.onOpenCourse}
          />
        )
      );
    case "calendar":
      return (
        !hiddenWidgets.includes("calendar") && (
          <HomeCalendarBlock
            accessToken={props.accessToken}
            tabActive={props.tabActive}
            refreshNonce={props.refreshNonce}
            cohortRanges={props.cohortRanges}
            monthOpen={model.monthOpen}
            onMonthOpenChange={model.setMonthOpen}
            onSelectEvent={handlers.onSelectEvent}
          />
        )
      );
    case "footer":
      return (
        <HomeFooter
          showSupport={!hiddenWidgets.includes("support")}
          socialLinks={hiddenWidgets.includes("social_links") ? [] : props.socialLinks}
          socialTitle={props.socialTitle}
          socialOpen={model.socialOpen}
          onSocialOpenChange={model.setSocialOpen}
          onSupport={handlers.onSupport}
          onOpenLink={handlers.onOpenLink}
        />
      );
  }
}
