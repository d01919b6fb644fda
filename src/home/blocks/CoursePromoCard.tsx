import type { HomeLayoutBlock } from "../../api/home";

export interface CoursePromoCardProps {
  widget: HomeLayoutBlock;
  accessToken: string;
  onOpenCourse: (courseId: string) => void;
}

export function CoursePromoCard(_props: CoursePromoCardProps) {
  return null;
}
