/*
 * Lays out the round's settings: switches for the recording and the history, then sliders for the
 * times. Values come from the screen and its session and go back through the session's functions,
 * so nothing is stored here. The trainer's flags and the state of the analysis decide which
 * controls appear and which are locked.
 */
import { IMPROMPTU_MAX_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { SettingSwitch } from "./SettingSwitch";
import { TimeSlider } from "./TimeSlider";
import "./Settings.css";

/** How long a round takes, and what is kept of it. */
export function SettingsFields({ screen }: { screen: ImpromptuScreenModel }) {
  // isHeldUp goes to the fieldset, and HTML then disables the buttons and sliders inside it,
  // whatever their own disabled says.
  const { session, isHeldUp, isRecorded } = screen;
  // isAnalysisAvailable chooses between the history switch and the row that stands in for it.
  // isAnalysisOn locks the recording switch, because the analysis needs the recording.
  const { trainerUi, isAnalysisAvailable, isAnalysisOn } = session;
  return (
    <fieldset className="sv-impromptu-settings" disabled={isHeldUp}>
      <div className="sv-rows">
        {trainerUi.record && (
          <SettingSwitch
            title="Записать ответ"
            line={isAnalysisOn ? "Для разбора AI запись нужна" : "Чтобы потом послушать себя"}
            isOn={isRecorded}
            disabled={isAnalysisOn}
            onChange={session.setRecordsAnswer}
          />
        )}
        {isAnalysisAvailable ? (
          <SettingSwitch
            title="Сохранять разборы в истории"
            line="Если выключить, текст ответа не сохранится. В «Динамике» останется только балл на графике."
            isOn={session.keepsHistory}
            onChange={session.setKeepsHistory}
          />
        ) : (
          <AnalysisSoon />
        )}
      </div>
      {trainerUi.timer ? (
        <TimeSettings screen={screen} />
      ) : (
        <p className="sv-small">Таймер временно недоступен.</p>
      )}
    </fieldset>
  );
}

/**
 * Takes the place of the history switch while there is no analysis. Its switch is a plain span
 * hidden from screen readers, so it can't be pressed or focused; the group's label carries the
 * message.
 */
const AnalysisSoon = () => (
  // biome-ignore lint/a11y/useSemanticElements: the fieldset around it is the form's
  <div className="sv-row is-setting" role="group" aria-disabled="true" aria-label="Разбор — скоро">
    <span className="sv-row-text">
      <b>Разбор</b>
    </span>
    <span className="sv-row-trailing">
      Скоро
      <span className="sv-switch" aria-hidden="true" />
    </span>
  </div>
);

/**
 * Preparation needs both the preference and the trainer's flag, research both the mode and its
 * flag; the speech slider is there in either case. Each slider passes only its own field to
 * changeSettings. The preparation slider runs from 15 to 300 in steps of 15, which gives 20
 * positions.
 */
function TimeSettings({ screen }: { screen: ImpromptuScreenModel }) {
  // The speech time is read from the screen, not from prefs as the other two are, and its slider
  // is locked while the analysis is on.
  const { session, speakSeconds } = screen;
  const { trainerUi, isAnalysisOn, changeSettings } = session;
  const { prefs } = session.state;
  return (
    <div className="sv-card sv-impromptu-settings__times">
      {prefs.prepEnabled && trainerUi.prep && (
        <TimeSlider
          title="Подготовка"
          name="Время подготовки"
          seconds={prefs.prepSeconds}
          least={15}
          most={300}
          step={15}
          onChange={(prepSeconds) => changeSettings({ prepSeconds })}
        />
      )}
      {prefs.mode === "research" && trainerUi.research && (
        <TimeSlider
          title="Изучение темы"
          name="Время изучения темы"
          seconds={prefs.researchSeconds}
          least={60}
          most={3600}
          step={60}
          onChange={(researchSeconds) => changeSettings({ researchSeconds })}
        />
      )}
      <TimeSlider
        title="Речь"
        name="Время речи"
        seconds={speakSeconds}
        least={IMPROMPTU_MAX_ANALYSIS_SEC}
        most={600}
        step={30}
        disabled={isAnalysisOn}
        onChange={(seconds) => changeSettings({ speakSeconds: seconds })}
      />
      {isAnalysisOn && <p className="sv-small">С разбором AI речь длится 1 минуту.</p>}
    </div>
  );
}
