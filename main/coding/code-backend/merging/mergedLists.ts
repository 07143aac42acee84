import { TRPCError } from "@trpc/server"
import { readAvailableSources } from "./readAvailableSources.ts"

/** How far one source of a merged list was read. */
export interface SourceCursorState<Item> {
  /** Absent before the first page, null after the last one. */
  readonly nextCursor?: string | null | undefined
  /** Read, and not yet handed out. */
  readonly bufferedItems: readonly Item[]
}

/** By the place of the source. One without a state takes no further part. */
export interface MergedListState<Item> {
  readonly sourceStates: (SourceCursorState<Item> | undefined)[]
}

export interface PageQuery {
  readonly cursor?: string
  readonly limit: number
  /** Settles once the list has something to show without this page. */
  readonly others: Promise<unknown>
}

export interface PagedSource<Item> {
  readonly source: string
  readonly query: (page: PageQuery) => Promise<{
    readonly items: readonly Item[]
    readonly nextCursor?: string | null | undefined
  }>
}

/** Keeps where merged lists go on. The oldest are forgotten, and their readers begin again. */
export function createMergedListCursorStore<Item>(cursorPrefix: string, maxStoredCursors: number) {
  const states = new Map<string, MergedListState<Item>>()
  let next = 0
  return {
    get: (cursor: string | null | undefined): MergedListState<Item> | null =>
      (cursor && states.get(cursor)) || null,
    set(state: MergedListState<Item>): string | null {
      if (!hasNextPage(state)) return null
      const cursor = `${cursorPrefix}:${next++}`
      states.set(cursor, state)
      for (const oldest of states.keys()) {
        if (states.size <= maxStoredCursors) break
        states.delete(oldest)
      }
      return cursor
    }
  }
}

const hasNextPage = ({ sourceStates }: MergedListState<unknown>): boolean =>
  sourceStates.some(
    (state) => state && (state.nextCursor !== null || state.bufferedItems.length > 0)
  )

interface CandidateOptions<Item> {
  /** How much of a page the items fill. */
  readonly countUnits: (items: readonly Item[]) => number
  readonly limit: number
}

/** Reads on in each source until it has enough for a page. What fails is read from the same place next time. */
export async function fetchNextCandidates<Item>({
  onPartialFailure,
  sources,
  state,
  ...options
}: CandidateOptions<Item> & {
  readonly onPartialFailure: (source: string, failure: unknown) => void
  readonly sources: readonly PagedSource<Item>[]
  readonly state: MergedListState<Item>
}): Promise<Item[]> {
  const hasItems = Promise.withResolvers<void>()
  if (state.sourceStates.some((source) => source && source.bufferedItems.length > 0)) {
    hasItems.resolve()
  }
  const answers = await readAvailableSources({
    onPartialFailure,
    sources: sources.flatMap((source, place) => {
      const sourceState = state.sourceStates[place]
      if (!sourceState) return []
      const read = async () => {
        const others = hasItems.promise
        const fetched = await fetchSourceCandidates({ ...options, source, sourceState, others })
        if (fetched.candidates.length > 0) hasItems.resolve()
        return { ...fetched, place }
      }
      return [{ source: source.source, read }]
    })
  })
  for (const { value } of answers) state.sourceStates[value.place] = value.sourceState
  return answers.flatMap(({ value }) => value.candidates)
}

export async function fetchSourceCandidates<Item>({
  countUnits,
  limit,
  source,
  sourceState,
  others
}: CandidateOptions<Item> & {
  readonly others: Promise<unknown>
  readonly source: PagedSource<Item>
  readonly sourceState: SourceCursorState<Item>
}): Promise<{
  readonly candidates: readonly Item[]
  readonly sourceState: SourceCursorState<Item>
}> {
  const candidates = [...sourceState.bufferedItems]
  let { nextCursor } = sourceState
  while (nextCursor !== null && countUnits(candidates) < limit) {
    const page = await source.query({ ...(nextCursor && { cursor: nextCursor }), limit, others })
    candidates.push(...page.items)
    // A page that names itself as the next one would never end.
    nextCursor = page.nextCursor === nextCursor ? null : (page.nextCursor ?? null)
  }
  return { candidates, sourceState: { nextCursor, bufferedItems: candidates } }
}

/** Two sources that claim one thing can't be merged. */
export function ensureUniqueItemIds<Item>(
  items: readonly Item[],
  getId: (item: Item) => string
): void {
  const seen = new Set<string>()
  for (const item of items) {
    const id = getId(item)
    if (seen.has(id)) {
      const message = `Merged list item ${id} appears more than once.`
      throw new TRPCError({ code: "CONFLICT", message })
    }
    seen.add(id)
  }
}
