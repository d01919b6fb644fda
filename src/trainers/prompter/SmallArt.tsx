/*
 * Draws small decorative pictures, with an empty alt so that screen readers skip them; the two
 * named variants only build the path.
 */
import { trainerArtSources } from "../../ui/brand/art-sources";
import { structureOf } from "./texts/structures";

export const SmallArt = ({ path, onError }: { path: string; onError?: () => void }) => (
  <img
    {...trainerArtSources(path)}
    className="sv-speech-art"
    width={18}
    height={18}
    alt=""
    decoding="async"
    draggable={false}
    onError={onError}
  />
);

export const RailArt = ({ name }: { name: string }) => (
  <SmallArt path={`/trainers/speech/rail-${name}`} />
);

/**
 * The file name comes from the structure's art field, not from the situation itself.
 */
export const SituationArt = ({ situation }: { situation: string }) => (
  <SmallArt path={`/trainers/speech/situation-${structureOf(situation).art}`} />
);
