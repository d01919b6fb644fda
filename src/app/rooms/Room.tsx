import type { ReactNode } from "react";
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
