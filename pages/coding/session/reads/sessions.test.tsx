/*
 * Checks which reads the loader of a session page starts, for a new, a cached, an optimistic and
 * an empty session, and with the feature off. Fake query options note their name when they are
 * fetched.
 */
import { expect, it } from "vitest"
import type { AppSettings } from "../../../service/account/index.ts"
import { aRouteContext } from "../../../service/routes/examples/aRouteContext.ts"
import { getOptimisticSessionId } from "../../session-records/index.ts"
import { loadSessionPage } from "./loadSessionPage.ts"

it.each<{
  when: string
  sessionId?: string
  off?: readonly (keyof AppSettings)[]
  isCached?: boolean
  reads: readonly string[]
}>([
  { when: "opened for the first time", reads: ["session", "messages"] },
  { when: "its messages are there", isCached: true, reads: ["session"] },
  { when: "made by this page", sessionId: getOptimisticSessionId("k"), reads: [] },
  { when: "without an id", sessionId: "", reads: [] },
  { when: "code is switched off", off: ["oskaCodeWebEnabled"], reads: [] }
])("a session, $when: reads $reads", async ({ sessionId = "s", off, isCached, reads }) => {
  // The settings named in "off" are switched off in this context.
  const { context } = aRouteContext({}, off)
  const read: string[] = []
  const options = (name: string) => () => ({
    queryKey: [name],
    queryFn: async () => read.push(name),
    initialPageParam: null,
    getNextPageParam: () => null
  })
  const codeProcedures = {
    sessions: {
      byId: { queryOptions: options("session") },
      messages: { infiniteQueryOptions: options("messages") }
    }
  }
  // The key equals that of the fake messages query, so the loader finds data there and leaves that
  // read out.
  if (isCached) context.queryClient.setQueryData(["messages"], { pages: [], pageParams: [] })
  loadSessionPage({ ...context, codeProcedures: codeProcedures as never }, sessionId)
  // The loader returns before its prefetches are done. A timer lets the pending promises run
  // first.
  await new Promise((resolve) => setTimeout(resolve))
  expect(read).toEqual(reads)
})
