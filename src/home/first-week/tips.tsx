/*
 * Draws the two tips of the first week, a reminder and a home screen shortcut, as the same card
 * row with a picture, two lines of text and an action. The tips keep no state and don't decide
 * whether they are due: wording follows week.d2, while the stage of the reminder and the handlers
 * come in through telegram.
 */
import type { ReactNode } from "react";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "./copy";
import type { FirstWeekTelegramAsks } from "./FirstWeekBlock";
import type { FirstWeekModel } from "./first-week";
import "../../ui/kit/Card.css";
import "./tips.css";

interface HomeTipRowProps {
  art: string;
  title: string;
  sub: string;
  /**
   * May be false, which React renders as nothing: a row without a button.
   */
  action: ReactNode;
}

/** One small thing that helps in the first days. */
export const HomeTipRow = ({ art, title, sub, action }: HomeTipRowProps) => (
  <section className="sv-card sv-home-tip" aria-label={title}>
    <img src={art} alt="" width={56} height={56} loading="lazy" draggable={false} />
    <div>
      <b>
        <BoundText text={title} />
      </b>
      <small>{sub}</small>
    </div>
    {action}
  </section>
);

interface TipProps {
  week: FirstWeekModel;
  telegram: FirstWeekTelegramAsks;
}

/**
 * The action follows remind: "set" shows a confirmation, "denied" shows no action and changes the
 * line below the title, and other values show the button. It is disabled while "busy", so a second
 * tap can't send the request again.
 */
export function FirstWeekReminderTip({ week, telegram }: TipProps) {
  const { remind, remindHour, onRemind } = telegram;
  const copy = week.d2 ? FIRST_WEEK_D2_COPY : FIRST_WEEK_COPY;
  // Only the second wording names tomorrow's step, and its title is undefined when the week has no
  // tomorrow.
  const title = week.d2
    ? FIRST_WEEK_D2_COPY.remindTitle(week.tomorrow?.title, remindHour)
    : FIRST_WEEK_COPY.remindTitle(remindHour);
  return (
    <HomeTipRow
      art="/empty/notifications.webp"
      title={title}
      sub={remind === "denied" ? copy.remindDenied : copy.remindSub}
      action={
        remind === "set" ? (
          <span className="sv-home-tip__done" role="status">
            <Icon name="check" size={16} />
            {copy.remindSet(remindHour)}
          </span>
        ) : (
          remind !== "denied" && (
            <Button size="sm" variant="secondary" disabled={remind === "busy"} onClick={onRemind}>
              {FIRST_WEEK_COPY.remindCta}
            </Button>
          )
        )
      }
    />
  );
}

export const FirstWeekHomeScreenTip = ({ week, telegram }: TipProps) => (
  <HomeTipRow
    art="/brand/reward-monogram.png"
    title={FIRST_WEEK_COPY.homeScreenTitle}
    sub={(week.d2 ? FIRST_WEEK_D2_COPY : FIRST_WEEK_COPY).homeScreenSub}
    action={
      <Button size="sm" variant="secondary" onClick={telegram.onAddHomeScreen}>
        {FIRST_WEEK_COPY.homeScreenCta}
      </Button>
    }
  />
);
