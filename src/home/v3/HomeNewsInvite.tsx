/*
 * Asks the seen marks on mount whether the invitation was shown before, and draws it if it wasn't.
 * Until the answer comes, and after either button, it renders nothing. The mark is written as the
 * card appears, so leaving without an answer also uses up the one showing.
 */
import { useEffect, useId, useState } from "react";
import { runsInNativeShell } from "../../core/host/kind";
import { messengerWebApp } from "../../core/host/platform";
import { track } from "../../core/telemetry/queue";
import { NEWS_CHANNEL_COPY, openNewsChannel } from "../../support/news-channel";
import { Button } from "../../ui/kit/Button";
import { isWelcomeSeen, markWelcomeSeen } from "../../ui/state/seen-marks";
import "../../ui/kit/Card.css";
import "./HomeNewsInvite.css";

const SEEN_KEY = "news_channel_invite";

/** Invites to the news channel, once: it counts as seen from the moment it shows. */
export default function HomeNewsInvite() {
  const titleId = useId();
  const [isShown, setShown] = useState(false);

  useEffect(() => {
    let isHere = true;
    const webApp = messengerWebApp();
    void isWelcomeSeen(SEEN_KEY, webApp).then((isSeen) => {
      // An answer that arrives after unmounting must not mark the invitation as seen, for it was
      // never drawn.
      if (isSeen || !isHere) return;
      // Takes the same key and web app as the question above, or the next visit would look for the
      // mark elsewhere.
      markWelcomeSeen(SEEN_KEY, webApp);
      track("news_channel_view", { source: "home_invite" });
      setShown(true);
    });
    return () => {
      isHere = false;
    };
  }, []);

  // The hooks stand above this return, so their order stays the same between renders.
  if (!isShown) return null;

  function subscribe() {
    setShown(false);
    openNewsChannel("home_invite");
  }
  // Writes no mark, since the one from the moment of showing already prevents a second invitation.
  function decline() {
    track("news_channel_dismiss", { source: "home_invite" });
    setShown(false);
  }

  return (
    <section className="sv-card sv-news-invite" aria-labelledby={titleId} data-news-invite="">
      <img src="/communications/mascot-v2/streak_week.jpg" alt="" width={48} height={48} />
      <div>
        <b id={titleId}>
          {runsInNativeShell() ? NEWS_CHANNEL_COPY.cardTitleShell : NEWS_CHANNEL_COPY.cardTitle}
        </b>
        <small>{NEWS_CHANNEL_COPY.cardSub}</small>
      </div>
      <div className="sv-news-invite__answers">
        <Button size="sm" variant="secondary" onClick={subscribe}>
          {NEWS_CHANNEL_COPY.subscribe}
        </Button>
        <Button size="sm" variant="quiet" onClick={decline}>
          {NEWS_CHANNEL_COPY.later}
        </Button>
      </div>
    </section>
  );
}
