/*
 * Shows the take, wait and detail frames side by side, each inside a small phone screen. The
 * helpers at the top build the shared pieces: long text, a picture, a title bar and a main button.
 * Phone gives its frame a fixed height, so long content has a limit to run against. The main
 * buttons have no handlers.
 */
import type { ReactNode } from "react";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { FrameBar } from "../../../ui/frames/FrameBar";
import { TakeFrame, TakeText } from "../../../ui/frames/TakeFrame";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";
import { Screen } from "../Screen";

/**
 * Six copies make the text long for a screen 568 high; the trailing space inside the string keeps
 * them from running together.
 */
const TEXT =
  "Мы досматриваем, потому что уйти — значит признать: деньги пропали. Но они пропали ещё у кассы. ".repeat(
    6,
  );
/**
 * One element used in three frames, which React allows because elements are just descriptions.
 */
const BIRD = <Picture src="/states/analysis-wait.webp" />;
/**
 * The title names the frame being shown. The detail frame makes its own bar instead, with "back"
 * and no title.
 */
const bar = (title: string) => <FrameBar title={title} leave="close" />;
const action = (label: string) => (
  <Button size="lg" full>
    {label}
  </Button>
);

const Phone = ({ children }: { children: ReactNode }) => (
  <Screen height={568}>
    <div className="sv-frame-layer">{children}</div>
  </Screen>
);

export default {
  group: "Поверх экрана",
  title: "Три рамки: запись, ожидание, длинная страница",
  wide: true,
  content: (
    <div className="kit-grid kit-frames">
      <Phone>
        <TakeFrame
          hue="retell"
          bar={bar("TakeFrame")}
          head={<h2 className="sv-heading">Почему мы досматриваем скучный фильм?</h2>}
          clock={<p className="sv-number">0:37</p>}
          action={action("Готово")}
        >
          <TakeText label="Хороший пример">{TEXT}</TakeText>
        </TakeFrame>
      </Phone>
      <Phone>
        <WaitFrame
          bar={bar("WaitFrame")}
          art={BIRD}
          title="Разбор не получился"
          text="Запись на месте, её можно отправить ещё раз."
          action={action("Повторить")}
        />
      </Phone>
      <Phone>
        <WaitFrame
          compact
          bar={bar("WaitFrame compact")}
          art={BIRD}
          title="Разбираем запись"
          text="Считаем слова-паразиты и темп"
        >
          <Card>{TEXT}</Card>
        </WaitFrame>
      </Phone>
      <Phone>
        <DetailFrame
          bar={<FrameBar leave="back" />}
          title="DetailFrame"
          lead="Страница уходит под кнопку."
          art={BIRD}
          action={action("Дальше")}
        >
          <DetailChapter title="Ваша запись">
            <Card>{TEXT}</Card>
          </DetailChapter>
        </DetailFrame>
      </Phone>
    </div>
  ),
} satisfies KitSection;
