import { FileTypes, type FileType } from "../kinds/acceptedFileTypes.ts"
import type { CountError } from "./fileErrors.ts"
import type { FileValidationLimits } from "./fileLimits.ts"

export interface FileCount {
  /** Other things than files of these kinds count for none. */
  readonly currentFiles: readonly { readonly type: string }[]
  readonly newFileTypes: readonly FileType[]
  readonly fileValidationLimits: FileValidationLimits
}

/** The first kind of which the message would carry too many, also where none of it is new. */
export function validateMaxFileCountPerType(count: FileCount): CountError | null {
  const { currentFiles, newFileTypes, fileValidationLimits } = count
  for (const fileType of FileTypes) {
    const { maxFilesPerMessage } = fileValidationLimits[fileType]
    const files =
      currentFiles.filter(({ type }) => type === fileType).length +
      newFileTypes.filter((type) => type === fileType).length
    if (files > maxFilesPerMessage) {
      return { code: "error_max_file_per_message", count: maxFilesPerMessage, fileType }
    }
  }
  return null
}
