import { GuestAsk } from "../../shell/native/GuestAsk";
import { Button } from "../../ui/kit/Button";

interface GuestTrainerProps {
  title: string;
  showInlineBack: boolean;
  onBack: () => void;
}

/** Stands in for a trainer whose texts only accounts get. */
export const GuestTrainer = ({ title, showInlineBack, onBack }: GuestTrainerProps) => (
  <section className="sv-screen sv-screen-enter">
    <h1 className="sv-title">{title}</h1>
    <GuestAsk />
    {showInlineBack && (
      <Button variant="ghost" onClick={onBack}>
        Назад
      </Button>
    )}
  </section>
);
