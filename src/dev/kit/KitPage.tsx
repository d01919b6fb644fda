import { KIT_GROUPS, type KitSection } from "./kit-section";
import "./KitPage.css";

/** A new piece shows up here as soon as its file lies in `sections/`. */
const FILES = import.meta.glob<KitSection>("./sections/*.tsx", { eager: true, import: "default" });
/** `/kit.html?only=Buttons` shows one section by itself. */
const ONLY = new URLSearchParams(location.search).get("only");
const SECTIONS = Object.entries(FILES)
  .map(([path, section]) => ({ ...section, id: path.replace(/^.*\/|\.tsx$/g, "") }))
  .filter(({ id }) => !ONLY || id === ONLY)
  .sort((a, b) => KIT_GROUPS.indexOf(a.group) - KIT_GROUPS.indexOf(b.group));

/** Every shared control and shape in every state, for those who build screens from them. */
export function KitPage() {
  return (
    <>
      <nav className="kit-index" aria-label="Разделы">
        {SECTIONS.map(({ id, title }) => (
          <a key={id} href={`#${id}`}>
            {title}
          </a>
        ))}
      </nav>
      {KIT_GROUPS.filter((group) => SECTIONS.some((section) => section.group === group)).map(
        (group) => (
          <article key={group} className="kit-group">
            <h1>{group}</h1>
            {SECTIONS.filter((section) => section.group === group).map(
              ({ id, title, wide, content }) => (
                <section key={id} id={id} className={wide ? "is-wide" : undefined}>
                  <h2>{title}</h2>
                  <div className="kit-stack">{content}</div>
                </section>
              ),
            )}
          </article>
        ),
      )}
    </>
  );
}
