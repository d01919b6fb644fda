/*
 * Shows a picture with the answer's marks laid over it, and offers another try when the picture
 * fails to load.
 */
import { type ComponentProps, useState } from "react";
import { MediaFailure } from "../media/MediaFailure";

interface BoardProps extends Pick<ComponentProps<"div">, "children" | "onPointerDown"> {
  url: string;
}

/** The picture that the answer is given in. */
export function Board({ url, children, onPointerDown }: BoardProps) {
  // Used as the key of the image: a new number makes React build a new element, which loads the
  // same url again.
  const [attempt, setAttempt] = useState(0);
  const [isMissing, setMissing] = useState(false);

  function loadAgain() {
    setAttempt(attempt + 1);
    setMissing(false);
  }

  return (
    <>
      {isMissing && <MediaFailure kind="image" onRetry={loadAgain} />}
      <div className="sv-spatial__board" onPointerDown={onPointerDown}>
        <img key={attempt} src={url} alt="" draggable={false} onError={() => setMissing(true)} />
        {children}
      </div>
    </>
  );
}
