import "./EventDateBox.css";

const shortMonth = new Intl.DateTimeFormat("ru", { month: "short" });

/** Like a leaf of a wall calendar. */
export function EventDateBox({ startsAt }: { startsAt: string }) {
  const start = new Date(startsAt);
  return (
    <span className="sv-date-box" aria-hidden="true">
      <b>{start.getDate()}</b>
      <small>{shortMonth.format(start).replace(".", "")}</small>
    </span>
  );
}
