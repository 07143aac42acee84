/** How far a file or a web page is on its way into a library. */
export const UploadState = {
  IDLE: "idle",
  UPLOADING: "uploading",
  SUCCESS: "success",
  INVALID: "invalid",
  SKIPPED_AS_DUPLICATE: "skipped_as_duplicate",
  INTERNAL_ERROR: "internal_error",
  UPLOAD_LIMIT_REACHED: "upload_limit_reached",
  RATE_LIMITED: "rate_limited",
  IMAGE_TOO_LARGE: "image_too_large",
  FILE_TOO_LARGE: "file_too_large",
  FAIL_OPEN_IMAGE: "fail_open_image",
  FILE_EMPTY: "file_empty",
  ENCRYPTED_FILE: "encrypted_file"
} as const

export type UploadState = (typeof UploadState)[keyof typeof UploadState]

export const isPending = (state: UploadState): boolean =>
  state === UploadState.IDLE || state === UploadState.UPLOADING

export const hasFailed = (state: UploadState): boolean =>
  !isPending(state) && state !== UploadState.SUCCESS

/** Without an answer nobody knows whether the library has it. */
export const mayHaveArrived = (state: UploadState): boolean =>
  state === UploadState.SUCCESS || state === UploadState.INTERNAL_ERROR

/** The same file may get through a moment later. */
export const canTryAgain = (state: UploadState): boolean =>
  state === UploadState.INTERNAL_ERROR || state === UploadState.RATE_LIMITED
