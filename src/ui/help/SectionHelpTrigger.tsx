import { Suspense, useEffect, useEffectEvent, useRef, useState } from "react";
import { getStories } from "../../api/home/home";
import { hapticImpact } from "../../core/bridge/haptics";
import { messengerWebApp } from "../../core/host/platform";
import { useAnswer } from "../../core/session/use-answer";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { useHrefOpener } from "../state/href-opener";
import { checkIntroSeen, isIntroSeen, markIntroSeen } from "../state/seen-marks";
import { HelpButton } from "./HelpButton";
import {
  prepareHelpSlides,
  readSectionHelpSeen,
  type SectionHelpKey,
  sectionHelpSignature,
} from "./section-help";
import { LazyStoryViewer, loadStoryViewer, preloadStoryViewer } from "./story-viewer";

interface SectionHelpTriggerProps {
  accessToken: string;
  sectionKey: SectionHelpKey;
  label?: string;
  enabled?: boolean;
  /** The tab is out of sight: open stories close, and the button keeps its place until it comes back. */
  isHidden?: boolean;
  /** Shows itself to newcomers: one section does, the first that they come to. */
  autoOpenOnFirstVisit?: boolean;
  /** Newcomers are new once, also on their next device. */
  introOnce?: boolean;
  /** For links in the stories. */
  onNavigate?: (href: string) => void;
}

/**
 * Explains a section in a few stories. A dot says that some of them are new. Guests of the phone apps
 * have none, and asking for them would ask these people to sign in.
 */
export function SectionHelpTrigger({ enabled = true, ...help }: SectionHelpTriggerProps) {
  const isGuest = useGuestMode();
  return enabled && !isGuest ? <SectionHelp key={help.sectionKey} {...help} /> : null;
}

function SectionHelp({
  accessToken,
  sectionKey,
  label = "Как работает этот раздел",
  autoOpenOnFirstVisit = sectionKey !== "trainer",
  introOnce = false,
  isHidden = false,
  onNavigate,
}: Omit<SectionHelpTriggerProps, "enabled">) {
  const [answer] = useAnswer(accessToken, sectionKey, async () =>
    prepareHelpSlides(sectionKey, await getStories(accessToken, { section: sectionKey })),
  );
  const [isOpen, setOpen] = useState(false);
  if (isOpen && isHidden) setOpen(false);
  const button = useRef<HTMLButtonElement>(null);
  const openHref = useHrefOpener();

  const stories = answer.stage === "ready" ? answer.data : [];
  const signature = sectionHelpSignature(stories);
  // The viewer notes that they were seen, and closing it brings this component here again.
  const isUnread = signature !== "" && signature !== readSectionHelpSeen(sectionKey);
  const opensByItself = autoOpenOnFirstVisit && isUnread;

  useEffect(preloadStoryViewer, []);

  const showToNewcomer = useEffectEvent(async (isCurrent: () => boolean) => {
    if (introOnce ? await checkIntroSeen(messengerWebApp()) : isIntroSeen()) return;
    await loadStoryViewer();
    // Another section may have been faster, and this one's tab may be hidden by now.
    const isShown = button.current?.offsetParent && !button.current.closest("[hidden]");
    if (!isCurrent() || isIntroSeen() || !isShown) return;
    markIntroSeen(messengerWebApp());
    setOpen(true);
  });
  useEffect(() => {
    if (!opensByItself) return;
    let isCurrent = true;
    showToNewcomer(() => isCurrent).catch(() => {});
    return () => {
      isCurrent = false;
    };
  }, [opensByItself]);

  if (answer.stage !== "loading" && stories.length === 0) return null;

  function open() {
    if (stories.length === 0) return;
    hapticImpact("light");
    loadStoryViewer().then(
      () => setOpen(true),
      () => {},
    );
  }
  function close() {
    setOpen(false);
    markIntroSeen(messengerWebApp());
  }

  return (
    <>
      <HelpButton
        ref={button}
        bare
        className={isUnread ? "section-help-trigger is-unread" : "section-help-trigger"}
        aria-label={label}
        aria-busy={answer.stage === "loading"}
        onClick={open}
      />
      {isOpen && (
        <Suspense>
          <LazyStoryViewer
            slides={stories}
            onClose={close}
            onMarkSeen={() => {}}
            onNavigate={(href) => {
              close();
              (onNavigate ?? openHref)(href);
            }}
          />
        </Suspense>
      )}
    </>
  );
}
