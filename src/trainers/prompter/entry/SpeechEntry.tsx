/*
 * Works out what the speech trainer's start screen shows and passes it to TrainerEntry as props.
 * Role mode offers a draw of role and scene, structure and freeform show a card about one's own
 * speech, and practice with a switchable experience becomes a catalog. A picked scene leaves
 * through onStart, the other modes through onLeave to the form. Mode, text and scene live in the
 * parent's source and change by patches; held here are the count of saved texts and whether the
 * catalog card is open.
 */
import { type ReactNode, useMemo, useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { lowerFirst } from "../../../core/first-letter";
import { OWN_TEXT_MAX_MINUTES } from "../../../core/own-text";
import { useMotionMoment } from "../../../ui/switches/switches";
import { useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import { topicCoverPath } from "../../framework/art";
import { rememberEntryDraw } from "../../framework/entry/draw-memory";
import { TopicSetting } from "../../framework/entry/lever/TopicSetting";
import type { EntryAction, EntryFact, EntrySegment, EntryTopic } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { itemOpensAtLevelText, levelLockLabel } from "../../levels/locks";
import { PlainOwnText, PrompterOwnText } from "../brief/TextFields";
import { preloadIntroArt } from "../intro/SpeechIntro";
import type { SessionProps } from "../session/session-props";
import { readSpeechLibrary } from "../stored/library";
import { ownTextStats } from "../texts/length-lines";
import { findRoleScene, type RoleScene, sceneOpen } from "../texts/roles";
import {
  type ChangeSource,
  chosenScene,
  SOURCE_MODES,
  type SpeechSourceState,
} from "../texts/source";
import {
  type PrompterTextView,
  TEXT_VIEW_MIN_LEVEL,
  TEXT_VIEWS,
  textViewLocked,
} from "../texts/text-views";
import {
  drawArt,
  landedLine,
  levelEntryColumns,
  ownSources,
  ownTextLabelOf,
  PAST_TEXTS_LINK,
  pickLine,
  ROLE_GROUP_PREFIX,
  sceneCard,
  speechEntryPick,
  speechPracticeSections,
  speechRoleLibrary,
} from "./entry-models";

/**
 * Shared by the draw and by pickInLibrary. Both must use one key, or a library pick would be
 * remembered where the reels do not look.
 */
const DRAW_MEMORY = "speech:role";
const LENGTHS = {
  role: "около минуты",
  structure: "до 3 минут",
  freeform: `до ${OWN_TEXT_MAX_MINUTES} минут`,
};
const VIEW_LABELS = { full: "Весь", keywords: "Главные слова", plan: "План" };

interface SpeechEntryProps {
  session: SessionProps;
  source: SpeechSourceState;
  onChange: ChangeSource;
  /**
   * Decides which text views are locked. Scenes are checked against gateLevel instead.
   */
  level: number | null;
  gateLevel: number | null;
  view: PrompterTextView;
  onView: (view: PrompterTextView) => void;
  outLine: string;
  gate: ReactNode;
  changeButton: ReactNode;
  /** On to the form. */
  onLeave: () => void;
  onPastTexts: () => void;
  onStart: (pick: RoleScene) => void;
}

export function SpeechEntry(props: SpeechEntryProps) {
  const { session, source, onChange, level, gateLevel, outLine, onLeave } = props;
  const { accessToken, experience, onSwitchExperience } = session;
  const { mode } = source;
  const hasLibrary = useTrainerEntryV11();
  const hasIntro = useMotionMoment("speech_intro");
  // Counted at mount and not refreshed while this screen stays mounted.
  const [savedCount] = useState(() => readSpeechLibrary().length);
  const [isCardOpen, setCardOpen] = useState(false);
  // Keeps the same array between renders until the gate level changes, although edits to the text
  // render this component often.
  const columns = useMemo(() => levelEntryColumns(gateLevel), [gateLevel]);

  // Practice alone is not enough: without a way to switch experience the screen keeps the reels
  // and cards. This flag and isLeverGame cannot both be true.
  const isCatalog = experience === "practice" && onSwitchExperience !== undefined;
  const isLeverGame = experience === "game" && onSwitchExperience !== undefined;
  const ownTextLabel = ownTextLabelOf(hasLibrary);
  // Null in role mode. The draw, the card, the action and the hint all branch on it.
  const own = mode === "role" ? null : ownSources(ownTextLabel)[mode];
  const chosen = chosenScene(source);
  // In the catalog the scene is the one stored in the source. Elsewhere it is looked up by the
  // titles on the reels and may be null.
  const pickOf = (values: readonly string[]) => (isCatalog ? chosen : speechEntryPick(values));

  const text = { value: source.freeform, onChange: (freeform: string) => onChange({ freeform }) };
  // Placed in one of two spots: inside the card in the catalog, or as the body outside it.
  const ownTextField =
    mode === "freeform" &&
    (session.prompterV2 ? (
      <PrompterOwnText {...text} />
    ) : (
      <PlainOwnText
        label="Ваш текст"
        placeholder={`Вставьте текст — до ${OWN_TEXT_MAX_MINUTES} минут чтения.`}
        rows={6}
        {...text}
      />
    ));
  // Own text hides the view choice altogether while "keywords" is locked at this level. Role and
  // structure still show it, with the locked options marked.
  const hasViews = hasLibrary && !(mode === "freeform" && textViewLocked("keywords", level));
  const viewSetting = hasViews && <TopicSetting segment={viewSegment(props)} />;
  // Null in role mode until a scene is chosen, so there is no card to open yet.
  const card: EntryTopic | null = own
    ? {
        art: topicCoverPath(own.cover),
        kicker: own.line,
        title: own.label,
        line: own.about,
        control: (
          <>
            {ownTextField}
            {viewSetting}
          </>
        ),
      }
    : chosen && { ...sceneCard(chosen), control: viewSetting };

  const facts: EntryFact[] = [{ icon: "mic", text: "читать вслух" }];
  // The length goes to the front of the list. In the catalog it appears just for an opened
  // own-text or structure card, because scene cards carry their own length line.
  if (!isCatalog || (isCardOpen && own)) facts.unshift({ icon: "clock", text: LENGTHS[mode] });
  // The lever game shows outLine as loot instead, so it is left out here to avoid saying it twice.
  if (outLine && !isLeverGame) facts.push({ icon: "check", text: lowerFirst(outLine) });

  const segments: EntrySegment[] = [];
  if (experience === "practice") {
    const labels = { role: "В роли", structure: "По структуре", freeform: ownTextLabel };
    segments.push({
      key: "mode",
      label: "Режим",
      value: mode,
      options: SOURCE_MODES.map((value) => ({ value, label: labels[value] })),
      // The segment reports a plain string. Finding it in SOURCE_MODES restores the narrow type,
      // and an unknown value keeps the current mode.
      onChange: (value) =>
        onChange({ mode: SOURCE_MODES.find((known) => known === value) ?? mode }),
    });
  }
  if (hasViews) segments.push(viewSegment(props));

  const roleAction: EntryAction = {
    label: isCatalog ? "Начать" : "Читать в роли",
    onClick(values) {
      // Titles that match no scene give null, and the press then does nothing.
      const pick = pickOf(values);
      if (pick) props.onStart(pick);
    },
  };
  const { empty, over } = ownTextStats(source.freeform);
  // An empty own text still leads on to the form under another label; a text over the limit
  // disables the button.
  const ownAction: EntryAction =
    mode === "structure"
      ? { label: "Собрать речь", onClick: onLeave }
      : { label: empty ? "Вставить текст" : "Дальше", disabled: over, onClick: onLeave };

  function hint(values: readonly string[]) {
    if (own) return "Потом разбор структуры или чтение без разбора";
    const pick = pickOf(values);
    return pick ? pickLine(pick) : "";
  }

  // In role mode the values are returned for the reels already on screen. In the other modes there
  // are no reels, so the pick is remembered first and the mode changed after: outside the catalog
  // that change gives TrainerEntry a new key and mounts it afresh. The role ids are cleared so
  // that an earlier chosen scene does not stay in the source.
  function pickInLibrary(values: string[]) {
    const note = `Выбрано: ${values.join(" · ")}`;
    if (!own) return { note, values };
    rememberEntryDraw(DRAW_MEMORY, values);
    onChange({ mode: "role", roleId: null, roleTopicId: null });
    return { note };
  }

  // Role groups arrive as "role-" plus the id, so "role-x" is cut to "x". The fixed ids are cut
  // too, but they are tested first and that lookup goes unused. A locked or unknown scene returns
  // before the haptic and before the card opens.
  function openInCatalog(groupId: string, sceneId: string | null) {
    const pick = findRoleScene(groupId.slice(ROLE_GROUP_PREFIX.length), sceneId);
    if (groupId === "saved") props.onPastTexts();
    else if (groupId === "structure" || groupId === "freeform") onChange({ mode: groupId });
    else if (pick && sceneOpen(pick.role, pick.scene, gateLevel))
      onChange({ mode: "role", roleId: pick.role.id, roleTopicId: pick.scene.id });
    else return;
    hapticImpact("light");
    setCardOpen(true);
  }

  // Starts loading the intro pictures while the scene is still on the reels. It is skipped when no
  // intro will play and in the catalog, and the promise is not awaited.
  function loadIntroAhead(values: string[]) {
    const pick = hasIntro && !isCatalog && speechEntryPick(values);
    if (pick) void preloadIntroArt(pick);
  }

  // Outside the catalog each mode has its own key, so switching modes resets what TrainerEntry
  // holds. The catalog keeps one key, because opening a card there can change the mode and must
  // not remount the screen.
  return (
    <TrainerEntry
      key={isCatalog ? "catalog" : mode}
      trainer="speech"
      accessToken={accessToken}
      onBack={session.onBack}
      showHelp={session.showHelp}
      library={
        hasLibrary
          ? speechRoleLibrary({ gates: gateLevel !== null, onPick: pickInLibrary })
          : undefined
      }
      top={
        <>
          {props.changeButton}
          <TrainerFirstHint accessToken={accessToken} trainer="speech" />
        </>
      }
      body={(!isCatalog && ownTextField) || undefined}
      facts={facts}
      segments={segments}
      draw={
        own
          ? undefined
          : {
              columns,
              memoryKey: DRAW_MEMORY,
              initial: chosen ? [chosen.role.title, chosen.scene.title] : undefined,
              onValues: loadIntroAhead,
            }
      }
      today={
        own
          ? {
              label: own.label,
              ...(mode === "structure"
                ? { body: own.line, task: own.about }
                : { body: own.about, task: `До ${OWN_TEXT_MAX_MINUTES} минут чтения.` }),
            }
          : undefined
      }
      notice={props.gate}
      action={own ? ownAction : roleAction}
      hint={hint}
      more={savedCount > 0 ? [{ ...PAST_TEXTS_LINK, onClick: props.onPastTexts }] : undefined}
      loot={(isLeverGame && outLine) || undefined}
      v3={
        onSwitchExperience && {
          experience,
          onExperience: onSwitchExperience,
          game: { fromDraw: { art: drawArt, kinds: ["portrait", "cover"] }, landedLine },
          practice: {
            sections: speechPracticeSections(ownTextLabel, savedCount, gateLevel),
            onOpen: openInCatalog,
            topic: isCardOpen ? card : null,
            // Just hides the card; the mode and scene it set stay in the source.
            onClose: () => setCardOpen(false),
          },
        }
      }
    />
  );
}

/**
 * Used both as a segment and inside the card. Locked views stay in the list with the level that
 * opens them, instead of disappearing.
 */
const viewSegment = ({ view, level, onView }: SpeechEntryProps): EntrySegment => ({
  key: "view",
  label: "Текст на экране",
  value: view,
  options: TEXT_VIEWS.map((value) => ({
    value,
    label: VIEW_LABELS[value],
    ...(textViewLocked(value, level) && {
      locked: true,
      lockText: itemOpensAtLevelText(
        VIEW_LABELS[value],
        TEXT_VIEW_MIN_LEVEL[value],
        value === "keywords",
      ),
      lockLabel: levelLockLabel(TEXT_VIEW_MIN_LEVEL[value]),
    }),
  })),
  // Same lookup as for the mode: an unknown value keeps the current view.
  onChange: (value) => onView(TEXT_VIEWS.find((known) => known === value) ?? view),
});
