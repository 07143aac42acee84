import type { IFileSystem } from "just-bash"
import { posix } from "node:path"
import {
  encodeFileToolFailure,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { ToolCallCancelledError } from "../../calls/toolErrors.ts"
import { COPY_LIMITS, isCopiedFilePath } from "../../transfers/copiedFiles.ts"
import { TRANSFER_META_KEYS } from "../../transfers/transferNeed.ts"

const COMPUTER_CALL_FAILURE_CODES = {
  transferRefused: "transfer_refused",
  transferFailed: "transfer_failed"
} as const
const COPY_TOO_LARGE_CODE = "copy_too_large"

/** A file of the service's machine, by its path there. */
export interface CopiedFile {
  readonly path: string
  readonly bytes: Uint8Array
}

/** Puts a file where the command will look for it: outside of the user's folders, in memory. */
export async function writeCopiedFile({
  home,
  expectedPaths,
  file: { path, bytes },
  clashes
}: {
  readonly home: IFileSystem
  readonly expectedPaths: ReadonlySet<string>
  readonly file: CopiedFile
  /** Gets the path of a file that stands in the way. */
  readonly clashes: Set<string>
}): Promise<void> {
  if (!expectedPaths.has(path) || !isCopiedFilePath(path)) {
    throw new Error("A downloaded file isn't one this copy asked for.")
  }
  await home.mkdir(posix.dirname(path), { recursive: true })
  if (await home.exists(path)) {
    clashes.add(path)
    throw new Error(`EEXIST: file already exists, open '${path}'`)
  }
  await home.writeFile(path, bytes)
}

/** Why no files came. A download that was taken back takes the call with it. */
export function failedDownload(
  outcome: "canceled" | "refused" | "too_large" | "failed"
): FileToolResult {
  const details = { tool: FILES_LAYER_TOOL_NAMES.bash }
  switch (outcome) {
    case "canceled":
      throw new ToolCallCancelledError()
    case "refused":
      return encodeFileToolFailure({
        code: COMPUTER_CALL_FAILURE_CODES.transferRefused,
        message:
          "The files of this copy come from an address this computer doesn't download from, so nothing was copied.",
        details
      })
    case "too_large": {
      const perFile = formatByteSize(COPY_LIMITS.maxFileBytes)
      const inTotal = formatByteSize(COPY_LIMITS.maxTotalBytes)
      return encodeFileToolFailure({
        code: COPY_TOO_LARGE_CODE,
        message: `The files of this copy were larger than a copy can bring (${perFile} per file, ${inTotal} in total), so nothing was copied.`,
        details
      })
    }
    default:
      return encodeFileToolFailure({
        code: COMPUTER_CALL_FAILURE_CODES.transferFailed,
        message: "Downloading the files of this copy failed, so nothing was copied. Try again.",
        details
      })
  }
}

/**
 * Runs the command, and tells which of its sources it has moved away: the service removes them on its side.
 */
export async function runCopyCommand({
  runCommand,
  home,
  sources
}: {
  readonly runCommand: () => Promise<FileToolResult>
  readonly home: IFileSystem
  readonly sources: readonly string[]
}): Promise<FileToolResult> {
  const result = await runCommand()
  const removed = await findRemoved(home, sources)
  return removed.length === 0
    ? result
    : { ...result, _meta: { [TRANSFER_META_KEYS.removedSources]: removed } }
}

async function findRemoved(home: IFileSystem, sources: readonly string[]): Promise<string[]> {
  const removed: string[] = []
  for (const source of sources) if (!(await home.exists(source))) removed.push(source)
  return removed
}
