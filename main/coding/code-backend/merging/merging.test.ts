/*
 * Covers the merging helpers together: partial answers from several sources, paging with buffers
 * and cursors, merged streams and the one-time session report. The stream tests use real timers,
 * so stopping a silent stream takes up to the bounded stop wait.
 */
import { setTimeout as sleep } from "node:timers/promises"
import { expect, it, vi } from "vitest"
import { FirstLocalSessionList } from "./FirstLocalSessionList.ts"
import {
  createMergedListCursorStore,
  ensureUniqueItemIds,
  fetchNextCandidates
} from "./mergedLists.ts"
import { endingStreamOnReturn, mergeAsyncIterables } from "./mergedStreams.ts"
import { readAvailableSources } from "./readAvailableSources.ts"

const fails = async () => {
  throw new Error("Away")
}

it("answers from whoever is there", async () => {
  const onPartialFailure = vi.fn()
  const local = { source: "local", read: async () => 1 }
  const cloud = { source: "cloud", read: fails }
  const answers = await readAvailableSources<number>({ onPartialFailure, sources: [cloud, local] })
  expect(answers).toEqual([{ source: "local", value: 1 }])
  expect(onPartialFailure.mock.calls).toEqual([["cloud", new Error("Away")]])
  await expect(readAvailableSources({ onPartialFailure, sources: [cloud] })).rejects.toThrow("Away")
  // Still the one call from before: when no source answers, the error is thrown and not also
  // reported as partial.
  expect(onPartialFailure).toHaveBeenCalledTimes(1)
})

it("reads each source on until there is enough, and one that failed from its old place", async () => {
  const asked: unknown[] = []
  let isAway = true
  const sources = [
    {
      source: "cloud",
      query: async (page: { readonly cursor?: string; readonly limit: number }) => {
        asked.push(["cloud", page.cursor])
        // Fails just when asked with a cursor, which is how the cloud source starts here.
        if (page.cursor && isAway) throw new Error("Away")
        return { items: ["c"], nextCursor: page.cursor ? null : "2" }
      }
    },
    {
      source: "local",
      query: async () => {
        asked.push(["local"])
        // No next cursor means that this source has ended after one page.
        return { items: ["l1", "l2"] }
      }
    }
  ]
  // The cloud source resumes at "1" with one item left over. The local one has no cursor at all,
  // which means not begun, whereas null would mean finished.
  const state = {
    sourceStates: [{ nextCursor: "1", bufferedItems: ["c0"] }, { bufferedItems: [] }]
  }
  const options = {
    countUnits: (items: readonly string[]) => items.length,
    limit: 2,
    onPartialFailure: () => {},
    sources,
    state
  }
  // The cloud has one item and needs two, so it asks for more and fails. Its buffered "c0" is held
  // back as well, since a failed source contributes nothing to this round.
  expect(await fetchNextCandidates(options)).toEqual(["l1", "l2"])
  expect(state.sourceStates[0]).toEqual({ nextCursor: "1", bufferedItems: ["c0"] })
  isAway = false
  // Now "c0" and "c" fill the cloud's limit. The local items come from the buffer, because
  // fetching leaves candidates there, so the local source isn't asked a second time.
  expect(await fetchNextCandidates(options)).toEqual(["c0", "c", "l1", "l2"])
  expect(asked).toEqual([["cloud", "1"], ["local"], ["cloud", "1"]])
})

it("forgets the oldest cursor, and makes none for a list that has ended", () => {
  const store = createMergedListCursorStore<string>("list", 2)
  const state = { sourceStates: [{ nextCursor: "a", bufferedItems: [] }] }
  // Room for two: the third set pushes out the first cursor, while the other two still find the
  // state.
  const cursors = [1, 2, 3].map(() => store.set(state))
  expect(cursors.map((cursor) => store.get(cursor))).toEqual([null, state, state])
  // Neither a further page nor a buffered item is left, so there is nothing for a cursor to point
  // to.
  expect(store.set({ sourceStates: [{ nextCursor: null, bufferedItems: [] }] })).toBeNull()
  expect(store.get(undefined)).toBeNull()
})

it("refuses a list in which two sources claim one thing", () => {
  const items = [{ id: "a" }, { id: "a" }]
  expect(() => ensureUniqueItemIds(items, ({ id }) => id)).toThrow(
    "Merged list item a appears more than once."
  )
})

async function* count(to: number) {
  for (let value = 1; value <= to; value++) {
    await sleep(1)
    yield value
  }
}
/** Its next event never comes. */
async function* silence(): AsyncGenerator<number> {
  await new Promise(() => {})
  yield 0
}

it("merges streams as their values come, and lets go of one that never speaks", async () => {
  const values: number[] = []
  // The stream that ends without a value must not end the merged one.
  for await (const value of mergeAsyncIterables(count(0), count(3))) values.push(value)
  expect(values).toEqual([1, 2, 3])

  const merged = mergeAsyncIterables(silence(), count(3))
  expect(await merged.next()).toEqual({ done: false, value: 1 })
  // The silent generator can't act on its return while its first step is pending, so this settles
  // only because the wait for stops is bounded.
  expect(await merged.return()).toEqual({ done: true, value: undefined })
  const failing = mergeAsyncIterables(
    silence(),
    (async function* () {
      yield await fails()
    })()
  )
  // The error arrives although the other stream is still pending, after the same bounded wait.
  await expect(failing.next()).rejects.toThrow("Away")
})

it("tells a stream's producer that its reader has gone", async () => {
  const end = new AbortController()
  async function* untilAborted() {
    yield 1
    await new Promise((_, reject) =>
      end.signal.addEventListener("abort", () => reject(new Error("Cut")))
    )
  }
  const stream = endingStreamOnReturn(untilAborted(), end)
  expect(await stream.next()).toEqual({ done: false, value: 1 })
  // Asked before the return and left pending. Aborting makes the producer throw "Cut", which the
  // wrapper turns into a plain end because the signal is aborted.
  const next = stream.next()
  await stream.return!()
  expect(await next).toEqual({ done: true, value: undefined })
})

it("reports only the first list that has sessions of this machine", () => {
  const list = new FirstLocalSessionList({ launchContext: () => ({ window_shown_ms: 9 }) })
  const answer = { localSessionCount: 2, appServerStarting: true, durationMs: 3.4 }
  // Comes first to show that an empty list leaves the turn for the next one.
  expect(list.take({ ...answer, localSessionCount: 0 })).toBeNull()
  expect(list.take(answer)).toMatchObject({
    window_shown_ms: 9,
    is_app_server_starting: true,
    list_duration_ms: 3,
    local_session_count: 2
  })
  expect(list.take(answer)).toBeNull()
})
