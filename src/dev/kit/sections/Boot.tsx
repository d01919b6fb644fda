/*
 * Shows the start of the app in three framed screens: signing in, a slow load with a hint and
 * retry, and a failure.
 */
import { BootStage } from "../../../ui/boot/BootStage";
import { networkHint } from "../../../ui/boot/boot-copy";
import { SplashScreen } from "../../../ui/boot/SplashScreen";
import { Button } from "../../../ui/kit/Button";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * `slowAfterMs` is zero so that the second screen needn't wait for its slow state. The retry
 * handler is empty and the last button has none.
 */
export default {
  group: "Поверх экрана",
  title: "Запуск",
  content: (
    <>
      <Screen height={660}>
        <BootStage step="signin" />
      </Screen>
      <Screen height={660}>
        <BootStage
          step="bootstrap"
          slowAfterMs={0}
          hint={networkHint("telegram")}
          onRetry={() => {}}
          edgeProgress
        />
      </Screen>
      <Screen height={660}>
        <SplashScreen title="Не получилось открыть" lead="Проверьте сеть и попробуйте ещё раз.">
          <Button variant="gold" size="lg" full>
            Повторить
          </Button>
        </SplashScreen>
      </Screen>
    </>
  ),
} satisfies KitSection;
