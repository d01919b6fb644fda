/*
 * Draws the search field of the library as a controlled input. The text comes in as query, each
 * edit goes out through onChange, and the clear button sends an empty string.
 */
import { BrandPicture } from "../../ui/brand/BrandPicture";
import { Icon } from "../../ui/icons/Icon";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Search.css";

interface LibrarySearchProps {
  /**
   * Kept as typed, without trimming, so spaces alone also bring up the clear button.
   */
  query: string;
  onChange: (query: string) => void;
}

export const LibrarySearch = ({ query, onChange }: LibrarySearchProps) => (
  <div className="sv-search">
    <input
      className="sv-input"
      type="search"
      aria-label="Поиск по материалам"
      placeholder="Найти материал или тему"
      autoComplete="off"
      enterKeyHint="search"
      value={query}
      onChange={({ target }) => onChange(target.value)}
    />
    <BrandPicture retina="/materials/search" size={24} fallback={<Lens />} />
    {query && (
      <button type="button" aria-label="Очистить поиск" onClick={() => onChange("")}>
        <Icon name="close" />
      </button>
    )}
  </div>
);

/**
 * May stand below its use, because LibrarySearch runs only after the whole module has been
 * evaluated.
 */
const Lens = () => (
  <svg viewBox="0 0 24 24" aria-hidden="true">
    <path
      d="M16.8 10.8a6 6 0 1 1-12 0 6 6 0 0 1 12 0ZM15.4 15.4l4.1 4.1"
      fill="none"
      stroke="currentColor"
      strokeWidth="1.75"
      strokeLinecap="round"
    />
  </svg>
);
