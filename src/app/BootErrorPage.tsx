/*
 * Shows the reason kept in `root.boot`, and on a tap runs the start again on the same root,
 * without loading the page anew.
 */
import { SplashScreen } from "../ui/boot/SplashScreen";
import { Button } from "../ui/kit/Button";
import { runBoot } from "./boot/run-boot";
import { useField } from "./root/fields";
import { useRoot } from "./root/root";

/** The ground floor: what went wrong, and another try. */
export function BootErrorPage() {
  const root = useRoot();
  const error = useField(root.boot, "error");
  return (
    <SplashScreen role="alert" title="Не удалось подтвердить вход" lead={error}>
      <Button full onClick={() => void runBoot(root)}>
        Попробовать снова
      </Button>
    </SplashScreen>
  );
}
