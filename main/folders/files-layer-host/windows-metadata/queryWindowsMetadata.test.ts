/*
 * Checks how paths are split into batches and how replies are accepted, without starting a
 * process. Each fake process puts its prepared replies into a queue and then ends it with an exit,
 * as a real one would when it stops. The recorded queries show how many processes were asked, and
 * for what.
 */
import { it } from "@effect/vitest"
import { Cause, Effect, Queue } from "effect"
import { expect } from "vitest"
import { type UtilityProcessFailure, UtilityProcessExited } from "../../../work/jobs/index.ts"
import {
  captureWindowsFoldersInProcess,
  checkWindowsDataInProcess,
  type ForkMetadataProcess,
  type WindowsMetadataQuery,
  type WindowsMetadataReply
} from "./queryWindowsMetadata.ts"

/** Processes that say what they are told to, and end. */
function forkOf(answer: (query: WindowsMetadataQuery) => readonly WindowsMetadataReply[]) {
  // Shared by all calls of one fork, so its length is the number of processes asked so far.
  const queries: WindowsMetadataQuery[] = []
  const fork: ForkMetadataProcess<never> = Effect.fnUntraced(function* (query) {
    queries.push(query)
    const replies = yield* Queue.unbounded<unknown, UtilityProcessFailure>()
    for (const reply of answer(query)) Queue.offerUnsafe(replies, reply)
    // Replies that are already queued are still taken before this failure. It keeps a test from
    // waiting forever when no reply is accepted.
    Queue.failCauseUnsafe(replies, Cause.fail(new UtilityProcessExited({ code: 0 })))
    return replies
  })
  return { fork, queries }
}

const namesOf = (query: WindowsMetadataQuery) => ("paths" in query ? query.paths : [])
/**
 * A reply counts only if it has one item for each path of its batch, hence a null for each.
 */
const captureNothing = (query: WindowsMetadataQuery): readonly WindowsMetadataReply[] => [
  { kind: "windows_folders_captured", folders: namesOf(query).map(() => null) }
]

it.effect("captures folders batch by batch, and asks for none, too", () =>
  Effect.gen(function* () {
    // With 256 paths to a batch, 600 make three: 256, 256 and 88.
    const paths = Array.from({ length: 600 }, (_, index) => `C:\\${index}`)
    const { fork, queries } = forkOf(captureNothing)
    expect(yield* captureWindowsFoldersInProcess(paths, fork)).toHaveLength(600)
    expect(queries.flatMap(namesOf)).toEqual(paths)
    const empty = forkOf(captureNothing)
    expect(yield* captureWindowsFoldersInProcess([], empty.fork)).toEqual([])
    expect(empty.queries).toHaveLength(1)
  })
)

it.effect.each([
  {
    when: "it answers for too few folders",
    reply: { kind: "windows_folders_captured", folders: [] } as const,
    error: { reason: "process_exited", code: undefined }
  },
  {
    when: "the drive can't be captured",
    reply: { kind: "windows_query_failed", reason: "unsupported_source" } as const,
    error: { reason: "unsupported_source", code: "unsupported_source" }
  }
])("fails when $when", ({ reply, error }) =>
  Effect.gen(function* () {
    // The empty list is passed over, being one short, and the next take meets the exit. The
    // failure reply ends the wait at once and keeps its own reason.
    const { fork } = forkOf(() => [reply])
    const failure = yield* Effect.flip(captureWindowsFoldersInProcess(["C:\\a"], fork))
    expect(failure).toMatchObject(error)
  })
)

it.effect("asks for each path once, and no further than the first that is protected", () =>
  Effect.gen(function* () {
    const { fork, queries } = forkOf((query) => [
      {
        kind: "windows_data_checked",
        protection: namesOf(query).includes("C:\\0") ? "protected" : "clear"
      }
    ])
    // The remainder gives 300 different paths, each twice. Without duplicates they make batches of
    // 256 and 44, and C:\0 is in the first, so the second is never sent.
    const paths = Array.from({ length: 600 }, (_, index) => `C:\\${index % 300}`)
    const check = { dataFolder: "C:\\data", expectedRoots: [], fork }
    expect(yield* checkWindowsDataInProcess({ ...check, paths })).toBe("protected")
    expect(queries).toHaveLength(1)
    // These are the 299 paths other than C:\0, so both batches have to be asked before the answer
    // is clear.
    expect(yield* checkWindowsDataInProcess({ ...check, paths: paths.slice(1, 300) })).toBe("clear")
    expect(queries.flatMap(namesOf)).toHaveLength(256 + 299)
  })
)
