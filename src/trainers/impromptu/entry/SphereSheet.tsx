/*
 * Lists the spheres in a sheet and passes the pressed one to the session's sphere.pick. The sheet
 * is mounted only while it is wanted, which is why it is permanently open here; the owner removes
 * it through onClose.
 */
import { Sheet } from "../../../ui/sheet/Sheet";
import { reelCoverPath } from "../../framework/art";
import { OptionArt } from "../../framework/entry/lever/OptionSheet";
import type { ImpromptuSession } from "../session/session";
import { categoryCover, stripLeadingEmoji } from "../topics";
import "../../../ui/kit/Row.css";

/** Picks by hand what the topics are about. */
export function SphereSheet({
  session: { categories, state, sphere },
  onClose,
}: {
  session: ImpromptuSession;
  onClose: () => void;
}) {
  return (
    <Sheet
      open
      title="Выбрать: о чём"
      className="sv-entry-sheet sv-entry-sheet--impromptu"
      onClose={onClose}
    >
      {categories.map(({ id, label }) => {
        // The cleaned name serves both the picture's label and the row's text, while the id is
        // what gets picked.
        const name = stripLeadingEmoji(label);
        return (
          <button
            key={id}
            type="button"
            className="sv-row sv-row-tappable sv-entry-option"
            aria-pressed={id === state.prefs.categoryId}
            onClick={() => {
              // The sheet closes on every press, including one on the sphere that is already
              // current.
              onClose();
              sphere.pick(id);
            }}
          >
            <OptionArt
              option={{ value: id, label: name, art: reelCoverPath(categoryCover(id)) }}
              form="list"
            />
            <span className="sv-row-text">
              <b>{name}</b>
            </span>
          </button>
        );
      })}
    </Sheet>
  );
}
