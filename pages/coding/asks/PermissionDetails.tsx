import { useMemo } from "react"
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { PermissionRequest } from "#shared/service/code/callbacks.ts"
import {
  FileChangeDetails,
  toFileOperationDisplay,
  type FileOperation
} from "../../talk/steps/index.ts"

type Effect = PermissionRequest["effect"]

/** What an agent wants to do, word by word, and why. */
export function PermissionDetails({
  request: { effect, reason }
}: {
  readonly request: PermissionRequest
}) {
  const { summary, content } = effect.display
  const change = useMemo(() => readFileChange(effect), [effect])
  const exact = readCommand(effect) ?? content
  return (
    <>
      {change ? (
        <FileChangeDetails operations={[toFileOperationDisplay(change)]} />
      ) : exact ? (
        <pre
          dir="ltr"
          className="max-h-52 overflow-y-auto font-mono text-code wrap-anywhere whitespace-pre-wrap"
        >
          {exact}
        </pre>
      ) : null}
      {!change && isKnownKind(effect.kind) && exact !== summary && (
        <p dir="auto" className="wrap-anywhere text-muted">
          {summary}
        </p>
      )}
      {reason && (
        <p dir="auto" className="wrap-anywhere text-muted">
          {reason}
        </p>
      )}
    </>
  )
}

const knownKinds = {
  shell: true,
  file_read: true,
  file_write: true,
  file_edit: true,
  web_fetch: true,
  subagent: true
} as const
export const isKnownKind = (kind: string): kind is keyof typeof knownKinds =>
  Object.hasOwn(knownKinds, kind)

const FileChangeSchema = z.object({
  filePath: z.string(),
  changes: z.array(z.object({ oldString: z.string(), newString: z.string() })).optional(),
  content: z.string().optional()
})

/** What would become of a file. */
function readFileChange({ kind, detail }: Effect): FileOperation | undefined {
  const change = FileChangeSchema.safeParse(detail).data
  if (!change || (kind !== "file_edit" && kind !== "file_write")) return undefined
  const { filePath: uri, content, changes = [] } = change
  if (content !== undefined) return { type: "create", uri, content }
  const blocks = changes.map(({ oldString, newString }) => ({
    search: oldString,
    replace: newString
  }))
  return { type: "replace", uri, blocks, fileContentBefore: "" }
}

/** The name of the file that would change. */
export const getChangedFileName = (effect: Effect): string =>
  readFileChange(effect)?.uri.split(/[\\/]/).at(-1) ?? ""

/** What would be run, read or written. */
function readCommand({ detail }: Effect): string | undefined {
  if (!isRecord(detail)) return undefined
  const exact = detail["command"] ?? detail["filePath"] ?? detail["url"] ?? detail["task"]
  return typeof exact === "string" ? exact : undefined
}
