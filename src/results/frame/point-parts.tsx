import { TARGET_SCORE } from "../../voice/criteria";
import "./Point.css";

/** How far a criterion has come, with a mark where "good" begins. */
export const PointMeter = ({ value, named = false }: { value: number; named?: boolean }) => (
  <div className="sv-point__meter" aria-hidden="true">
    <i style={{ width: `${value}%` }} />
    <span style={{ left: `${TARGET_SCORE}%` }}>{named && TARGET_SCORE}</span>
  </div>
);

export const PointAdvice = ({ text }: { text: string }) => (
  <div className="sv-point__advice">
    <b>Сделайте так</b>
    <p>{text}</p>
  </div>
);
