interface FailedUpload {
  readonly responseText: string
  /** 0 when no answer came. */
  readonly status: number
  readonly statusText: string
  readonly cause?: unknown
}

/** The service or the storage has not taken a file. */
export class FileUploadRequestError extends Error {
  override readonly name = "FileUploadRequestError"
  readonly responseText: string
  readonly status: number

  constructor({ responseText, status, statusText, cause }: FailedUpload) {
    super(`Upload failed with status ${status}: ${statusText}`, { cause })
    this.responseText = responseText
    this.status = status
  }
}

export const abortError = (): DOMException => new DOMException("Upload aborted", "AbortError")

/** The error and what has led to it. Some chains come back to their own start. */
export function causesOf(error: unknown): readonly unknown[] {
  const chain = new Set<unknown>()
  for (let link = error; link !== undefined && link !== null && !chain.has(link);) {
    chain.add(link)
    link = (link as { readonly cause?: unknown }).cause
  }
  return [...chain]
}

export const isAbort = (error: unknown): boolean =>
  error instanceof Error && error.name === "AbortError"
