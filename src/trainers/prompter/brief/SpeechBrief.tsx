/*
 * Lets the user pick a role scene, build a speech block by block or write one freely, and then
 * hands the result on to reading or review. The text itself belongs to the parent: edits go up as
 * partial patches through onChange and come back in `source`. On each render the text is composed
 * anew from that source, and its length decides whether the reading and review buttons work. Local
 * state covers the view: the current step, the folded fields, the open picker and the list of past
 * texts.
 */
import { useState } from "react";
import { SPEECH_BLOCK_MAX, SPEECH_TEXT_MIN } from "../../../api/text-limits";
import { hapticSelection } from "../../../core/bridge/haptics";
import { OWN_TEXT_MAX_MINUTES } from "../../../core/own-text";
import { countWithPluralRu } from "../../../core/plural-ru";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { bringIntoViewAtOpening } from "../../../ui/scroll/bring-into-view";
import { useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import { ownTextLabelOf } from "../entry/entry-models";
import { SituationArt } from "../SmallArt";
import type { SessionProps } from "../session/session-props";
import { readSpeechLibrary, type SpeechLibraryItem } from "../stored/library";
import { ownTextNote, sceneLengthLine } from "../texts/length-lines";
import {
  type ChangeSource,
  chosenScene,
  composeSpeechText,
  hasEnoughText,
  SOURCE_MODES,
  type SpeechSourceMode,
  type SpeechSourceState,
} from "../texts/source";
import { SPEECH_SITUATIONS, structureBlocksOf } from "../texts/structures";
import { RolePicker } from "./RolePicker";
import { PlainOwnText, PrompterOwnText, SpeechBlockField } from "./TextFields";
import "../../../ui/patterns/Filters.css";
import "../../../ui/patterns/Segments.css";

interface SpeechBriefProps {
  session: SessionProps;
  source: SpeechSourceState;
  onChange: ChangeSource;
  /**
   * Kept apart from onChange: the situation chips report here, and the text fields do not.
   */
  onSituation: (situation: string) => void;
  /**
   * Handed on to RolePicker. The situations and their blocks are not checked against it.
   */
  gateLevel: number | null;
  /** Opens with the saved texts in view. */
  atPastTexts: boolean;
  onRead: () => void;
  onReview: () => void;
  onPastText: (item: SpeechLibraryItem) => void;
}

/** Where a text is chosen, put together or pasted. */
export function SpeechBrief({
  session,
  source,
  onChange,
  onSituation,
  gateLevel,
  atPastTexts,
  onRead,
  onReview,
  onPastText,
}: SpeechBriefProps) {
  const { mode, situation } = source;
  // The function itself is passed as the initializer, so the library is read at mount and not on
  // later renders. A text saved while this form stays mounted does not appear in the list until
  // the next mount.
  const [pastTexts] = useState(readSpeechLibrary);
  const [isPickerOpen, setPickerOpen] = useState(true);
  const [step, setStep] = useState(0);
  // Keyed by block id, with "freeform" for the plain own-text field. A missing key reads as
  // undefined, which the field treats as open, so clearing the record to {} unfolds everything.
  const [collapsed, setCollapsed] = useState<Record<string, boolean>>({});
  // The freeform name comes from the same helper as on the entry screen, so both screens give the
  // mode one name.
  const tabs = {
    role: "Роль",
    structure: "По структуре",
    freeform: ownTextLabelOf(useTrainerEntryV11()),
  };

  const blocks = structureBlocksOf(situation);
  // Falls back to the first block when the step has none in this situation: with three blocks,
  // step 4 reads undefined and blocks[0] is edited instead.
  const block = blocks[step] ?? blocks[0];
  const composed = composeSpeechText(source);
  const isReady = hasEnoughText(composed);
  // PrompterOwnText prints its own counts and errors, so this flag drops both the plain field and
  // the hint line under it.
  const hasOwnEditor = mode === "freeform" && session.prompterV2;
  const ownText = {
    value: source.freeform,
    // Sends a patch with one key, not a whole source, so the parent has to merge it with what it
    // holds.
    onChange: (freeform: string) => onChange({ freeform }),
  };
  // Gives a field the pair of props that make it foldable. The first toggle of an unknown id turns
  // undefined into true, which folds it.
  const folds = (id: string) => ({
    collapsed: collapsed[id],
    onToggle: () => setCollapsed({ ...collapsed, [id]: !collapsed[id] }),
  });

  // Shared by the stepper and the Далее and Назад buttons. Moving past the first step closes the
  // situation picker; returning to step 0 does not open it again.
  function goToStep(next: number) {
    setStep(next);
    if (next > 0) setPickerOpen(false);
  }

  // Folds and step belong to the blocks of the old situation, so both start over. Without the step
  // reset, a user on the third block would land in the middle of the new structure. The written
  // blocks are not touched here.
  function chooseSituation(next: string) {
    onSituation(next);
    setCollapsed({});
    setStep(0);
    setPickerOpen(false);
  }

  // With four blocks, steps 0 to 2 are midway and step 3 is the last. Midway the main button just
  // moves on, so it stays enabled with little or no text, and reading without review is not
  // offered yet.
  const isMidway = mode === "structure" && step < blocks.length - 1;
  // A role scene is a finished text, so it goes straight to reading. The other two modes lead to
  // review first, with reading as the second choice once the text is long enough.
  const action =
    mode === "role" ? (
      <Button full size="lg" haptic={false} disabled={!isReady} onClick={onRead}>
        Читать в роли
      </Button>
    ) : (
      <>
        <Button
          full
          size="lg"
          disabled={!isMidway && !isReady}
          onClick={isMidway ? () => goToStep(step + 1) : onReview}
        >
          {isMidway ? "Далее" : "Разобрать структуру"}
        </Button>
        <div className="sv-speech-pair">
          {mode === "structure" && step > 0 && (
            <Button variant="quiet" onClick={() => goToStep(step - 1)}>
              Назад
            </Button>
          )}
          {!isMidway && (
            <Button variant="secondary" haptic={false} disabled={!isReady} onClick={onRead}>
              Читать без разбора
            </Button>
          )}
        </div>
      </>
    );

  return (
    <DetailFrame action={action}>
      {session.initialPracticeText && (
        <p className="sv-notice is-hue" role="status">
          Сохранённый текст открыт в Практике. Начните чтение, когда будете готовы.
        </p>
      )}
      {session.experience === "practice" && (
        <div className="sv-segments sv-speech-tabs" role="tablist" aria-label="Формат текста">
          {SOURCE_MODES.map((tab) => (
            <button
              key={tab}
              type="button"
              role="tab"
              aria-selected={tab === mode}
              onClick={() => onChange({ mode: tab })}
            >
              {tabs[tab]}
            </button>
          ))}
        </div>
      )}
      {mode === "role" ? (
        <RolePicker chosen={chosenScene(source)} gateLevel={gateLevel} onChange={onChange} />
      ) : (
        <Card className="sv-speech-stack">
          <button
            type="button"
            className="sv-speech-head"
            aria-expanded={isPickerOpen}
            onClick={() => setPickerOpen(!isPickerOpen)}
          >
            <b>Ситуация</b>
            <Chevron to="down" />
          </button>
          <div className="sv-speech-chips">
            {isPickerOpen ? (
              SPEECH_SITUATIONS.map((title) => (
                <button
                  key={title}
                  type="button"
                  className="sv-filter"
                  aria-pressed={title === situation}
                  onClick={() => chooseSituation(title)}
                >
                  <SituationArt situation={title} />
                  {title}
                </button>
              ))
            ) : (
              <>
                <SituationArt situation={situation} />
                {situation}
              </>
            )}
          </div>
        </Card>
      )}
      {mode === "structure" && (
        <div className="sv-speech-stack">
          <StructureStepper source={source} step={step} onStep={goToStep} />
          <SpeechBlockField
            label={block.label}
            placeholder={block.placeholder}
            rows={4}
            maxLength={SPEECH_BLOCK_MAX}
            value={source.blocks[block.id] ?? ""}
            onChange={(text) => onChange({ blocks: { ...source.blocks, [block.id]: text } })}
            {...folds(block.id)}
          />
        </div>
      )}
      {hasOwnEditor && <PrompterOwnText {...ownText} />}
      {mode === "freeform" && !hasOwnEditor && (
        <PlainOwnText
          label="Текст выступления"
          placeholder={`Вставьте или напишите текст — до ${OWN_TEXT_MAX_MINUTES} минут чтения.`}
          rows={10}
          {...ownText}
          {...folds("freeform")}
        />
      )}
      {!hasOwnEditor && <p className="sv-small">{hintLine(mode, composed)}</p>}
      {pastTexts.length > 0 && (
        <div ref={atPastTexts ? bringIntoViewAtOpening : undefined}>
          <DetailChapter title="Прошлые тексты">
            {pastTexts.map((item) => (
              <Card key={item.id} className="sv-speech-past" onClick={() => onPastText(item)}>
                <b>{item.title}</b> <small className="sv-small">{item.situation}</small>
              </Card>
            ))}
          </DetailChapter>
        </div>
      )}
    </DetailFrame>
  );
}

/**
 * Takes the composed text rather than one field, so in structure mode it speaks for all blocks
 * together. When the text is not ready, an over-limit note wins over the minimum-length message.
 * When it is ready, structure mode shows a character count and freeform the reading note.
 */
function hintLine(mode: SpeechSourceMode, text: string): string {
  const isReady = hasEnoughText(text);
  if (mode === "role")
    return isReady ? sceneLengthLine(text) : "Выберите роль — тема и текст подберутся сами.";
  const { line, over } = ownTextNote(text);
  if (!isReady) return over ? line : `Нужно от ${SPEECH_TEXT_MIN} символов.`;
  return `Готово к разбору · ${mode === "structure" ? countWithPluralRu(text.length, "символ", "символа", "символов") : line}`;
}

interface StructureStepperProps {
  /**
   * Needed for the situation, which gives the list of steps, and for the blocks, which tell the
   * filled ones.
   */
  source: SpeechSourceState;
  /**
   * Zero-based; the status line and the buttons show it plus one.
   */
  step: number;
  onStep: (step: number) => void;
}

/**
 * Any step can be opened directly, so blocks may be filled out of order and a step may be left
 * empty.
 */
function StructureStepper({ source, step, onStep }: StructureStepperProps) {
  const blocks = structureBlocksOf(source.situation);
  return (
    <div className="sv-speech-steps">
      <p role="status">{`Шаг ${step + 1} из ${blocks.length}`}</p>
      {blocks.map(({ id, label }, index) => {
        // Spaces alone do not count as filled, and a block that was not typed in yet is undefined
        // here. The current step keeps its number even when filled; the check mark appears after
        // moving away.
        const isFilled = Boolean(source.blocks[id]?.trim());
        return (
          <button
            key={id}
            type="button"
            aria-label={isFilled ? `${label}, заполнено` : label}
            aria-current={index === step ? "step" : undefined}
            onClick={() => {
              // This is a bare button, not the kit's Button, so the haptic has to be asked for by
              // hand.
              hapticSelection();
              onStep(index);
            }}
          >
            {isFilled && index !== step ? <Icon name="check" size={18} /> : index + 1}
          </button>
        );
      })}
    </div>
  );
}
