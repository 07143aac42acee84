import { Data, Effect, Queue, type Scope } from "effect"
import { join } from "node:path"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { build, type DesktopApp } from "../../../base/app/index.ts"
import { runUtilityProcessJob, type UtilityProcessFailure } from "../../../work/jobs/index.ts"
import type { WindowsSystemLocations } from "../../folder-rules/index.ts"

/** The native code for Windows lies beside the main process's own script. */
const WINDOWS_NATIVE_ADDON = "windows-native.node"

/** One message takes so many paths, and the process is gone again soon. */
const WINDOWS_METADATA_QUERY_MAX_PATHS = 256

export type WindowsMetadataQuery =
  | {
      readonly kind: "capture_windows_folders"
      readonly requestId: "capture"
      readonly paths: readonly string[]
      readonly [option: string]: unknown
    }
  | { readonly kind: "read_windows_locations"; readonly requestId: "locations" }
  | {
      readonly kind: "check_windows_data"
      readonly requestId: "data"
      readonly dataFolder: string
      readonly expectedRoots: readonly string[]
      readonly paths: readonly string[]
    }

export type WindowsMetadataReply =
  | {
      readonly kind: "windows_folders_captured"
      readonly folders: readonly (WindowsFolderDescriptor | null)[]
    }
  | { readonly kind: "windows_locations"; readonly locations: WindowsSystemLocations }
  | { readonly kind: "windows_data_checked"; readonly protection: "protected" | "clear" }
  | {
      readonly kind: "windows_query_failed"
      readonly reason: "query_failed" | "unsupported_source"
    }

export class WindowsMetadataQueryError extends Data.TaggedError("WindowsMetadataQueryError")<{
  readonly reason:
    | "fork_failed"
    | "query_failed"
    | "process_exited"
    | "send_failed"
    /** The folder lies on a drive that tells its entries apart by nothing. */
    | "unsupported_source"
}> {
  get code(): "unsupported_source" | undefined {
    return this.reason === "unsupported_source" ? this.reason : undefined
  }
}

/** Starts a process that gets the query. It ends with the scope. */
export type ForkMetadataProcess<Needs> = (
  query: WindowsMetadataQuery
) => Effect.Effect<
  Queue.Dequeue<unknown, UtilityProcessFailure>,
  UtilityProcessFailure,
  Needs | Scope.Scope
>

/** Only such a process loads the native code that knows Windows: a fault in it can't end the app. */
export const forkMetadataProcess: ForkMetadataProcess<DesktopApp> = (query) =>
  runUtilityProcessJob({
    entry: "windows-metadata",
    serviceName: "Oska Windows Metadata",
    args: [join(build.mainFolder, WINDOWS_NATIVE_ADDON)],
    input: query
  })

/** One descriptor for each path, in their order. Null for a folder that isn't there. */
export const captureWindowsFoldersInProcess = Effect.fnUntraced(function* <Needs>(
  paths: readonly string[],
  fork: ForkMetadataProcess<Needs>,
  options: Readonly<Record<string, unknown>> = {}
) {
  const captured: (WindowsFolderDescriptor | null)[] = []
  for (const batch of inBatches(paths)) {
    const query = {
      ...options,
      kind: "capture_windows_folders",
      requestId: "capture",
      paths: batch
    } as const
    const folders = yield* ask(fork, query, (reply) =>
      reply.kind === "windows_folders_captured" && reply.folders.length === batch.length
        ? reply.folders
        : null
    )
    captured.push(...folders)
  }
  return captured
})

export const readWindowsSystemLocations = ask(
  forkMetadataProcess,
  { kind: "read_windows_locations", requestId: "locations" },
  (reply) => (reply.kind === "windows_locations" ? reply.locations : null)
)

/** Whether any of the paths holds the app's own data. */
export const checkWindowsDataInProcess = Effect.fnUntraced(function* <Needs>({
  dataFolder,
  paths,
  expectedRoots,
  fork
}: {
  readonly dataFolder: string
  readonly paths: readonly string[]
  readonly expectedRoots: readonly string[]
  readonly fork: ForkMetadataProcess<Needs>
}) {
  for (const batch of inBatches([...new Set(paths)])) {
    const query = {
      kind: "check_windows_data",
      requestId: "data",
      dataFolder,
      expectedRoots,
      paths: batch
    } as const
    const protection = yield* ask(fork, query, (reply) =>
      reply.kind === "windows_data_checked" ? reply.protection : null
    )
    if (protection === "protected") return protection
  }
  return "clear"
})

/** Waits for the first reply that is one. */
function ask<Needs, Answer>(
  fork: ForkMetadataProcess<Needs>,
  query: WindowsMetadataQuery,
  accept: (reply: WindowsMetadataReply) => Answer | null
): Effect.Effect<Answer, WindowsMetadataQueryError, Exclude<Needs, Scope.Scope>> {
  return Effect.gen(function* () {
    const replies = yield* fork(query)
    for (;;) {
      const reply = (yield* Queue.take(replies)) as WindowsMetadataReply
      if (reply.kind === "windows_query_failed") return yield* new WindowsMetadataQueryError(reply)
      const answer = accept(reply)
      if (answer !== null) return answer
    }
  }).pipe(Effect.mapError(toQueryError), Effect.scoped)
}

function toQueryError(
  error: UtilityProcessFailure | WindowsMetadataQueryError
): WindowsMetadataQueryError {
  if (error instanceof WindowsMetadataQueryError) return error
  const failedAt = "failedAt" in error ? error.failedAt : "work"
  const reasons = { start: "fork_failed", input: "send_failed", work: "process_exited" } as const
  return new WindowsMetadataQueryError({ reason: reasons[failedAt] })
}

/** At least one: an empty list is asked, too. */
function inBatches(paths: readonly string[]): readonly (readonly string[])[] {
  const count = Math.max(1, Math.ceil(paths.length / WINDOWS_METADATA_QUERY_MAX_PATHS))
  return Array.from({ length: count }, (_, index) =>
    paths.slice(
      index * WINDOWS_METADATA_QUERY_MAX_PATHS,
      (index + 1) * WINDOWS_METADATA_QUERY_MAX_PATHS
    )
  )
}
