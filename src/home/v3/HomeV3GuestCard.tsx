import { Button } from "../../ui/kit/Button";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./HomeV3TodayCard.css";

/** For a guest, where others see what to do today. */
export const HomeV3GuestCard = ({ onSignIn }: { onSignIn: () => void }) => (
  <section className="sv-card sv-card-main sv-day-card" aria-label="Вход">
    <div className="sv-day-card__top">
      <span className="sv-figure is-whole">
        <img src="/communications/mascot-v2/streak_keep.jpg" alt="" width={64} height={64} />
      </span>
      <div>
        <h2>Ваш путь готов</h2>
      </div>
    </div>
    <div className="sv-day-card__body">
      <p>Войдите, чтобы продолжить практику и сохранить серию.</p>
      <div className="sv-day-card__action">
        <Button size="lg" full onClick={onSignIn}>
          Войти
        </Button>
      </div>
    </div>
  </section>
);
