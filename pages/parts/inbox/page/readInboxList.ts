import { toGroupsOf, type InboxGroupOf } from "../model/groups.ts"
import type { InboxProblem, InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import type { ListView } from "./shownInbox.ts"

export interface InboxList {
  readonly entries: readonly InboxShellEntry[]
  /** Those that the view lets through. */
  readonly groups: readonly InboxGroupOf<InboxShellEntry>[]
  readonly isLoading: boolean
  readonly problems: readonly (InboxProblem & { readonly sourceId: string })[]
  /** Nothing is said to be missing, so that an empty list means what it says. */
  readonly isWhole: boolean
}

/** Joins what the sources have. One that fails leaves the others as they are. */
export function readInboxList(
  sources: readonly InboxSource[],
  { words, ownerKey }: ListView,
  now: number
): InboxList {
  const entries = sources.flatMap((source) => source.entries)
  const own = ownerKey === null ? entries : entries.filter((one) => one.ownerKey === ownerKey)
  const groups = toGroupsOf(own, (entry) => entry, { words, now })
  const problems = sources.flatMap(({ id, state }) => {
    if (state.kind === "loading") return []
    const problem = state.kind === "failed" ? state : state.missing
    return problem ? [{ ...problem, sourceId: id }] : []
  })
  const isLoading = sources.some(({ state }) => state.kind === "loading")
  return { entries, groups, isLoading, problems, isWhole: !isLoading && problems.length === 0 }
}
