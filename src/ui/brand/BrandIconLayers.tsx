/*
 * Turns the layer list of an icon into stacked spans and images. BrandIconLayers hands each layer
 * to Layer, which picks the markup by kind and calls BrandIconLayers again for a group, so groups
 * may lie inside groups. The same Drawing goes down unchanged to each Picture, which builds its
 * image addresses from it. Classes, clip paths and custom properties are all that is set here; the
 * movement itself is left to the style sheet.
 */
import type { CSSProperties } from "react";
import { roundToTenth } from "../../core/numbers-ru";
import type { BrandIconId } from "./brand-icon-id";
import { type BrandIconLayer, brandIconImageUrl, type Clip } from "./icons";

interface Drawing {
  id: BrandIconId;
  /**
   * Has to match the edition the layers were taken from, because it decides the file names.
   */
  isRedrawn: boolean;
  size: number;
  loading: "eager" | "lazy";
}

/** The sheets of an icon, as its style sheet moves them. */
export function BrandIconLayers({ layers, of }: { layers: BrandIconLayer[]; of: Drawing }) {
  return layers.map((layer, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the sheets of an icon never change
    <Layer key={index} layer={layer} of={of} />
  ));
}

function Layer({ layer, of }: { layer: BrandIconLayer; of: Drawing }) {
  switch (layer.kind) {
    case "img":
      return (
        <Picture of={of} file={layer.file} className={`bi-ly ${layer.cls}`} clip={layer.clip} />
      );
    case "box":
      return (
        <span className={`bi-ly ${layer.cls}`} style={clippedTo(layer.clip)}>
          <Picture of={of} file={layer.file} className="bi-ly" />
          {layer.sheen && (
            <span className="bi-sh">
              <i />
            </span>
          )}
        </span>
      );
    case "wipe": {
      const wipe = (
        <span className="bi-wp" style={windowOver(layer)}>
          <span className="bi-wp-in">
            <Picture of={of} file={layer.file} className={layer.imgCls} />
          </span>
        </span>
      );
      // Without a wrap the window itself lies among the sheets, with no `bi-ly` around it.
      return layer.wrap ? <span className={`bi-ly ${layer.wrap}`}>{wipe}</span> : wipe;
    }
    case "fx":
      return <span className={`bi-fx bi-${layer.cls}`} />;
    case "group":
      return (
        <span className={`bi-ly ${layer.cls}`}>
          <BrandIconLayers layers={layer.children} of={of} />
        </span>
      );
  }
}

interface PictureProps {
  of: Drawing;
  file: string;
  className?: string;
  clip?: Clip;
}

function Picture({ of: { id, isRedrawn, size, loading }, file, className, clip }: PictureProps) {
  const src = brandIconImageUrl(id, file, 2, isRedrawn);
  return (
    <img
      className={className}
      src={src}
      srcSet={`${src} 2x, ${brandIconImageUrl(id, file, 3, isRedrawn)} 3x`}
      alt=""
      width={size}
      height={size}
      loading={loading}
      decoding="async"
      draggable={false}
      style={clippedTo(clip)}
    />
  );
}

function clippedTo(clip: Clip | undefined): CSSProperties | undefined {
  // A polygon is CSS already and passes as it is; no clip gives no style. A Rect holds edges
  // measured from the left and the top, while inset() wants the distance from each side, so right
  // and bottom are taken from 100: [80, 20, 100, 42] becomes inset(20% 0% 58% 80%).
  if (!clip || typeof clip === "string") return clip && { clipPath: clip };
  const [left, top, right, bottom] = clip;
  return {
    clipPath: `inset(${top}% ${roundToTenth(100 - right)}% ${roundToTenth(100 - bottom)}% ${left}%)`,
  };
}

/**
 * Edges become a corner and a size, as numbers without a unit: [56, 38, 81, 63] gives --w 25 and
 * --h 25. The cast is needed because CSSProperties doesn't know custom properties.
 */
const windowOver = ({
  box: [left, top, right, bottom],
  ms,
  delay,
}: Extract<BrandIconLayer, { kind: "wipe" }>) =>
  ({
    "--x": left,
    "--y": top,
    "--w": roundToTenth(right - left),
    "--h": roundToTenth(bottom - top),
    "--wd": `${ms}ms`,
    "--wl": `${delay}ms`,
  }) as CSSProperties;
