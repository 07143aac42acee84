export interface UploadRequest {
  readonly url: string
  readonly headers?: Readonly<Record<string, string>>
  readonly bytes: Uint8Array
}

/**
 * The bytes follow in parts, each when it is asked for: a large file in one message would hold up the
 * page and whatever else it has to say.
 */
export interface UploadCommand extends Required<Omit<UploadRequest, "bytes">> {
  readonly uploadId: string
  readonly byteLength: number
}

export interface UploadPart {
  readonly uploadId: string
  readonly start: number
  readonly end: number
}

export interface UploadProgress {
  readonly uploadId: string
  readonly loaded: number
  readonly total: number
}

export type UploadResult =
  | { readonly type: "completed"; readonly status: number }
  | { readonly type: "canceled" }
  | { readonly type: "failed" }
  /** The app sends nothing to this address. */
  | { readonly type: "refused" }

export interface DownloadCommand {
  readonly downloadId: string
  readonly url: string
  readonly maxBytes: number
}

/** The next bytes of a file. */
export interface DownloadPart {
  readonly downloadId: string
  readonly bytes: Uint8Array<ArrayBuffer>
}

interface DownloadedFile {
  readonly type: "completed"
  readonly contentType?: string
}

export type DownloadAnswer = DownloadedFile | DownloadFailure
export type DownloadResult =
  | (DownloadedFile & { readonly bytes: Uint8Array<ArrayBuffer> })
  | DownloadFailure

export type DownloadFailure =
  | { readonly type: "canceled" }
  /** The app reads nothing from this address. */
  | { readonly type: "refused" }
  | { readonly type: "http_error"; readonly status: number }
  | { readonly type: "network_error" }
  | { readonly type: "too_large" }

/** A transfer under way. */
export interface Transfer<Result> {
  readonly result: Promise<Result>
  /** The result is then "canceled". Harmless once there is one. */
  readonly cancel: () => void
}
