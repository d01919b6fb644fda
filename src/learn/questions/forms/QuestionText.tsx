import { classNames } from "../../../ui/class-names";
import { MarkdownLite } from "../../MarkdownLite";
import "./QuestionForm.css";

/** Beyond this many characters a title would fill a small phone. */
const LONG_TEXT = 72;

export const QuestionText = ({ text }: { text: string }) => (
  <MarkdownLite
    text={text}
    fallback="Вопрос"
    className={classNames("markdown-lite sv-question__text", text.length > LONG_TEXT && "is-long")}
  />
);
