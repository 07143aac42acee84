import type { Query, QueryClient } from "@tanstack/react-query"
import { toast } from "../../base/design-system/index.ts"
import { dropAnswersOnTheirWay } from "../query/index.ts"
import { resetSessionStores, stopAccountWork } from "./accountChange.ts"
import { whileRebuilding } from "./rebuilding.ts"
import { restartHistory } from "./restartHistory.ts"
import { endMove } from "./whileMoving.ts"

/** What somebody has just saved gets this long to arrive. */
const MUTATION_SETTLE_TIMEOUT_MS = 5000

export interface RebuildOptions {
  readonly timeoutMs?: number
  readonly signal?: AbortSignal
}

/** Makes the page forget one account and begin with the next. Meanwhile it shows neither. */
export function rebuildForAccount(
  queryClient: QueryClient,
  { timeoutMs = MUTATION_SETTLE_TIMEOUT_MS, signal }: RebuildOptions = {}
): Promise<void> {
  return whileRebuilding(async () => {
    stopAccountWork()
    await settleMutations(queryClient, timeoutMs)
    if (signal?.aborted) return
    dropLateWrites(queryClient)
    resetSessionStores()
    endMove()
    toast.dismiss()
    const refreshed = queryClient.resetQueries({ predicate: isAccountQuery })
    // Only now: what the new entry loads must not find the old account's copies.
    restartHistory()
    await refreshed
  })
}

async function settleMutations(queryClient: QueryClient, timeoutMs: number): Promise<void> {
  if (queryClient.isMutating() === 0) return
  const { promise, resolve } = Promise.withResolvers<void>()
  const timer = setTimeout(resolve, timeoutMs)
  const stop = queryClient.getMutationCache().subscribe(() => {
    if (queryClient.isMutating() === 0) resolve()
  })
  await promise
  clearTimeout(timer)
  stop()
}

/** From here on nothing that was begun for the old account can write into the new one's data. */
function dropLateWrites(queryClient: QueryClient): void {
  dropAnswersOnTheirWay()
  const mutations = queryClient.getMutationCache()
  for (const mutation of mutations.findAll({ status: "pending" })) mutation.setOptions({})
  mutations.clear()
}

/** How the service itself runs is the same for all its accounts. */
function isAccountQuery({ queryKey: [path] }: Query): boolean {
  return !(Array.isArray(path) && path[0] === "client")
}
