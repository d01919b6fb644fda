import type { ImpromptuScreenModel } from "../screen/use-screen";
import { TopicWheel } from "./TopicWheel";
import "./TopicWindow.css";

/** The longer a title, the smaller it is set. */
function titleSize({ length }: string): string {
  if (length > 80) return "is-xl";
  if (length > 56) return "is-long";
  return length > 38 ? "is-mid" : "";
}

/** In the usual size it would stand out of the window. */
const LONG_WORD = /[а-яё]{12}/i;

/** What the machine's second window shows. */
export function TopicWindow({ screen }: { screen: ImpromptuScreenModel }) {
  const { isSpinning, session } = screen;
  const { topic } = session.state;
  if (isSpinning) return <TopicWheel spin={session.spin} />;
  if (!topic) return <span className="sv-topic-window is-closed">?</span>;
  const { title } = topic;
  const longWord = LONG_WORD.test(title) ? " has-long-word" : "";
  return <span className={`sv-topic-window ${titleSize(title)}${longWord}`}>{title}</span>;
}
