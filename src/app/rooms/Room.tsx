import type { ReactNode } from "react";
import { Button } from "../../ui/kit/Button";
import { useHrefOpener } from "../../ui/state/href-opener";
import "./Room.css";

interface RoomProps {
  title: string;
  /** What there is to do here, or what will be. */
  lead: string;
  art: `/${string}.webp`;
  /** The ways on; the first is the one for most people. */
  children: ReactNode;
}

/** A room of the house that isn't furnished yet: it says so, and where to go meanwhile. */
export function Room({ title, lead, art, children }: RoomProps) {
  return (
    <section className="sv-screen sv-room">
      <img className="sv-room__art" src={art} alt="" width={200} height={200} draggable={false} />
      <h1 className="sv-title">{title}</h1>
      <p className="sv-lead">{lead}</p>
      <div className="sv-room__ways">{children}</div>
    </section>
  );
}

interface TrainerRoomProps extends Omit<RoomProps, "children"> {
  /** Where neither the host nor the header has a way back. */
  onBack?: () => void;
  backLabel?: string;
}

/** Whoever came to practise can: the impromptu trainer is open. */
export function TrainerRoom({ lead, onBack, backLabel = "Назад", ...room }: TrainerRoomProps) {
  const openHref = useHrefOpener();
  return (
    <Room {...room} lead={`${lead} Тренажёр ещё готовится, а минута на случайную тему уже ждёт.`}>
      <Button full size="lg" onClick={() => openHref("trainer")}>
        Попробовать экспромт
      </Button>
      {onBack && (
        <Button full variant="ghost" onClick={onBack}>
          {backLabel}
        </Button>
      )}
    </Room>
  );
}
