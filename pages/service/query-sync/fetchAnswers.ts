import type { FetchAnswer } from "#shared/desktop/query-sync/rpc.ts"

/** Tells one value of the main process from another. */
type FetchStamp = Pick<FetchAnswer, "generation" | "updatedAt">

/** Which values of the main process the page's last fetches brought, until somebody asks. */
export interface FetchAnswers {
  readonly record: (path: string, input: string, answer: FetchStamp) => void
  readonly take: (path: string, input: string) => FetchStamp | undefined
}

export function makeFetchAnswers(): FetchAnswers {
  const stamps = new Map<string, FetchStamp>()
  return {
    record(path, input, { generation, updatedAt }) {
      const id = `${path}\n${input}`
      const known = stamps.get(id)
      const isNewer =
        !known ||
        generation > known.generation ||
        (generation === known.generation && updatedAt > known.updatedAt)
      if (isNewer) stamps.set(id, { generation, updatedAt })
    },
    take(path, input) {
      const id = `${path}\n${input}`
      const stamp = stamps.get(id)
      stamps.delete(id)
      return stamp
    }
  }
}
