/*
 * Sets how many files of each kind one message may carry and how large each may be, with a pixel
 * bound for images on top. The table is keyed by kind, so a check that knows a file's kind finds
 * its limits there.
 */
import {
  MAX_UPLOAD_ATTACHMENT_SIZE_BYTES,
  MAX_UPLOAD_IMAGE_SIZE_BYTES
} from "#shared/records/chat-files/index.ts"
import type { FileType } from "../kinds/acceptedFileTypes.ts"

export interface KindLimits {
  readonly maxFilesPerMessage: number
  readonly maxSizeBytes: number
}

export interface ImageLimits extends KindLimits {
  /** In pixels. */
  readonly maxWidth: number
  readonly maxHeight: number
}

/**
 * A kind that is added to FileType doesn't compile until the table below has limits for it.
 */
export type FileValidationLimits = Readonly<Record<Exclude<FileType, "image">, KindLimits>> & {
  readonly image: ImageLimits
}

/** Where the service does not tell its own. */
export const DEFAULT_MAX_FILE_SIZE_BYTES = MAX_UPLOAD_ATTACHMENT_SIZE_BYTES

/**
 * Three kinds share this one object. Audio copies it and lowers only the count.
 */
const usual: KindLimits = { maxFilesPerMessage: 20, maxSizeBytes: DEFAULT_MAX_FILE_SIZE_BYTES }

export const FILE_VALIDATION_LIMITS: FileValidationLimits = {
  image: {
    maxFilesPerMessage: 20,
    maxSizeBytes: MAX_UPLOAD_IMAGE_SIZE_BYTES,
    maxWidth: 10_000,
    maxHeight: 10_000
  },
  document: usual,
  spreadsheet: usual,
  text: usual,
  audio: { ...usual, maxFilesPerMessage: 5 }
}
