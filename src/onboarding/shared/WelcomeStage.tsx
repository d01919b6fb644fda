/*
 * Lays out the first welcome screen and the small links and legal text that go with it.
 * `WelcomeStage` owns the frame, while the caller passes in the body and the actions.
 * `GreetingFoot` picks the ways on from the platform and from the handlers it is given. Legal
 * addresses open through `openRunUrl` instead of the browser's own navigation.
 */
import { type MouseEvent, type ReactNode, type Ref, useId } from "react";
import { LaunchMark } from "../../ui/boot/LaunchMark";
import { classNames } from "../../ui/class-names";
import { privacyUrl, termsUrlForPlatform } from "../../ui/links";
import { ScrollEdge } from "../../ui/scroll/ScrollEdge";
import { RunLink } from "./RunLink";
import {
  type FirstRunPlatform,
  LATER_LABEL,
  openRunUrl,
  useDarkSurroundings,
} from "./run-platform";
import type { MarkLanding } from "./use-welcome";
import "./WelcomeStage.css";

export const WELCOME_MASCOT = "/trainers/mascot-v1/speech-analysis.webp";

interface WelcomeStageProps {
  platform: FirstRunPlatform;
  /** From `useMarkLanding`, where the boot stage's mark flies here. */
  landing?: MarkLanding;
  title: string;
  /** The heading's second line. */
  gold: string;
  /** Under the heading. */
  children: ReactNode;
  /** A `Button` among them is white. */
  actions: ReactNode;
  actionsRef?: Ref<HTMLDivElement>;
  className?: string;
}

/** The first screen of every dark look: the bird in her light, a promise, and one way on. */
export function WelcomeStage({
  platform,
  landing,
  title,
  gold,
  children,
  actions,
  actionsRef,
  className,
}: WelcomeStageProps) {
  // Generated, so the section is tied to its own heading even if several are on the page.
  const titleId = useId();
  useDarkSurroundings(platform);

  // `landing` is optional. Without it the two `data-wow` attributes are left out of the page
  // altogether, so styles or code that look for them find nothing here.
  return (
    <section
      className={classNames("sv-welcome", landing?.isSettled && "is-settled", className)}
      data-wow-welcome={landing?.state}
      aria-labelledby={titleId}
    >
      <ScrollEdge layer />
      <div className="sv-welcome__stage">
        <div className="sv-welcome__mark" data-wow-mark={landing && ""}>
          <LaunchMark />
        </div>
        <img src={WELCOME_MASCOT} alt="" width={160} height={160} />
      </div>
      <h1 id={titleId} className="sv-welcome__title">
        {title} <span>{gold}</span>
      </h1>
      <div className="sv-welcome__body">{children}</div>
      <div className="sv-welcome__actions" ref={actionsRef}>
        {actions}
      </div>
    </section>
  );
}

/**
 * The news sentence is added on request; the terms and the privacy policy are named either way.
 */
export function LegalLine({ newsConsentSeparate = false }: { newsConsentSeparate?: boolean }) {
  return (
    <p className="sv-legal-line">
      Продолжая, вы принимаете <LegalLink url={termsUrlForPlatform()}>условия</LegalLink>{" "}
      <span className="sv-keep">
        и <LegalLink url={privacyUrl}>политику конфиденциальности</LegalLink>.
      </span>
      {newsConsentSeparate && " Рассылки — только если согласитесь отдельно."}
    </p>
  );
}

/**
 * The real `href` keeps this a link for the keyboard and for assistive technology. The click's
 * default is cancelled, otherwise the page would follow the address as well as `openRunUrl`.
 */
export function LegalLink({ url, children }: { url: string; children: string }) {
  function open(event: MouseEvent) {
    event.preventDefault();
    openRunUrl(url);
  }
  return (
    <a href={url} onClick={open}>
      {children}
    </a>
  );
}

/**
 * The handlers are optional, and a missing one takes its link away, since `RunLink` draws nothing
 * without `onClick`.
 */
export interface GreetingWays {
  platform: FirstRunPlatform;
  /** Somebody who has been through it sees the run again, and may close it. */
  replay: boolean;
  newsConsentSeparate?: boolean;
  onSkip?: () => void;
  onExit?: () => void;
  onLater?: () => void;
}

/** What stands under a greeting's button. */
export function GreetingFoot(ways: GreetingWays) {
  // Closing and "later" share one place. A replay with `onExit` shows the first; a replay without
  // it falls through to the second, which in turn needs `onLater`. The legal line is for the
  // "telegram" platform alone.
  const { platform, replay, newsConsentSeparate, onSkip, onExit, onLater } = ways;
  return (
    <>
      <RunLink label="Пропустить запись" onClick={onSkip} />
      {platform === "telegram" && <LegalLine newsConsentSeparate={newsConsentSeparate} />}
      {replay && onExit ? (
        <RunLink label="Закрыть" onClick={onExit} />
      ) : (
        <RunLink label={LATER_LABEL} onClick={onLater} />
      )}
    </>
  );
}
