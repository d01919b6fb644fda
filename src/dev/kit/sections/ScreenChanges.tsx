/*
 * Opens a small full-page app of sample screens to try out screen transitions. Openers chooses how
 * the transition should run and mounts SmallApp; there each button or tab goes through open, which
 * works out the kind of motion, lets runScreenTransition pick a mode and then swaps the screen.
 */
import { useState } from "react";
import { createPortal, flushSync } from "react-dom";
import type { ScreenKey } from "../../../core/screen-key";
import { Button } from "../../../ui/kit/Button";
import { runScreenTransition } from "../../../ui/motion/run-screen-transition";
import { type ScreenMotion, screenMotionKind } from "../../../ui/motion/screen-motion";
import { BottomNav } from "../../../ui/nav/BottomNav";
import { applyTabOrigin } from "../../../ui/nav/tab-origin";
import type { KitSection } from "../kit-section";
import "./ScreenChanges.css";

/**
 * Only the screens reachable from here need a title; another key would leave the heading empty.
 */
const TITLES: Partial<Record<ScreenKey, string>> = {
  home: "Главная",
  courses: "Курсы",
  practice_hub: "Практика",
  knowledge: "Материалы",
  profile: "Профиль",
  trainer: "Экспромт",
  speech: "Суфлёр",
};

/** A small app of empty screens, changed the way the real one changes them. */
function SmallApp({ isPlain, onClose }: { isPlain: boolean; onClose: () => void }) {
  // Screen and motion live in one state so that a new screen never renders with the motion class
  // of the previous step.
  const [{ screen, motion }, setShown] = useState<{ screen: ScreenKey; motion: ScreenMotion }>({
    screen: "home",
    motion: "none",
  });

  function open(next: ScreenKey) {
    // Must be worked out before the swap, while screen still holds the one being left.
    const kind = screenMotionKind(screen, next);
    // In the plain variant scrollRestoring is true, and this is the one thing that tells the two
    // openers apart.
    runScreenTransition(
      (mode) => {
        // Goes before the state change, so the origin is in place when the new screen renders.
        applyTabOrigin(mode);
        // In css mode the class sv-nav--kind carries the animation. In other modes the DOM has to
        // be updated by the time this callback returns, hence flushSync, and motion is "none" so
        // that the class names no second animation.
        if (mode === "css") setShown({ screen: next, motion: kind });
        else flushSync(() => setShown({ screen: next, motion: "none" }));
      },
      { kind, scrollRestoring: isPlain },
    );
  }

  // These two screens hide the bottom bar and offer their own way back.
  const isTrainer = screen === "trainer" || screen === "speech";
  // The portal takes the app out of the kit section's markup. Keying the section by screen mounts
  // a fresh one at every change.
  return createPortal(
    <div className={`kit-app sv-nav sv-nav--${motion}`}>
      <main className="app-surface">
        <section className="sv-screen sv-column" key={screen}>
          <h1 className="sv-hero">{TITLES[screen]}</h1>
          {isTrainer ? (
            <>
              <Button onClick={() => open("speech")}>Дальше, к&nbsp;суфлёру</Button>
              <Button variant="secondary" onClick={() => open("practice_hub")}>
                Назад
              </Button>
            </>
          ) : (
            <Button onClick={() => open("trainer")}>Открыть экспромт</Button>
          )}
          <Button variant="ghost" onClick={onClose}>
            Закрыть показ
          </Button>
          {Array.from({ length: 12 }, (_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: all the same
            <div key={index} className="sv-card">
              Карточка {index + 1}
            </div>
          ))}
        </section>
      </main>
      {!isTrainer && <BottomNav active={screen} onSelect={open} />}
    </div>,
    document.body,
  );
}

function Openers() {
  // Undefined means closed; the value also decides isPlain.
  const [opened, setOpened] = useState<"pictures" | "plain">();
  return (
    <div className="kit-line">
      <Button variant="secondary" onClick={() => setOpened("pictures")}>
        Оба экрана
      </Button>
      <Button variant="secondary" onClick={() => setOpened("plain")}>
        Только новый
      </Button>
      {opened && <SmallApp isPlain={opened === "plain"} onClose={() => setOpened(undefined)} />}
    </div>
  );
}

export default {
  group: "Поверх экрана",
  title: "Смена экранов",
  content: <Openers />,
} satisfies KitSection;
