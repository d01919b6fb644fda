// The oldest phones know these two, but TypeScript offers them only together with newer calls.
interface ReadonlyArray<T> {
  findLast<Found extends T>(test: (item: T, index: number) => item is Found): Found | undefined;
  findLast(test: (item: T, index: number) => unknown): T | undefined;
  findLastIndex(test: (item: T, index: number) => unknown): number;
}

interface Array<T> extends Pick<ReadonlyArray<T>, "findLast" | "findLastIndex"> {}
