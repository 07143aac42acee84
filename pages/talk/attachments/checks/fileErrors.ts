import type { FileType } from "../kinds/acceptedFileTypes.ts"
import type { ImageLimits } from "./fileLimits.ts"

/** Why one file can't be attached. The text is "file_upload." and the code. */
export interface FileError {
  readonly filename: string
  readonly error: {
    readonly code:
      | "error_image_dimensions"
      | "error_file_read"
      | "error_file_size"
      | "error_file_type"
    readonly args: Readonly<Record<string, string | number>>
  }
}

/** A message would carry too many files of one kind. */
export interface CountError {
  readonly code: "error_max_file_per_message"
  /** As many as it can carry. */
  readonly count: number
  readonly fileType: FileType
}

export const getFileReadError = (filename: string): FileError => ({
  filename,
  error: { code: "error_file_read", args: { filename } }
})

export const getFileSizeError = (filename: string, maxSizeBytes: number): FileError => ({
  filename,
  error: {
    code: "error_file_size",
    args: { filename, megabytes: Math.floor(maxSizeBytes / 1_000_000) }
  }
})

/** A limit that allows the size exactly. */
export const validateFileSize = (file: File, maxSizeBytes: number): FileError | null =>
  file.size > maxSizeBytes ? getFileSizeError(file.name, maxSizeBytes) : null

export const getFileTypeError = (filename: string, extensions: readonly string[]): FileError => ({
  filename,
  error: { code: "error_file_type", args: { filename, extensions: extensions.join(", ") } }
})

export const getImageDimensionsError = (
  filename: string,
  { maxWidth: width, maxHeight: height }: Pick<ImageLimits, "maxWidth" | "maxHeight">
): FileError => ({
  filename,
  error: { code: "error_image_dimensions", args: { width, height, filename } }
})
