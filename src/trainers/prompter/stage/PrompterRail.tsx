/*
 * Draws the reader's control buttons and, after them, at most one small panel for speed, font or
 * thesis. Which panel is open lives in `controls`, while theme, flip, speed and font go straight
 * to `reader`; editing, settings and going back are left to the parent. Clicks and focus anywhere
 * inside call `controls.show` in the capture phase, before the pressed button's own handler, so a
 * handler that hides the controls has the last word.
 */
import type { ReactNode } from "react";
import { getHost } from "../../../core/host/host";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { useBrandIcons } from "../../../ui/switches/switches";
import { RailArt } from "../SmallArt";
import { speedLabel } from "../stored/settings";
import { FontChoice, SpeedControl } from "./PrompterSettingsSheet";
import type { Controls, RailPanel } from "./use-controls";
import type { Reader } from "./use-reader";

interface PrompterRailProps {
  reader: Reader;
  controls: Controls;
  /** Only a speech by a scheme has theses to jump to. */
  theses: { count: number; active: number; onJump: (index: number) => void } | null;
  /**
   * Lights the settings button, which is drawn only with `reader.prompterV2`; without it, the
   * speed and font buttons take its place and open panels here.
   */
  isSettingsOpen: boolean;
  onSettings: () => void;
  onEdit: () => void;
  /**
   * Left out, there is no back button.
   */
  onBack?: () => void;
}

export function PrompterRail({
  reader,
  controls,
  theses,
  isSettingsOpen,
  onSettings,
  onEdit,
  onBack,
}: PrompterRailProps) {
  const hasBrandIcons = useBrandIcons();
  const { panel, setPanel } = controls;
  const { isDark, isFlipped, settings } = reader;
  // Gives a button the pair of props for the panel it owns. With "speed" open, the speed button
  // closes it to "none", and the font button replaces it with "font", so two panels never show
  // together.
  const opens = (own: RailPanel) => ({
    isActive: panel === own,
    onClick: () => setPanel(panel === own ? "none" : own),
  });

  return (
    <div
      className="sv-prompter__controls"
      onClickCapture={controls.show}
      onFocusCapture={controls.show}
    >
      <fieldset className="sv-prompter__rail" aria-label="Управление суфлёром">
        {theses && (
          <RailButton text="Тезис" label="Перейти к тезису" {...opens("jump")}>
            {hasBrandIcons ? <RailArt name="jump" /> : <Icon name="target" size={18} />}
          </RailButton>
        )}
        {reader.prompterV2 ? (
          <RailButton
            text="Настройки"
            label="Настройки чтения"
            isActive={isSettingsOpen}
            onClick={onSettings}
          >
            <RailArt name="settings" />
          </RailButton>
        ) : (
          <>
            <RailButton text="Скорость" {...opens("speed")}>
              <RailArt name="speed" />
            </RailButton>
            <RailButton text="Шрифт" {...opens("font")}>
              <RailArt name="font" />
            </RailButton>
          </>
        )}
        <RailButton
          text="Тема"
          label={isDark ? "Светлая тема" : "Тёмная тема"}
          isActive={isDark}
          onClick={() => reader.setDark(!isDark)}
        >
          <RailArt name={isDark ? "moon" : "sun"} />
        </RailButton>
        {getHost().isPhoneDevice && (
          <RailButton
            text="Поворот"
            label="Поворот текста"
            isActive={isFlipped}
            onClick={() => reader.setFlipped(!isFlipped)}
          >
            <RailArt name="flip" />
          </RailButton>
        )}
        <RailButton text="Править" label="Править текст" onClick={onEdit}>
          <RailArt name="edit" />
        </RailButton>
        {onBack && (
          <RailButton text="Назад" onClick={onBack}>
            <Chevron to="left" />
          </RailButton>
        )}
      </fieldset>

      {panel === "speed" && (
        <fieldset
          className="sv-prompter__panel"
          aria-label="Скорость чтения"
          onChange={controls.show}
        >
          <SpeedControl
            speed={reader.speed}
            onSpeedChange={reader.changeSpeed}
            labelOf={speedLabel}
          />
        </fieldset>
      )}
      {panel === "font" && (
        <div className="sv-prompter__panel">
          <FontChoice
            label="Размер шрифта"
            font={settings.font}
            onChange={(font) => {
              // The other settings are copied along, since the whole object is handed over and not
              // just the changed font.
              reader.changeSettings({ ...settings, font });
              // One choice is enough here, so the panel closes; the speed panel stays open for
              // further steps.
              setPanel("none");
            }}
          />
        </div>
      )}
      {panel === "jump" && theses && (
        <fieldset className="sv-prompter__panel sv-prompter__theses" aria-label="Тезисы">
          {[...Array(theses.count).keys()].map((index) => (
            <button
              key={index}
              type="button"
              aria-pressed={index === theses.active}
              onClick={() => theses.onJump(index)}
            >
              {index + 1}
            </button>
          ))}
        </fieldset>
      )}
    </div>
  );
}

interface RailButtonProps {
  text: string;
  /**
   * Read out in place of the visible text. Without it the button's name comes from its content, as
   * with "Скорость".
   */
  label?: string;
  /**
   * Left out for buttons with no state, such as editing, and then no class is set.
   */
  isActive?: boolean;
  onClick: () => void;
  children: ReactNode;
}

const RailButton = ({ text, label, isActive, onClick, children }: RailButtonProps) => (
  <button
    type="button"
    aria-label={label}
    className={isActive ? "is-on" : undefined}
    onClick={onClick}
  >
    <i>{children}</i>
    <small>{text}</small>
  </button>
);
