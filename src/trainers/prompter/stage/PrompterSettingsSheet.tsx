/*
 * Holds the controls for speed and letter size, and the sheet that joins them with the on/off
 * switches. Nothing is kept here: values come in through props, and each change is reported at
 * once, so closing the sheet neither saves nor undoes anything. The speed and font controls are
 * exported, as the rail's panels draw them too.
 */
import type { CSSProperties } from "react";
import { SwitchRow } from "../../../ui/kit/Switch";
import { Sheet } from "../../../ui/sheet/Sheet";
import {
  PROMPTER_FONTS,
  type PrompterFont,
  type PrompterSettings,
  SPEED_RANGE,
  stepSpeed,
  wordsPerMinuteLabel,
} from "../stored/settings";
import "../../../ui/patterns/Range.css";
import "../../../ui/patterns/Segments.css";
import "./PrompterSettingsSheet.css";

interface SpeedProps {
  speed: number;
  onSpeedChange: (speed: number) => void;
}

export function SpeedControl({
  speed,
  onSpeedChange,
  labelOf,
}: SpeedProps & { labelOf: (speed: number) => string }) {
  // The same bounds disable the step buttons and limit the slider, and they place its fill: in a
  // range of 1 to 3, a speed of 2 would give (2 - 1) / (3 - 1), or 50%. The maximum must stay
  // above the minimum, or this divides by zero.
  const { min, max } = SPEED_RANGE;
  return (
    <div className="sv-prompter-speed">
      <button
        type="button"
        aria-label="Медленнее"
        disabled={speed <= min}
        onClick={() => onSpeedChange(stepSpeed(speed, -1))}
      >
        −
      </button>
      <output aria-live="polite">{labelOf(speed)}</output>
      <button
        type="button"
        aria-label="Быстрее"
        disabled={speed >= max}
        onClick={() => onSpeedChange(stepSpeed(speed, 1))}
      >
        +
      </button>
      <input
        {...SPEED_RANGE}
        type="range"
        className="sv-range"
        style={{ "--v": `${((speed - min) / (max - min)) * 100}%` } as CSSProperties}
        value={speed}
        aria-label="Скорость прокрутки"
        aria-valuetext={labelOf(speed)}
        onChange={(event) => onSpeedChange(event.target.valueAsNumber)}
      />
    </div>
  );
}

/**
 * A font added to `PrompterFont` doesn't compile until it has a label here; the buttons' order
 * comes from `PROMPTER_FONTS`.
 */
const FONT_LABELS: Record<PrompterFont, string> = { sm: "A", md: "A+", lg: "A++" };

interface FontChoiceProps {
  label: string;
  font: PrompterFont;
  onChange: (font: PrompterFont) => void;
}

export const FontChoice = ({ label, font, onChange }: FontChoiceProps) => (
  <fieldset className="sv-segments" aria-label={label}>
    {PROMPTER_FONTS.map((size) => (
      <button key={size} type="button" aria-pressed={size === font} onClick={() => onChange(size)}>
        {FONT_LABELS[size]}
      </button>
    ))}
  </fieldset>
);

/**
 * Each name must be an on/off key of the settings. `as const` keeps the names literal, so
 * `settings[name]` type-checks.
 */
const SWITCHES = [
  { name: "mirror", label: "Зеркало", hint: "Для стекла перед камерой" },
  { name: "countdown", label: "Отсчёт 3 · 2 · 1", hint: "Перед началом чтения" },
] as const;

interface PrompterSettingsSheetProps extends SpeedProps {
  open: boolean;
  onClose: () => void;
  settings: PrompterSettings;
  onSettingsChange: (settings: PrompterSettings) => void;
}

/**
 * What isn't picked out by name, the speed and its handler, is passed to `SpeedControl` as it is.
 */
export const PrompterSettingsSheet = ({
  open,
  onClose,
  settings,
  onSettingsChange,
  ...speed
}: PrompterSettingsSheetProps) => (
  <Sheet open={open} title="Настройки чтения" onClose={onClose}>
    <div className="sv-prompter-settings" data-hue="speech-structure">
      <h3>Скорость</h3>
      <SpeedControl {...speed} labelOf={wordsPerMinuteLabel} />
      <h3>Размер букв</h3>
      <FontChoice
        label="Размер букв"
        font={settings.font}
        onChange={(font) => onSettingsChange({ ...settings, font })}
      />
      <div className="sv-rows">
        {SWITCHES.map(({ name, label, hint }) => (
          <SwitchRow
            key={name}
            label={label}
            hint={hint}
            on={settings[name]}
            onToggle={() => onSettingsChange({ ...settings, [name]: !settings[name] })}
          />
        ))}
      </div>
    </div>
  </Sheet>
);
