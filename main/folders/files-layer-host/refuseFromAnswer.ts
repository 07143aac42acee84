/*
 * Turns a refusal that the user has already given into the failed result of the call. A denied
 * read names its files, a rejected change carries only the user's words, and both get the
 * diagnostics of the approval attached.
 */
import {
  encodeFileToolFailure,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { withCallDiagnostics } from "../files-layer/index.ts"
import {
  CHANGE_SET_FAILURE_CODES,
  describeReadRejection,
  describeRejection
} from "../folder-rules/index.ts"
import { toLocalMountPath } from "../mount-paths/index.ts"
import type { TakenAnswer } from "./hostInterfaces.ts"

/** What a call gets that the user has already declined: it need not run for that. Null for any other answer. */
export function refuseFromAnswer({
  tool,
  answer,
  mountedRoot
}: {
  readonly tool: string
  readonly answer: TakenAnswer
  readonly mountedRoot: MountedRoot
}): FileToolResult | null {
  if (answer.type !== "rejected" && answer.type !== "read_denied") return null
  const { words = "" } = answer
  // `answer.files` holds disk paths, which are shown as mount paths. One that can't be mapped is
  // named as it is, so no file drops out.
  const message =
    answer.type === "read_denied"
      ? describeReadRejection({
          mountPaths: answer.files.map((file) => toLocalMountPath(file, mountedRoot) ?? file),
          words
        })
      : describeRejection(words)
  const refusal = encodeFileToolFailure({
    code: CHANGE_SET_FAILURE_CODES.refused,
    message,
    details: { tool }
  })
  return withCallDiagnostics(refusal, answer.approval)
}
