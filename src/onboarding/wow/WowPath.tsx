/*
 * Shows the finished 30-day path: the quiz answers as chips, the stations, and on request a sheet
 * about messages. Both ways forward, the button and the end of that sheet, run through
 * useStationHandoff, which records where the current station's picture stands so that the next
 * screen can carry it on. Going back does not pass through it and leaves no handoff.
 */
import { useLayoutEffect, useRef } from "react";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { Button } from "../../ui/kit/Button";
import { putScreenHandoff } from "../../ui/kit/screen-handoff";
import { findFirstRunRole, findImproveOption, weekDaysPhrase } from "../shared/answers";
import { WowMessagesSheet } from "../shared/MessagesSheet";
import { PathStations } from "../shared/PathStations";
import { buildV9Path, type PathScreenProps, type PathStation } from "../shared/path";
import type { FirstRunPlatform } from "../shared/run-platform";
import { useNoMainButton } from "../shared/use-main-button";
import { backAction, V11TopBar } from "../shared/V11TopBar";

const STATION_LABELS: Partial<Record<PathStation["key"], string>> = {
  minute: "Полный разбор",
  impromptu: "«Экспромт»",
  retell: "«Пересказ»",
  voice: "«Голос и дыхание»",
  tongue: "«Дикция»",
  persuasion: "«Убеждение»",
  erudition: "«Словарный запас»",
};

/**
 * A finished station says so even if it is also the chosen one. Otherwise the short label is used,
 * and a key without one falls back to the station's own text.
 */
export function wowStationLine({ key, text, done, chosen }: PathStation): string {
  if (done) return "Сегодня · день 1 засчитан";
  const label = STATION_LABELS[key] ?? text;
  return chosen ? `${label} · вы выбрали` : label;
}

interface WowPathProps extends PathScreenProps {
  platform: FirstRunPlatform;
  /** Shows the sheet that asks whether the bot may write. */
  messages: { quietHours: boolean; onDone: () => void } | null;
}

export function WowPath(props: WowPathProps) {
  const { platform, roleKey, phraseDone, levels, quiz, messages, onBack, onContinue } = props;
  useNoMainButton(platform);
  const { art, handOverAnd } = useStationHandoff();
  const { improve = null, weekDays = null } = quiz ?? {};
  // Seven days get words of their own, and a smaller number is put into a phrase. With no answer
  // the value stays null, and the Boolean filter below drops it, as it drops an improve option
  // that was not found; with neither, the whole block of answers is left out.
  const week = weekDays === 7 ? "Каждый день" : weekDays && `${weekDaysPhrase(weekDays)} в неделю`;
  const chips = [findImproveOption(improve)?.name, week].filter(Boolean);

  return (
    <DetailFrame
      bar={<V11TopBar title="Ваш путь" action={backAction(onBack)} />}
      eyebrow={findFirstRunRole(roleKey)?.title}
      title="Путь на 30 дней готов"
      action={
        <Button full size="lg" onClick={handOverAnd(onContinue)}>
          Начать неделю
        </Button>
      }
    >
      {chips.length > 0 && (
        <div className="sv-run-answers">
          <div className="sv-run-answers__head">
            <ul className="sv-run-chips">
              {chips.map((chip) => (
                <li key={chip}>{chip}</li>
              ))}
            </ul>
            <button type="button" className="sv-link" onClick={quiz?.onEdit}>
              Изменить
            </button>
          </div>
        </div>
      )}
      <PathStations
        stations={buildV9Path({ phraseDone, polish: true, levels, improve, weekDays })}
        currentArt={art}
        lines={(station) => (
          <small className={station.done && "is-today"}>{wowStationLine(station)}</small>
        )}
      />
      {messages && (
        <WowMessagesSheet quietHours={messages.quietHours} onDone={handOverAnd(messages.onDone)} />
      )}
    </DetailFrame>
  );
}

/** The next station's picture flies on into home, from where it stood last. */
function useStationHandoff() {
  // PathStations receives this ref as currentArt and puts it on the picture that is to fly.
  const art = useRef<HTMLImageElement>(null);
  // Tells a way forward from any other unmount. It is a ref because the cleanup below must see the
  // value set by the press, without another render.
  const isLeaving = useRef(false);

  // The cleanup of a layout effect runs while the picture is still in the document, so its last
  // position can be measured, for instance after a scroll since the press. The cleanup of a
  // passive effect would come too late, and the isConnected check would turn it away.
  useLayoutEffect(
    () => () => {
      if (isLeaving.current) handOver(art.current);
    },
    [],
  );

  // Wraps a way forward. The rect is put at once, before next() can bring in another screen, and
  // the cleanup puts a newer one if this screen stays a while longer. The mark has to be set
  // before next(), which may lead to the unmount.
  const handOverAnd = (next: () => void) => () => {
    isLeaving.current = true;
    handOver(art.current);
    next();
  };
  return { art, handOverAnd };
}

function handOver(art: HTMLImageElement | null) {
  // A detached image would measure as an empty rect at the corner of the window, so nothing is put
  // for it.
  if (!art?.isConnected) return;
  putScreenHandoff({ rect: art.getBoundingClientRect(), src: art.currentSrc || art.src });
}
