/*
 * Writes the text of the report that the debug panel saves. Of the session's state it takes only
 * the status and the number of messages; records and counters go in as they are, and volumes as a
 * summary.
 */
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { SessionVolume } from "../../../parts/session-files/index.ts"
import type { SessionDebugLatest, SessionDebugRecord } from "../../session/index.ts"
import { getCodeSessionFilesystemDebugExportPayload } from "./describeFileSystem.ts"

export interface DebugReportOptions {
  readonly projectId: string
  readonly sessionId: string
  readonly state:
    | (Pick<CodeSessionState, "status"> & { readonly messages: readonly unknown[] })
    | null
  readonly records: readonly SessionDebugRecord[]
  readonly latest: Readonly<SessionDebugLatest>
  readonly volumes: readonly SessionVolume[] | null | undefined
}

/** For others to look into. It has nothing of what was said, and no names of files. */
export function createDebugReport({
  projectId,
  sessionId,
  state,
  records,
  latest,
  volumes
}: DebugReportOptions): string {
  const report = {
    projectId,
    sessionId,
    status: state?.status ?? null,
    messageCount: state?.messages.length ?? null,
    latest,
    records,
    filesystem: getCodeSessionFilesystemDebugExportPayload(volumes)
  }
  // `JSON.stringify` would write a plain `Error` as {}, since its message is not enumerable. The
  // replacer is called for nested values too, so errors within records come out as text.
  return JSON.stringify(
    report,
    (_key, value: unknown) => (value instanceof Error ? String(value) : value),
    2
  )
}
