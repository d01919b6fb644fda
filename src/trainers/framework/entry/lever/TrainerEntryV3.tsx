import { useEffect, useId, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { telegramBackButtonAvailable } from "../../../../core/bridge/back-handlers";
import { Icon } from "../../../../ui/icons/Icon";
import { Button } from "../../../../ui/kit/Button";
import { TRAINER_HUE } from "../../../../ui/trainer-hue";
import type { EntryV3Props, TrainerEntryProps } from "../props";
import { createReelEngine } from "../reel-engine";
import { useEntryTitle } from "../use-entry-title";
import { Machine } from "./Machine";
import { ReelWindow } from "./ReelWindow";
import { entryReelFromDraw } from "./reel-from-draw";
import { useLever } from "./use-lever";
import "../../../../ui/patterns/Segments.css";
import "../../../../ui/patterns/PageHeader.css";

export const REEL3_BASE_MS = 900;
const REEL3_STEP_MS = 430;

/** Pull the lever and get a task, or look through all of them. */
export function TrainerEntryV3({ v3, ...props }: TrainerEntryProps & { v3: EntryV3Props }) {
  const { trainer, accessToken, action, notice, hint, body, top, facts = [], quiet = [] } = props;
  const { experience, practice, game } = v3;
  const { title } = useEntryTitle(trainer, accessToken, props.title);
  const spinHint = useId();

  const isGame = experience === "game";
  const drawn = game.fromDraw && props.draw && entryReelFromDraw(props.draw, game.fromDraw);
  const reel = isGame && !game.windows ? (game.reel ?? drawn) : undefined;
  const [engine] = useState(() =>
    createReelEngine(
      reel,
      { baseMs: REEL3_BASE_MS, stepMs: REEL3_STEP_MS },
      ({ columns }, index) => columns[index]?.items ?? [],
    ),
  );
  useLayoutEffect(() => engine.follow(reel));
  useEffect(() => engine.open(), [engine]);
  const reels = useSyncExternalStore(engine.subscribe, engine.get);
  const isSpinning = isGame && (reels.spinning || game.spinning === true);
  const lever = useLever((auto) => (game.windows ? game.onPull?.(auto) : engine.spin()));

  const topic = isGame ? null : practice.topic;
  const values = isGame && reel ? [...reels.values] : [];
  const label = reel?.label ?? ((value: string) => value);
  const hintLine = typeof hint === "function" ? hint(values) : hint;

  return (
    <section className="sv-entry sv-column" data-hue={TRAINER_HUE[trainer]}>
      <header className="app-header">
        {telegramBackButtonAvailable() ? (
          <span />
        ) : (
          <button
            type="button"
            className="icon-button"
            aria-label="Назад"
            onClick={topic ? practice.onClose : props.onBack}
          >
            <Icon name="arrowLeft" />
          </button>
        )}
        <span>Sanvel</span>
      </header>
      <h1 className="sv-title">{topic?.title ?? title}</h1>
      {!topic && (
        <>
          <p className="sv-small">{facts.map(({ text }) => text).join(" · ")}</p>
          <div className="sv-segments">
            {(["game", "practice"] as const).map((choice) => (
              <button
                key={choice}
                type="button"
                aria-pressed={choice === experience}
                disabled={v3.switchLocked}
                onClick={() => choice !== experience && v3.onExperience(choice)}
              >
                {choice === "game" ? "Игра" : "Практика"}
              </button>
            ))}
          </div>
        </>
      )}
      {isGame && (
        <>
          {top}
          <Machine
            pose={isSpinning || lever.isDown ? "pull" : "ready"}
            fit={0}
            plate={null}
            columns={
              game.windows?.map(({ weight = 1 }) => weight) ?? reel?.columns.map(() => 1) ?? [1]
            }
            labels={(game.windows ?? reel?.columns ?? []).map((column) => column.label)}
            isSpinning={isSpinning}
            lever={{
              isDown: lever.isDown,
              disabled:
                isSpinning ||
                (game.windows ? !game.onPull || game.pullDisabled === true : values.length === 0),
              ariaDisabled: Boolean(game.pending),
              onPull: () => !game.pending && lever.pull(),
            }}
          >
            {game.windows?.map((window) => (
              <div key={window.label} className="sv-reel">
                {window.node}
              </div>
            )) ??
              reels.strips.map((strip, index) => {
                const column = reel?.columns[index];
                return (
                  <ReelWindow
                    key={column?.label}
                    kind={column?.kind ?? "cover"}
                    name={`${column?.label}: ${label(values[index] ?? "")}`}
                    describedBy={spinHint}
                    strip={strip}
                    token={reels.spinToken}
                    isSpinning={isSpinning}
                    labelOf={label}
                    artOf={(value) => reel?.art?.(index, value)}
                    onSpin={() => engine.spinOne(index)}
                  />
                );
              })}
          </Machine>
          <p id={spinHint} className="sv-sr-only">
            Касание крутит это окно
          </p>
        </>
      )}
      {body}
      {!isGame && !topic && (
        <div className="sv-rows">
          {practice.sections.flatMap(({ groups }) =>
            groups.map((group) => (
              <button
                key={group.id}
                type="button"
                className="sv-row sv-row-tappable"
                disabled={group.locked}
                onClick={() => practice.onOpen(group.id, group.items?.[0]?.id ?? null)}
              >
                {group.label}
              </button>
            )),
          )}
        </div>
      )}
      {topic?.control}
      <div className="sv-chips">
        {quiet.map((link) => (
          <Button
            key={link.label}
            variant="quiet"
            size="sm"
            disabled={link.disabled}
            onClick={link.onClick}
          >
            {link.label}
          </Button>
        ))}
      </div>
      {notice}
      {action && (isGame || topic) && (
        <>
          <Button
            full
            size="lg"
            haptic={false}
            disabled={action.disabled || isSpinning}
            ariaDisabled={action.ariaDisabled}
            loading={action.loading}
            onClick={() => action.onClick(values)}
          >
            {isSpinning ? "Крутится…" : action.label}
          </Button>
          {hintLine && <p className="sv-small">{hintLine}</p>}
        </>
      )}
    </section>
  );
}
