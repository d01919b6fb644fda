import { Icon } from "../../ui/icons/Icon";
import "../../ui/kit/Card.css";
import "./ResultPieces.css";

/* What the first results share. They stand in a card of the class `sv-first-result`. */

export const RESULT_TITLE = "Как вы звучите";

export const TipBand = ({ tip }: { tip: string | null }) =>
  tip && (
    <p className="sv-first-result__tip">
      <span className="sv-eyebrow">Попробуйте так</span> {tip}
    </p>
  );

export const ListenLink = ({ onPlay }: { onPlay: () => void }) => (
  <button type="button" className="sv-link sv-first-result__listen" onClick={onPlay}>
    <Icon name="wave" size={18} />
    Послушать себя
  </button>
);
