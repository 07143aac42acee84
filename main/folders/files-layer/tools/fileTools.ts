/*
 * Defines the arguments and descriptions of the read, edit and write tools, and runs each call
 * against the session's folders. A requested path is first turned into a mount path. Reads then go
 * straight to runReadFile over a layer of their own, whereas edits and writes share changeText,
 * which has runChangeCall supply the file system they work on. Either way the result is wrapped by
 * encodeFileToolSuccess, and failures pass on to the caller as rejections.
 */
import type { IFileSystem } from "just-bash"
import { z } from "zod"
import {
  encodeFileToolSuccess,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { runChangeCall } from "../change-sets/runChangeCall.ts"
import { createCopyOnWriteLayer } from "../pending/createCopyOnWriteLayer.ts"
import {
  createFolderTextFileSystem,
  type FolderTextFileSystem
} from "../text/createFolderTextFileSystem.ts"
import { readUploadTarget } from "../transfers/transferNeed.ts"
import { folderNewFileNewline } from "./folderNewFileNewline.ts"
import { runEdit } from "./runEdit.ts"
import { runReadFile } from "./runReadFile.ts"
import { type NewFileNewline, runWriteFile } from "./runWriteFile.ts"
import type { ServiceUpload } from "./sendFileToService.ts"
import { toRequestedMountPath } from "./toRequestedMountPath.ts"

const filePath = z.string().describe('The whole path, which begins with "/local-mount/".')

/**
 * Both numbers may be 0: a limit of 0 is valid and asks for no lines, which is different from
 * leaving it out.
 */
export const readFileArguments = z.object({
  file_path: filePath,
  offset: z.int().min(0).optional().describe("The first line to return, counting from 0."),
  limit: z.int().min(0).optional().describe("The most lines to return.")
})

/**
 * An empty old_string passes this schema, so it reaches runEdit.
 */
export const editArguments = z.object({
  file_path: filePath,
  old_string: z.string().describe("The passage to replace, exactly as the file has it."),
  new_string: z.string().describe("What takes its place."),
  replace_all: z
    .boolean()
    .optional()
    .describe("Replaces the passage wherever it stands. Otherwise it has to stand there once.")
})

export const writeFileArguments = z.object({
  file_path: filePath,
  content: z.string().describe("The whole text of the file.")
})

/** What the assistant is told of the tools. */
export const FILE_TOOL_DESCRIPTIONS = {
  [FILES_LAYER_TOOL_NAMES.readFile]:
    "Reads lines of a file in the user's folders, or lists a folder. Long files come in parts: read on at next_offset.",
  [FILES_LAYER_TOOL_NAMES.edit]: "Replaces a passage of a text file in the user's folders.",
  [FILES_LAYER_TOOL_NAMES.writeFile]:
    "Writes a whole text file into the user's folders, with the folders that it needs. What stood there is replaced."
} as const

export async function readFolderFile(
  call: ToolCall,
  { file_path, offset, limit }: z.output<typeof readFileArguments>
): Promise<FileToolResult> {
  const { session, signal } = call
  // Nothing is ever changed in this one.
  const { files } = createCopyOnWriteLayer({ disk: session.files, signal })
  // The converted path serves for the read and for finding the upload, so both mean the same file
  // however the request spelled it.
  const path = toRequestedMountPath(file_path, session.realNames.root)
  const upload = findUpload(call, path)
  return encodeFileToolSuccess(
    await runReadFile({ fileSystem: files, path, offset, limit, upload, signal })
  )
}

export function editFolderFile(
  call: ToolCall,
  { file_path, ...edit }: z.output<typeof editArguments>
): Promise<FileToolResult> {
  // What remains of the arguments after file_path is handed on as one object, so a new field in
  // the schema reaches runEdit without a change here.
  return changeText(call, file_path, (file) => runEdit({ ...file, edit }))
}

export function writeFolderFile(
  call: ToolCall,
  { file_path, content }: z.output<typeof writeFileArguments>
): Promise<FileToolResult> {
  return changeText(call, file_path, (file) => runWriteFile({ ...file, content }))
}

interface ChangedFile {
  readonly fileSystem: FolderTextFileSystem
  readonly path: string
  readonly newFileNewline: NewFileNewline
}

/**
 * The path is converted before runChangeCall starts, so if that throws, no change call has begun.
 */
function changeText(
  call: ToolCall,
  requestedPath: string,
  change: (file: ChangedFile) => Promise<object>
): Promise<FileToolResult> {
  const { folderFailures, realNames } = call.session
  const path = toRequestedMountPath(requestedPath, realNames.root)
  return runChangeCall(call, async (files: IFileSystem) => {
    // The text view has to be built on the files passed to this callback, not on session.files, so
    // that the change goes through the change call.
    const fileSystem = createFolderTextFileSystem({ fileSystem: files, folderFailures })
    // Looks at the raw files rather than the text view, and only when the change asks for it with
    // the path of a new file.
    const newFileNewline: NewFileNewline = (newPath) => folderNewFileNewline(files, newPath)
    return encodeFileToolSuccess(await change({ fileSystem, path, newFileNewline }))
  })
}

function findUpload({ session, toolName, request }: ToolCall, path: string): ServiceUpload | null {
  // Without a request there is neither meta to search nor an id to upload under.
  if (request === undefined) return null
  const values = { file_path: path }
  const target = readUploadTarget({ name: toolName, arguments: values, meta: request.meta })
  // When there is no target, its null becomes the result and the read has no upload to fall back
  // on.
  return (
    target && {
      maxBytes: target.maxBytes,
      // The bytes go out under the id of the request that started this call.
      send: (bytes) => session.host.upload({ callId: request.id, bytes })
    }
  )
}
