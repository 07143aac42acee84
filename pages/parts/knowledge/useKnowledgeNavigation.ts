import { useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import {
  buildFileNavigation,
  type FileNavigation,
  type FileNavigationEntry
} from "./fileNavigation.ts"

const staleTime = 15_000

/** All that the user may read of the knowledge. Null until it is there. */
export function useKnowledgeNavigation({
  isEnabled
}: {
  readonly isEnabled: boolean
}): FileNavigation | null {
  const { data } = useQuery(
    procedureUtils.knowledgeBase.listReaderEntries.queryOptions(undefined, {
      enabled: isEnabled,
      staleTime
    }),
    queryClient
  )
  return data ? buildKnowledgeNavigation(data.entries) : null
}

const known = new WeakMap<readonly FileNavigationEntry[], FileNavigation | null>()

/** Several parts of a page want the tree of the same answer: it is made once. */
function buildKnowledgeNavigation(entries: readonly FileNavigationEntry[]): FileNavigation | null {
  const navigation = known.get(entries)
  if (navigation !== undefined) return navigation
  const built = buildFileNavigation(entries)
  known.set(entries, built)
  return built
}
