/** When one of somebody's courses is taught. */
export interface CohortRange {
  courseId: string;
  title: string;
  cohortNumber: number | null;
  startsAt: string;
  endsAt: string;
}
