/*
 * Tests the loop helpers as plain functions, without rendering: a schedule goes from a loop to
 * form fields and from there to what is saved, refusals become kinds of error, and a cancelled
 * loop becomes text. The cache test fills a real QueryClient with three copies of one session,
 * then checks both their loops and which objects kept their identity.
 */
import { QueryClient } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import type { Loop } from "#shared/service/code/sessions.ts"
import { aList, aSession, cacheList } from "../session-records/caches/examples/aSession.ts"
import {
  getPinnedSessionsCache,
  getSessionByIdData,
  getSessionsListCache,
  setPinnedSessionsInfiniteData,
  setSessionByIdData
} from "../session-records/index.ts"
import texts from "./en.json" with { type: "json" }
import { formatLoopCancellationDetails } from "./LoopCancellationFeedback.tsx"
import { initialSchedule, readSchedule, type LoopFormSchedule } from "./loopForm.ts"
import { patchSessionLoops, withLoop, withoutLoop } from "./patchSessionLoops.ts"
import { saveErrorOf } from "./saveErrorOf.ts"

/**
 * An interval loop of 60 seconds. For a cron loop, `changes` has to set `intervalSeconds` to null
 * as well, or the default interval stays beside the rule.
 */
const aLoop = (changes: Partial<Loop> = {}): Loop => ({
  id: "l",
  prompt: "Look",
  intervalSeconds: 60,
  cron: null,
  nextFireAt: null,
  ...changes
})
const interval = (amount: string, unit: string) =>
  ({ kind: "interval", amount, unit }) as LoopFormSchedule

// 7200 seconds show as 2 hours, but 90 stay seconds, being no whole number of minutes. Without a
// loop the form begins at 10 minutes.
it.each([
  { loop: null, shown: interval("10", "minutes") },
  { loop: aLoop({ intervalSeconds: 90 }), shown: interval("90", "seconds") },
  { loop: aLoop({ intervalSeconds: 7200 }), shown: interval("2", "hours") },
  { loop: aLoop({ intervalSeconds: null }), shown: { kind: "cron", expression: "" } }
])("shows $loop as $shown", ({ loop, shown }) => expect(initialSchedule(loop)).toEqual(shown))

// A comma can be the decimal mark, so 1,5 hours is 1.5 × 3600 = 5400 seconds, while 1,000 is
// refused as it could mean two things. null stands for input that gives no schedule.
it.each<{ schedule: LoopFormSchedule; read: ReturnType<typeof readSchedule> }>([
  { schedule: interval("1", "minutes"), read: { intervalSeconds: 60, cron: null } },
  { schedule: interval("1,5", "hours"), read: { intervalSeconds: 5400, cron: null } },
  { schedule: interval("", "minutes"), read: null },
  { schedule: interval("1,000", "seconds"), read: null },
  { schedule: interval("0", "minutes"), read: null },
  { schedule: interval("99999999999", "minutes"), read: null },
  { schedule: interval("soon", "minutes"), read: null },
  {
    schedule: { kind: "cron", expression: " 0 9 * * * " },
    read: { intervalSeconds: null, cron: "0 9 * * *" }
  },
  { schedule: { kind: "cron", expression: " " }, read: null }
])("reads $schedule as $read", ({ schedule, read }) => expect(readSchedule(schedule)).toEqual(read))

/**
 * Without `message` the code doubles as the message, which is how the table below makes a bad
 * request that has nothing to tell.
 */
const refusal = (code: string, reason?: string, message = code) =>
  TRPCClientError.from({ error: { code: -1, message, data: { code, reason } } } as never)

// Neighbouring rows differ in one thing, to show what decides: the reason, `isEdit` or the
// message. A bare code or a JSON list of issues is not fit to be shown, so both end as failed.
it.each([
  { error: refusal("CONFLICT"), isEdit: false, kind: "conflict" },
  { error: refusal("CONFLICT", "session_busy"), isEdit: false, kind: "failed" },
  { error: refusal("NOT_FOUND", "loop_not_found"), isEdit: true, kind: "not_found" },
  { error: refusal("NOT_FOUND", "loop_not_found"), isEdit: false, kind: "failed" },
  { error: refusal("BAD_REQUEST", undefined, "Too often"), isEdit: false, kind: "refused" },
  { error: refusal("BAD_REQUEST"), isEdit: false, kind: "failed" },
  { error: refusal("BAD_REQUEST", undefined, '[{"code":"custom"}]'), isEdit: true, kind: "failed" }
])("takes $error.data as $kind (edited: $isEdit)", ({ error, isEdit, kind }) =>
  expect(saveErrorOf(error, isEdit).kind).toBe(kind)
)

it("changes the loops of one session wherever it shows, and nothing else", () => {
  const queryClient = new QueryClient()
  const session = aSession({ loops: [aLoop()] })
  const other = aSession({ id: "other", loops: [aLoop()] })
  cacheList(queryClient, aList([other], [session]))
  setSessionByIdData(queryClient, session, session)
  setPinnedSessionsInfiniteData(queryClient, aList([session]))
  // A function, so that each call reads the three places anew after a patch.
  const copies = () => [
    getSessionByIdData(queryClient, "s")?.loops,
    getSessionsListCache(queryClient, "p", "all")?.pages[1]?.items[0]?.loops,
    getPinnedSessionsCache(queryClient)?.pages[0]?.items[0]?.loops
  ]
  // `slower` has the id of the loop already there and takes its place; `second` has a new id and
  // goes last.
  const [slower, second] = [aLoop({ intervalSeconds: 600 }), aLoop({ id: "second" })]
  const both = [slower, second]
  patchSessionLoops(queryClient, session, (loops) => withLoop(loops, slower))
  patchSessionLoops(queryClient, session, (loops) => withLoop(loops, second))
  expect(copies()).toEqual([both, both, both])
  // The other session has a loop with the same id, yet must stay the very same object.
  expect(getSessionsListCache(queryClient, "p", "all")?.pages[0]?.items[0]).toBe(other)

  // No loop is called "gone", so `withoutLoop` gives null and the whole list has to keep its
  // identity.
  const before = getSessionsListCache(queryClient, "p", "all")
  patchSessionLoops(queryClient, session, (loops) => withoutLoop(loops, "gone"))
  expect(getSessionsListCache(queryClient, "p", "all")).toBe(before)
  patchSessionLoops(queryClient, session, (loops) => withoutLoop(loops, "l"))
  expect(copies()).toEqual([[second], [second], [second]])
  // A list that was not in the cache must not come into being through a patch.
  expect(getSessionsListCache(queryClient, "p", "active")).toBeUndefined()
})

it("tells of a cancelled loop what it was", () => {
  const t = createTranslator({ locale: "en", messages: texts, namespace: "Code" })
  const details = (loop: Loop) => formatLoopCancellationDetails(loop, t, "en")
  // Later lines of the prompt are indented by two spaces, which sets them apart from the schedule
  // and the id below.
  expect(details(aLoop({ prompt: "Look\nat\nit" }))).toBe("Look\n  at\n  it\nEvery 1 minute\nl")
  expect(details(aLoop({ intervalSeconds: null, cron: "0 9 * * *" }))).toContain(
    "By the rule 0 9 * * *"
  )
})
