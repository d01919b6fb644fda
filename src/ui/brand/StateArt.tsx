import "./StateArt.css";

/** The picture of a state: nothing heard, a round done, an analysis lost. */
export const StateArt = ({ name, size = 96 }: { name: string; size?: number }) => (
  <img
    className="sv-state-art"
    src={`/states/${name}.webp`}
    alt=""
    width={size}
    height={size}
    decoding="async"
    draggable={false}
  />
);
