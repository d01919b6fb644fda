/*
 * Draws the decorative picture for one step, either as a single brand icon or as a stack of image
 * layers. Both tables are read with the same `step`, counted from 0, so their order has to match.
 */
import { BrandIcon } from "../../ui/brand/BrandIcon";
import { isWithheldBrandIcon } from "../../ui/brand/icons";
import { useBrandIcons } from "../../ui/switches/switches";
import "./SelfIntroStepArt.css";

const SELF_INTRO_ART_ICONS = ["stage-identity", "stage-hand", "stage-proof", "stage-sign"] as const;

/** From the bottom up. */
const SELF_INTRO_ART_LAYERS = [
  { key: "who", layers: ["badge"] },
  { key: "use", layers: ["hand", "gear"] },
  { key: "proof", layers: ["card", "bar-1", "bar-2", "bar-3", "check"] },
  { key: "next", layers: ["path", "pole", "flag"] },
] as const;

/**
 * Step 1 has the key `use`, so its layers are `self-use-hand.svg` and `self-use-gear.svg`.
 */
const selfIntroArtPath = (key: string, layer: string) =>
  `/trainers/self-b10/self-${key}-${layer}.svg`;

/** The picture of one step of a self-introduction. */
export function SelfIntroStepArt({ step }: { step: number }) {
  const hasIcons = useBrandIcons();
  const icon = SELF_INTRO_ART_ICONS[step];
  const drawn = SELF_INTRO_ART_LAYERS[step];
  // A step outside the tables, such as 4 or -1, finds nothing and draws nothing.
  if (!icon || !drawn) return null;
  return (
    <span className="sv-self-intro-art" data-step-art={step} aria-hidden="true">
      {hasIcons && !isWithheldBrandIcon(icon) ? (
        <BrandIcon id={icon} size={46} />
      ) : (
        drawn.layers.map((layer) => (
          <img key={layer} src={selfIntroArtPath(drawn.key, layer)} alt="" draggable={false} />
        ))
      )}
    </span>
  );
}
