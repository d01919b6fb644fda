/*
 * Draws the reel machine at rest in three set-ups that differ in hue, number of reels and column
 * widths. DRAWS holds the data and one piece of markup renders it all, with labels and windows
 * built by two passes over the same reels so that they keep the same order. Nothing spins here:
 * the lever and the reels have no handlers.
 */
import type { CSSProperties } from "react";
import { classNames } from "../../../ui/class-names";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";

/**
 * Describes one machine; what is left out here is left out of the markup too.
 */
interface Draw {
  /**
   * Sets data-hue and is also the React key, so two draws cannot share one.
   */
  hue: string;
  plate: string;
  /**
   * When absent, React drops the data-fit attribute altogether.
   */
  fit?: "snug" | "compact";
  /**
   * Handed to --cols unchanged, so it should list as many tracks as there are reels, as "1fr 2fr"
   * does for two.
   */
  columns?: string;
  /**
   * Labels must differ within a draw and cells within a reel, as both serve as keys. The art
   * belongs to the reel and is repeated in every cell.
   */
  reels: { label: string; cells: string[]; art?: `/${string}` }[];
}

/**
 * The middle cell of three is the drawn one, so the wanted value goes second.
 */
const DRAWS: Draw[] = [
  {
    hue: "impromptu",
    plate: "Задача: минута без подготовки",
    reels: [
      {
        label: "О чём",
        cells: ["Общее", "Работа и карьера", "Предметы"],
        art: "/trainers/reel/cover-impromptu-career.webp",
      },
      { label: "Тема", cells: ["Первый день", "Как спокойно сказать «нет»", "Работа мечты"] },
    ],
  },
  {
    hue: "diction",
    plate: "Задача: три карточки в обычном темпе",
    columns: "1fr 1fr 1fr",
    reels: [
      { label: "№ 1", cells: ["Ш и С", "Р и Л", "Ц"] },
      { label: "№ 2", cells: ["Ж", "Ш и С", "Щ"] },
      { label: "№ 3", cells: ["Б", "П", "Т"] },
    ],
  },
  {
    hue: "retell",
    plate: "Тесный экран",
    fit: "compact",
    columns: "1fr 2fr",
    reels: [
      { label: "Уровень", cells: ["1", "2", "3"] },
      { label: "Текст", cells: ["Письмо", "Новости одного двора", "Отчёт"] },
    ],
  },
];

/**
 * Index 1 gets is-target: in the first draw that is «Работа и карьера» and «Как спокойно сказать
 * «нет»». Only the reel without art adds is-topic, so there the second cell ends up with both
 * classes.
 */
export default {
  group: "Тренажёры",
  title: "Барабан",
  wide: true,
  content: (
    <div className="kit-grid" style={{ "--min": "300px", gap: 30 } as CSSProperties}>
      {DRAWS.map(({ hue, plate, fit, columns, reels }) => (
        <div
          key={hue}
          className="sv-reels"
          data-hue={hue}
          data-fit={fit}
          style={{ "--cols": columns } as CSSProperties}
        >
          <Picture className="sv-reels-mascot" src="/trainers/reel/mascot-ready.webp" />
          <span className="sv-reels-plate">{plate}</span>
          <div className="sv-reels-body">
            <div className="sv-reels-labels">
              {reels.map(({ label }) => (
                <span key={label}>{label}</span>
              ))}
            </div>
            <div className="sv-reels-windows">
              {reels.map(({ label, cells, art }) => (
                <button key={label} type="button" className="sv-reel">
                  <span className="sv-reel-strip">
                    {cells.map((cell, index) => (
                      <span
                        key={cell}
                        className={classNames(
                          "sv-reel-cell",
                          index === 1 && "is-target",
                          !art && "is-topic",
                        )}
                      >
                        {art && <Picture src={art} />}
                        <span>{cell}</span>
                      </span>
                    ))}
                  </span>
                </button>
              ))}
            </div>
          </div>
          <button type="button" className="sv-lever" aria-label="Крутить">
            <i />
          </button>
        </div>
      ))}
    </div>
  ),
} satisfies KitSection;
