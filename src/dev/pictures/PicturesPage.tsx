/*
 * Lists the pictures whose path holds the typed text, grouped by family and then by picture. The
 * text goes to familiesWith, which returns nested maps; each inner entry becomes one Pictures,
 * which uses atRest to lay the layers over each other. An empty text matches every path, and only
 * then are the moving icons shown as well.
 */
import { useDeferredValue, useState } from "react";
import { atRest, familiesWith, GROUNDS, type Shown } from "./families";
import { MovingIcons } from "./MovingIcons";
import "../../ui/patterns/Field.css";
import "./PicturesPage.css";

/** Every picture at the size and on the ground that the app shows it on. */
export function PicturesPage() {
  const [text, setText] = useState("");
  // The deferred text lets the input answer at once while the long list follows. For a moment the
  // two can differ: the moving icons vanish at the first letter, the list a little later.
  const families = familiesWith(useDeferredValue(text));
  return (
    <main className="pictures">
      <input
        className="sv-input"
        type="search"
        placeholder="Часть пути, например retell"
        aria-label="Найти картинку"
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      {!text && <MovingIcons />}
      {[...families].map(([family, pictures]) => (
        <section key={family}>
          <h2>
            {family} · {pictures.size}
          </h2>
          <div className={`pictures__ground is-${GROUNDS[family]}`}>
            {[...pictures].map(([name, layers]) => (
              <Pictures key={name} layers={layers} />
            ))}
          </div>
        </section>
      ))}
    </main>
  );
}

/** One picture, or the whole of its layers and then each of them. */
function Pictures({ layers }: { layers: Shown[] }) {
  // Empty for a single picture and for layers that replace each other; first is then undefined and
  // just the separate files are drawn.
  const whole = atRest(layers);
  // The first layer sizes the frame. Layers are grouped by equal width, so its width fits the
  // others too.
  const [first] = whole;
  return (
    <>
      {first && (
        <span className="pictures__whole" style={{ width: first.width, height: first.height }}>
          {whole.map((picture) => (
            <File key={picture.path} {...picture} />
          ))}
        </span>
      )}
      {layers.map((picture) => (
        <File key={picture.path} {...picture} />
      ))}
    </>
  );
}

const File = ({ path, width, height }: Shown) => (
  <img src={path} alt={path} title={path} width={width} height={height} loading="lazy" />
);
