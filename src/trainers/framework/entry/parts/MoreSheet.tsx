/*
 * Lists an entry's extra actions as rows in a sheet, and builds the row that leads to the library.
 * A press closes the sheet and then runs the row's own action. Labels serve as React keys, so they
 * must differ within one list. In `libraryMenuItem` the defaults replace only undefined, so a
 * `menuLine` of null passes through and hides the line.
 */
import type { ReactNode } from "react";
import { Sheet } from "../../../../ui/sheet/Sheet";
import type { EntryLibraryCopy, EntryMoreItem } from "../props";
import { EntryMenuArt } from "./EntryMenuArt";
import "../../../../ui/kit/Row.css";
import "./EntrySheet.css";

interface MoreSheetProps {
  open: boolean;
  title: string;
  className: string;
  /** Stands above the items. */
  children?: ReactNode;
  items: readonly EntryMoreItem[];
  onClose: () => void;
}

/** What an entry has besides its main way. */
export const MoreSheet = ({ open, title, className, children, items, onClose }: MoreSheetProps) => (
  <Sheet open={open} title={title} className={className} onClose={onClose}>
    {children}
    {items.map(({ label, line, art, brand, onClick }) => (
      <button
        key={label}
        type="button"
        className="sv-row sv-row-tappable"
        onClick={() => {
          // Closing goes first, so whatever the action opens is requested after this sheet was
          // told to close.
          onClose();
          onClick();
        }}
      >
        <EntryMenuArt art={art} brand={brand} lazy />
        <span className="sv-row-text">
          <b>{label}</b>
          {line && <small>{line}</small>}
        </span>
      </button>
    ))}
  </Sheet>
);

/** The way into the library, for the top of that sheet. */
export const libraryMenuItem = (
  {
    menuLabel = "Все сценарии",
    menuLine = "Библиотека с разделами и прогрессом",
    menuArt = "practice_day",
    menuBrand,
  }: EntryLibraryCopy = {},
  onClick: () => void,
): EntryMoreItem => ({ label: menuLabel, line: menuLine, art: menuArt, brand: menuBrand, onClick });
