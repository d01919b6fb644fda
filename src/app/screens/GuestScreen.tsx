import { GuestAsk } from "../../shell/native/GuestAsk";
import { Button } from "../../ui/kit/Button";

interface GuestScreenProps {
  title: string;
  showInlineBack: boolean;
  onBack: () => void;
}

/** Stands in for a screen that lives on what the server gives to accounts only. */
export const GuestScreen = ({ title, showInlineBack, onBack }: GuestScreenProps) => (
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
