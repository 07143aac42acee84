/*
 * Checks files for an agent by size alone, whatever their extension or content, and parts them
 * into accepted files and errors. Both lists keep the order of the input.
 */
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { validateFileSize, type FileError } from "./fileErrors.ts"

interface AgentFile {
  readonly name: string
  readonly data?: File
  readonly mimeType: string
}

/**
 * File is the type parameter here, not the browser's class. An unmarked file doesn't fit this
 * type.
 */
type AcceptedAgentFile<File> = File & { readonly acceptedAsAgentFile: true }

/** For an agent that takes any file and has to see for itself what it can do with it. */
export function validateAgentFiles<File extends AgentFile>(
  files: readonly File[]
): {
  readonly acceptedFiles: readonly AcceptedAgentFile<File>[]
  readonly errors: readonly FileError[]
} {
  const acceptedFiles: AcceptedAgentFile<File>[] = []
  const errors: FileError[] = []
  for (const file of files) {
    // Ends the whole call, unlike a file that is too large, which only adds an error.
    if (!file.data) throw new Error(`No file data to validate: ${file.name}`)
    const error = validateFileSize(file.data, MAX_UPLOAD_ATTACHMENT_SIZE_BYTES)
    if (error) errors.push(error)
    else {
      const mimeType = agentFileMimeType(file.mimeType)
      acceptedFiles.push({ ...file, mimeType, acceptedAsAgentFile: true })
    }
  }
  return { acceptedFiles, errors }
}

/**
 * An empty type is replaced too, which ?? would let through.
 */
const agentFileMimeType = (mimeType: string): string => mimeType || "application/octet-stream"
