import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import "./Room.css";

interface RoomSheetProps {
  title: string;
  lead: string;
  art: `/${string}.webp`;
  onClose: () => void;
}

/** A room for what will lie over a screen instead of taking its place. */
export const RoomSheet = ({ title, lead, art, onClose }: RoomSheetProps) => (
  <Sheet
    open
    title={title}
    onClose={onClose}
    footer={
      <Button full size="lg" onClick={onClose}>
        Понятно
      </Button>
    }
  >
    <div className="sv-room-sheet">
      <img className="sv-room__art" src={art} alt="" width={200} height={200} draggable={false} />
      <p className="sv-lead">{lead}</p>
    </div>
  </Sheet>
);
