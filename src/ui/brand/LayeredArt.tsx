import { resolveArtFallback } from "../art-fallback";
import "./LayeredArt.css";

/** A small still picture of one or more files, from the bottom up. `--size` sizes it. */
export const LayeredArt = ({ files }: { files: readonly string[] }) => (
  <span className="sv-layers">
    {files.map((file) => (
      <img
        key={file}
        src={resolveArtFallback(file)}
        alt=""
        width={40}
        height={40}
        decoding="async"
        draggable={false}
      />
    ))}
  </span>
);
