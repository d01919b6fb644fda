import "./LockNote.css";

/** Says why something didn't open, where it was pressed. */
export const LockNote = ({ text }: { text: string | null }) =>
  text && (
    <p className="sv-lock-note" role="status">
      {text}
    </p>
  );
