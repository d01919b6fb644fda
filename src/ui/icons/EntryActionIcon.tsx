import type { EntryActionIconName } from "./entry-action-icon-name";

/** The small picture on an action of an entry or a result. */
export function EntryActionIcon({ name, size = 20 }: { name: EntryActionIconName; size?: number }) {
  return (
    <img
      key={name}
      src={entryActionIconPath(name)}
      alt=""
      width={size}
      height={size}
      loading="lazy"
      draggable={false}
    />
  );
}

const entryActionIconPath = (name: EntryActionIconName) =>
  name === "more-text" ? "/trainers/speech/more-text.webp" : `/trainers/entry-actions/${name}.webp`;
