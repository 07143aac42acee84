export interface UploadRequest {
  readonly url: string
  readonly headers?: Readonly<Record<string, string>>
  readonly bytes: Uint8Array
}

export interface UploadCommand extends Required<UploadRequest> {
  readonly uploadId: string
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

export type DownloadResult =
  | {
      readonly type: "completed"
      readonly bytes: Uint8Array<ArrayBuffer>
      readonly contentType?: string
    }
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
