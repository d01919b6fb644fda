/*
 * Plays the interface sounds one by one, a button for each.
 */
import { Button } from "../../../ui/kit/Button";
import {
  playGoodSound,
  playLandSound,
  playRecordStartSound,
  playRecordStopSound,
  playRewardSound,
  playStepSound,
} from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";
import type { KitSection } from "../kit-section";

/**
 * The key is the button's text, the value the function it calls.
 */
const SOUNDS = {
  "Запись пошла": playRecordStartSound,
  "Запись окончена": playRecordStopSound,
  "Шаг сделан": playStepSound,
  Удача: playGoodSound,
  "Встало на место": playLandSound,
  Награда: playRewardSound,
};

/**
 * A pointerdown on a button bubbles to this wrapper before the click arrives, so unlockUiAudio
 * runs ahead of play. Haptics are off to leave the sound alone.
 */
export default {
  group: "Разговор и голос",
  title: "Звуки",
  content: (
    <div className="kit-line" onPointerDown={unlockUiAudio}>
      {Object.entries(SOUNDS).map(([name, play]) => (
        <Button key={name} variant="quiet" size="sm" haptic={false} onClick={() => play(true)}>
          {name}
        </Button>
      ))}
    </div>
  ),
} satisfies KitSection;
