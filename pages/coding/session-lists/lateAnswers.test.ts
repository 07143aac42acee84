/*
 * Checks what is shown when a notification and a service answer overlap. Each test gets its own
 * query client and notification taker, starts a read or mutation whose promise it holds open,
 * tells of changes, and then compares the cached records. The first two cover list reads, where
 * changes are applied at once and replayed after the answer. The last covers a mutation, whose
 * answer is older than what was told in the meantime.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys, type CodeProcedures } from "../../service/code-procedures/index.ts"
import { aList, aSession, cacheList } from "../session-records/caches/examples/aSession.ts"
import {
  getSessionByIdData,
  getSessionsListCache,
  getSessionsListInput
} from "../session-records/index.ts"
import { SessionChanges } from "./actions/SessionChanges.ts"
import { createNotificationTaker } from "./lists/createNotificationTaker.ts"

const working = aSession({ id: "a", status: "active", title: "Old", isUnseen: true })
const asking = { ...working, status: "blocked", waitKind: "question" } as const

/** The service tells of sessions while one of its answers is on the way. */
function aLateAnswer<Answer>() {
  const queryClient = new QueryClient()
  const { take, stop } = createNotificationTaker(queryClient)
  const tell = (type: "session_updated" | "session_deleted", data: CodeSession) =>
    take({ type, id: "n", timestamp: 0, data })
  // Undefined until the list of project "p" has been cached.
  const listed = () =>
    getSessionsListCache(queryClient, "p", "all")?.pages.flatMap(({ items }) => items)
  return { queryClient, tell, stop, listed, ...Promise.withResolvers<Answer>() }
}

it("shows what was told while a list was read", async () => {
  const { queryClient, tell, stop, listed, promise, resolve } = aLateAnswer<unknown>()
  const gone = aSession({ id: "b" })
  cacheList(queryClient, aList([working, gone]))
  // The read must be under way before anything is told, since the taker remembers notifications
  // only while a session query is fetching.
  const reading = queryClient.fetchQuery({
    queryKey: codeTrpcKeys.sessions.list.infiniteQueryKey(getSessionsListInput("p", "all")),
    queryFn: () => promise
  })
  tell("session_updated", asking)
  tell("session_deleted", gone)
  tell("session_updated", aSession({ id: "c" }))
  // The answer still has the old "a" and the deleted "b", and lacks "c". Without the replay it
  // would undo all three changes.
  resolve(structuredClone(aList([working, gone])))
  await reading
  expect(listed()?.map(({ id }) => id)).toEqual(["c", "a"])
  expect(listed()?.[1]).toEqual(asking)
  stop()
})

it("tells the next account nothing of what was told before", async () => {
  const { queryClient, tell, stop, listed, promise } = aLateAnswer<unknown>()
  const queryKey = codeTrpcKeys.sessions.list.infiniteQueryKey(getSessionsListInput("p", "all"))
  // The held promise never settles by itself. Dropping the query with clear() may reject the read,
  // which must not fail the test.
  queryClient.fetchQuery({ queryKey, queryFn: () => promise }).catch(() => {})
  tell("session_updated", working)
  queryClient.clear()
  // A replay left over from the first read would put "a" into this empty list.
  await queryClient.fetchQuery({ queryKey, queryFn: () => aList([]) })
  expect(listed()).toEqual([])
  stop()
})

it("takes from an answer only what was asked for, when more was told meanwhile", async () => {
  const { queryClient, tell, stop, listed, promise, resolve } = aLateAnswer<CodeSession>()
  cacheList(queryClient, aList([working]))
  const setSeen = { mutationOptions: () => ({ mutationFn: () => promise }) }
  const procedures = { sessions: { setSeen } } as unknown as CodeProcedures
  const refused: string[] = []
  const changes = new SessionChanges(procedures, queryClient, (change) => refused.push(change))
  const seeing = changes.see(working)
  tell("session_updated", { ...asking, title: "New" })
  // This answer has the old title and status. Only isUnseen may be taken from it, so "New" and
  // "blocked" stay.
  resolve({ ...working, isUnseen: false })
  await seeing
  const shown = { ...asking, title: "New", isUnseen: false }
  expect([listed(), getSessionByIdData(queryClient, "a")]).toEqual([[shown], shown])
  stop()
})
