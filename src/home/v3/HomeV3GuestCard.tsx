import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import "../../ui/kit/Card.css";
import "./HomeV3GuestCard.css";

/** For a guest, where others see what to do today. It takes the room that the first screen has left. */
export const HomeV3GuestCard = ({ onSignIn }: { onSignIn: () => void }) => (
  <section className="sv-card sv-card-main sv-guest-card" aria-label="Вход">
    <span className="sv-guest-card__picture">
      <img src="/communications/mascot-v2/streak_keep.jpg" alt="" width={128} height={128} />
    </span>
    <h2>Ваш путь готов</h2>
    <p>
      <BoundText text="Войдите, чтобы продолжить практику и сохранить серию." />
    </p>
    <Button size="lg" full onClick={onSignIn}>
      Войти
    </Button>
  </section>
);
