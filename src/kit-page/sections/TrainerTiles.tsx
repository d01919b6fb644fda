/*
 * Draws one sample tile for each trainer in a table; level, progress and the next goal are the
 * same fixed values on all of them, so that only hue, text and state differ.
 */
import { LevelEmblem } from "../../trainers/levels/LevelEmblem";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";
import { share } from "../share";

/**
 * The hue is used three times: as the React key, as the class suffix and in the mascot's file
 * name, so it must be unique and have both a style and a picture. The kind holds extra classes,
 * and the markup also searches it for the words "wide" and "recommended".
 */
const TILES = [
  {
    hue: "impromptu",
    name: "Экспромт",
    about: "Минута на случайную тему",
    kind: "sv-trainer-tile--wide is-recommended",
  },
  { hue: "diction", name: "Дикция", about: "Скороговорки: от простых к сложным", kind: "" },
  {
    hue: "speech-analysis",
    name: "Само\u00adпрезентация",
    about: "Минута о себе и разбор",
    kind: "",
  },
  { hue: "persuasion", name: "Убеждение", about: "Отстоять позицию в разговоре", kind: "is-muted" },
  {
    hue: "retell",
    name: "Пересказ",
    about: "Прочитать, скрыть, пересказать за 30 секунд",
    kind: "",
  },
];

/**
 * For the first tile the kind contains both words, so it spans the grid from the first line to the
 * last, at no more than 390 pixels, and gets the badge. The muted tile matches neither and only
 * takes its class.
 */
export default {
  group: "Тренажёры",
  title: "Плитки тренажёров",
  wide: true,
  content: (
    <div className="kit-grid">
      {TILES.map(({ hue, name, about, kind }) => (
        <button
          key={hue}
          type="button"
          className={`sv-trainer-tile sv-trainer-tile--${hue} ${kind}`}
          style={kind.includes("wide") ? { gridColumn: "1 / -1", maxWidth: 390 } : undefined}
        >
          <span className="sv-trainer-tile__head">
            <span className="sv-trainer-tile__level">
              <LevelEmblem level={2} size={22} />
              Ур. 2
            </span>
            {kind.includes("recommended") && (
              <span className="sv-trainer-tile__badge">Рекомендуем</span>
            )}
          </span>
          <Picture
            className="sv-trainer-tile__mascot"
            src={`/trainers/mascot-v1/${hue}-160.webp`}
          />
          <b className="sv-trainer-tile__title">{name}</b>
          <small className="sv-trainer-tile__subtitle">{about}</small>
          <span className="sv-trainer-tile__next">До ур. 3 · 60%</span>
          <span className="sv-trainer-tile__bar" style={share(60)} />
        </button>
      ))}
    </div>
  ),
} satisfies KitSection;
