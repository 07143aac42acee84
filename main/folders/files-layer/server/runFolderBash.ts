import { z } from "zod"
import {
  encodeFileToolFailure,
  encodeFileToolSuccess,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { runShellCall } from "../../folder-rules/index.ts"
import type { FolderSession } from "../calls/FolderSession.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { runChangeCall } from "../change-sets/runChangeCall.ts"
import {
  failedDownload,
  runCopyCommand,
  writeCopiedFile
} from "../shell/copied-files/copiedFiles.ts"
import { createFolderShell, type FolderShell } from "../shell/createFolderShell.ts"
import { execUntilStopped } from "../shell/execUntilStopped.ts"
import { capReturnedOutput } from "../shell/output/capReturnedOutput.ts"
import { appendToStderr, type CommandResult } from "../shell/output/CommandResult.ts"
import { withFolderNotes } from "../shell/output/withFolderNotes.ts"
import { type DownloadTargets, readDownloadTargets } from "../transfers/transferNeed.ts"

const FOLDER_BASH_TIMEOUT_SECONDS = 120
const MAX_BASH_TIMEOUT_SECONDS = 600

export const BASH_TOOL_DESCRIPTION =
  "Runs commands in a shell on the user's computer, in the folders that they share. It has the usual commands for files and text, and reaches no program and nothing else of the computer."

export const bashArguments = z.object({
  command: z.string().describe("The command line, or several."),
  description: z.string().optional().describe("What it does, in a few words for the user."),
  timeout_seconds: z
    .int()
    .min(1)
    .max(MAX_BASH_TIMEOUT_SECONDS)
    .default(FOLDER_BASH_TIMEOUT_SECONDS)
    .describe("How long it may take.")
})
type BashArguments = z.output<typeof bashArguments>

export async function runFolderBash(
  call: ToolCall,
  values: BashArguments
): Promise<FileToolResult> {
  const { session, toolName: name, request } = call
  const targets: DownloadTargets = request
    ? readDownloadTargets({ name, arguments: values, meta: request.meta })
    : { status: "none" }
  if (targets.status === "refused") return failedDownload("refused")
  return runChangeCall(call, (files) => {
    const shell = createFolderShell(files, session.shellFolder)
    const runCommand = () => runShellTool({ call, shell, values })
    return targets.status === "none"
      ? runCommand()
      : runWithCopiedFiles({ call, shell, targets, runCommand })
  })
}

/** The service sends files along, which the command copies into the user's folders. */
async function runWithCopiedFiles({
  call: { session, request },
  shell: { home },
  targets: { files, directories },
  runCommand
}: {
  readonly call: ToolCall
  readonly shell: FolderShell
  readonly targets: Extract<DownloadTargets, { readonly status: "ok" }>
  readonly runCommand: () => Promise<FileToolResult>
}): Promise<FileToolResult> {
  const downloaded = await session.host.download({ callId: request!.id })
  if (downloaded.outcome !== "completed") return failedDownload(downloaded.outcome)
  const expectedPaths = new Set(files.map(({ path }) => path))
  const clashes = new Set<string>()
  for (const path of directories) await home.mkdir(path, { recursive: true })
  for (const file of downloaded.files) {
    await writeCopiedFile({ home, expectedPaths, file, clashes })
  }
  return runCopyCommand({ runCommand, home, sources: [...expectedPaths, ...directories] })
}

async function runShellTool({
  call: { session, signal },
  shell,
  values: { command, timeout_seconds: timeoutSeconds }
}: {
  readonly call: ToolCall
  readonly shell: FolderShell
  readonly values: BashArguments
}): Promise<FileToolResult> {
  const timeout = AbortSignal.timeout(timeoutSeconds * 1000)
  const result = await runFolderCommand({
    session,
    shell,
    command,
    signal: AbortSignal.any([signal, timeout])
  })
  if (!timeout.aborted || signal.aborted) return encodeFileToolSuccess(result)
  return encodeFileToolFailure({
    code: "timed_out",
    message: `The command took longer than ${timeoutSeconds} seconds and was stopped. Do less at once, or set a higher timeout_seconds (at most ${MAX_BASH_TIMEOUT_SECONDS}).`,
    details: { tool: FILES_LAYER_TOOL_NAMES.bash, ...result }
  })
}

/** Runs a command line, and adds what the assistant should know of what it was kept from. */
function runFolderCommand({
  session: { shellFolder, folderFailures, readScope },
  shell,
  command,
  signal
}: {
  readonly session: FolderSession
  readonly shell: FolderShell
  readonly command: string
  readonly signal: AbortSignal
}): Promise<CommandResult> {
  const shellCall = { refusals: new Map(), command: "bash", cwd: shellFolder }
  return runShellCall(shellCall, async () => {
    const result = await execUntilStopped({ shell, command, signal })
    const noted = withFolderNotes(result, folderFailures)
    const endNote = readScope.endNote()
    return capReturnedOutput(endNote === null ? noted : appendToStderr(noted, [endNote]))
  })
}
