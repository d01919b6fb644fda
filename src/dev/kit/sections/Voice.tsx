/*
 * Shows two audio players, with sources made by hum, then a recording strip and a countdown. The
 * strip's time and the countdown's 62% are fixed, and the strip's buttons have no handlers; the
 * second player is quiet and sits under the diction hue.
 */
import { AudioPlayer } from "../../../voice/play/AudioPlayer";
import { Bars } from "../Bars";
import { hum } from "../hum";
import type { KitSection } from "../kit-section";
import { share } from "../share";

export default {
  group: "Разговор и голос",
  title: "Голос",
  content: (
    <>
      <AudioPlayer source={hum(5)} label="Ваша запись" />
      <div data-hue="diction">
        <AudioPlayer source={hum(12)} label="Образец" quiet />
      </div>
      <div className="sv-recording">
        Запись · 0:07
        <Bars count={14} />
        <button type="button" className="sv-link">
          Отменить
        </button>
        <button type="button" className="sv-button sv-button-sm sv-button-primary">
          Готово
        </button>
      </div>
      <span className="sv-countdown" style={share(62)} />
    </>
  ),
} satisfies KitSection;
