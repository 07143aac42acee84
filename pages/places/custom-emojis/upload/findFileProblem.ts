import {
  CUSTOM_EMOJI_ALLOWED_CONTENT_TYPES,
  CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES
} from "#shared/records/custom-emoji/limits.ts"

export type FileProblem = "validation_file_required" | "validation_file_too_large"

/** Why a file can be no emoji; null when it can. The service looks into those that say no type. */
export function findFileProblem({ type, size }: Pick<File, "type" | "size">): FileProblem | null {
  if (type && !CUSTOM_EMOJI_ALLOWED_CONTENT_TYPES.includes(type)) return "validation_file_required"
  return size > CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES ? "validation_file_too_large" : null
}
