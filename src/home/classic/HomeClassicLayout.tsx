/*
 * Lays out the classic home screen from top to bottom. One call of useHomeModel builds the model,
 * and the blocks below the header read from it, so they share one state, such as whether the
 * social links are open. The footer is made here and handed to HomeLowerBlocks, which gets null
 * when there is nothing to put in it.
 */
import type { ReactNode } from "react";
import { onStageInEnd } from "../../ui/kit/play-once";
import { HomeFooter } from "../blocks/HomeFooter";
import { HomeLowerBlocks } from "../blocks/HomeLowerBlocks";
import { HomeOverlays } from "../blocks/HomeOverlays";
import { HomeProgressNotice } from "../blocks/HomeProgressNotice";
import { HomeStoriesRail } from "../blocks/HomeStoriesRail";
import { HomeTrainersBlock } from "../blocks/HomeTrainersBlock";
import { homeGreeting } from "../copy";
import type { HomeModel, HomeModelInput } from "../home-model";
import { TodayCard } from "../today/TodayCard";
import { useHomeModel } from "../use-home-model";
import "./HomeClassicLayout.css";

/** Home as everybody knows it: what to do today, the trainers, and whatever else is new. */
export function HomeClassicLayout(input: HomeModelInput) {
  const model = useHomeModel(input);
  const { view, data, refs } = model;
  // The greeting takes the device's hour at the moment of rendering, so it changes with the next
  // render and not by itself.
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
      <HomeLowerBlocks model={model} footer={footerOf(model)} />
      <HomeOverlays model={model} />
    </div>
  );
}

/**
 * Takes `props` apart from the rest: the widget settings and handlers are there, while the open
 * state of the links is on the model itself.
 */
function footerOf({ props, ...model }: HomeModel): ReactNode {
  const { handlers, hiddenWidgets } = props;
  const showSupport = !hiddenWidgets.includes("support");
  // Hidden links become an empty list, so hidden and absent links meet the same length check
  // below.
  const socialLinks = hiddenWidgets.includes("social_links") ? [] : props.socialLinks;
  if (!showSupport && socialLinks.length === 0) return null;
  return (
    <HomeFooter
      showSupport={showSupport}
      socialLinks={socialLinks}
      socialTitle={props.socialTitle}
      socialOpen={model.socialOpen}
      onSocialOpenChange={model.setSocialOpen}
      onSupport={handlers.onSupport}
      onOpenLink={handlers.onOpenLink}
    />
  );
}
