import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { PracticeScreenHead } from "../../framework/head/PracticeScreenHead";
import { quotaState } from "../../framework/quota";
import { spinUsageLine } from "../entry/usage-line";
import type { ImpromptuScreenModel } from "../screen/use-screen";

const ABOUT = {
  game: "Говорите на случайную тему — за одну минуту раскройте её тезисно. Ежедневная практика позволит развить свою эрудицию.",
  practice: "Выберите конкретную тему, подготовьте мысль и повторяйте её в удобном темпе.",
};

/** The trainer's name in the classic layout, and before a round what it is about. */
export function ClassicHead({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, showHelp, showInlineBack, session, isEntry } = screen;
  const { accessToken, experience } = props;
  const { counter } = session.spin;
  const isDrawn = session.state.phase === "drawn";
  return (
    <>
      <PracticeScreenHead
        modeId="trainer"
        accessToken={accessToken}
        showHelp={showHelp}
        quotaChip={isEntry && !isDrawn && counter ? quotaState("spin", counter) : null}
        meta={isDrawn && spinUsageLine(session)}
        description={isEntry ? ABOUT[experience] : ""}
        showInlineBack={showInlineBack}
        onBack={session.leaveTrainer}
      />
      <TrainerFirstHint accessToken={accessToken} trainer="trainer" suppressed={!isEntry} />
    </>
  );
}
