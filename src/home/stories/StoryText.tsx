import { Fragment } from "react";
import { BoundText } from "../../ui/kit/BoundText";
import { useBrandArt } from "../../ui/switches/switches";

/** Stands for the picture until the text is drawn. */
const SPARK = "\uE000";

/** Older texts speak of AI with a robot. With our own pictures it is the analysis, and its spark. */
const REWRITTEN = [
  ["🤖 AI поможет", `${SPARK}Разбор поможет`],
  ["🤖 AI-разборы", `${SPARK}разборы`],
  ["подсказки 🤖 AI", `подсказки ${SPARK}разбора`],
  ["Подключайте 🤖 AI", `Подключайте ${SPARK}разбор`],
  ["с 🤖 AI", `с ${SPARK}разбором`],
  ["🤖 AI", `${SPARK}разбор`],
] as const;

export function StoryText({ text }: { text: string }) {
  if (!useBrandArt() || !text.includes("🤖")) return <BoundText text={text} />;
  const parts = REWRITTEN.reduce((line, [old, now]) => line.replaceAll(old, now), text).split(
    SPARK,
  );
  return parts.map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of one text stay in their places
    <Fragment key={index}>
      {index > 0 && (
        <img
          className="sv-story__spark"
          src="/intro/analysis-spark.webp"
          alt=""
          width={24}
          height={24}
          draggable={false}
        />
      )}
      <BoundText text={part} />
    </Fragment>
  ));
}
