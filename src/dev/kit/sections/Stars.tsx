/*
 * Shows the star rating input three ways: one keeps its score in local state, starting from 0, and
 * two hold fixed values, disabled and read-only.
 */
import { useState } from "react";
import { StarRatingInput } from "../../../ui/kit/StarRatingInput";
import type { KitSection } from "../kit-section";

function Rating() {
  const [score, setScore] = useState(0);
  return <StarRatingInput value={score} onChange={setScore} />;
}

export default {
  group: "Ввод",
  title: "Оценка",
  content: (
    <>
      <Rating />
      <StarRatingInput value={3} disabled />
      <StarRatingInput value={4} readOnly size={24} />
    </>
  ),
} satisfies KitSection;
