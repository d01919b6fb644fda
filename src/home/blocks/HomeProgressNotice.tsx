/*
 * Shows an alert with a retry button while the home model reports a progress error, and nothing
 * otherwise.
 */
import { FailureText } from "../../ui/kit/FailureText";
import { HOME_COPY } from "../copy";
import type { HomeModel } from "../home-model";
import "../../ui/patterns/Notice.css";

/** The week and the streak didn't load, or not anew. */
export function HomeProgressNotice({ model }: { model: HomeModel }) {
  const { progressError, data } = model;
  if (!progressError) return null;
  // Any error other than "stale" gets the text for a failed load; the retry is the same for both.
  const text = progressError === "stale" ? HOME_COPY.progressStale : HOME_COPY.progressFailed;
  return (
    <div className="sv-notice" role="alert">
      <span>
        <FailureText text={text} />
      </span>
      <button type="button" onClick={data.retry}>
        {HOME_COPY.retry}
      </button>
    </div>
  );
}
