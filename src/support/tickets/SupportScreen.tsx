/*
 * Picks the support view for a route and starts each view like a fresh page. The home view is open
 * to guests, while a thread or a new ticket shows them a request to sign in. A key built from the
 * route drives both the reset of scroll and focus and the remount of the writing views.
 */
import { useLayoutEffect } from "react";
import type { ScreenKey } from "../../core/screen-key";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { focusNewScreen } from "../../ui/focus/keep-focus";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { appSurface } from "../../ui/sheet/scroll-lock";
import { guardSecondPress } from "../../ui/sheet/second-press";
import type { SupportRoute } from "../../ui/state/support/support-route";
import { useSupportAssistantMode } from "./assistant-mode";
import { SupportHome } from "./home/SupportHome";
import { SupportNewTicket } from "./new/SupportNewTicket";
import { SupportThreadView } from "./thread/SupportThreadView";

interface SupportScreenProps {
  accessToken: string;
  route: SupportRoute;
  /** Where support was opened from; a report of an error names it. */
  originScreen: ScreenKey;
  assistantFlag?: boolean;
  onNavigate: (route: SupportRoute) => void;
  onOpenHref: (href: string) => void;
  onTicketsChanged: () => void;
}

export function SupportScreen(props: SupportScreenProps) {
  const { accessToken, route, assistantFlag = false, onNavigate, onTicketsChanged } = props;
  const assistant = useSupportAssistantMode(assistantFlag, accessToken);
  const view = { accessToken, assistant, onNavigate };
  const key = viewKeyOf(route);
  const isGuest = useGuestMode();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each view begins like a new screen.
  useLayoutEffect(() => {
    // Done in a layout effect, before the browser paints, so the new view isn't seen at the old
    // scroll position. It depends on the key string, so a new route object for the same view
    // doesn't scroll the reader away.
    appSurface()?.scrollTo(0, 0);
    focusNewScreen();
    guardSecondPress();
  }, [key]);

  // Has to stay above the guest check, which would otherwise hide the home view from guests.
  if (route.view === "home") return <SupportHome {...view} onOpenHref={props.onOpenHref} />;
  if (isGuest) {
    return (
      <DetailFrame title="Поддержка">
        <GuestAsk />
      </DetailFrame>
    );
  }
  const writing = { ...view, onTicketsChanged };
  // Without the key, going from one ticket to another would keep the component and the state of
  // the first.
  return route.view === "thread" ? (
    <SupportThreadView key={key} {...writing} ticketId={route.ticketId} />
  ) : (
    <SupportNewTicket key={key} {...writing} route={route} originScreen={props.originScreen} />
  );
}

/**
 * Ticket 7 gives "thread:7". A new ticket without kind and tag gives "new:undefined:undefined",
 * which is still the same string on each render and so causes no remount.
 */
function viewKeyOf(route: SupportRoute): string {
  if (route.view === "thread") return `thread:${route.ticketId}`;
  return route.view === "new" ? `new:${route.kind}:${route.tag}` : "home";
}
