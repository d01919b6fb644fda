import type { WordOfDay } from "../../api/home";

export interface WordOfDayCardProps {
  word: WordOfDay | null;
  label: string;
  loading: boolean;
}

export function WordOfDayCard(_props: WordOfDayCardProps) {
  return null;
}
