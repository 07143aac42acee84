export interface UploadProgressReport {
  /** In whole percents. */
  readonly progress: number
  readonly cancel: () => void
}

export interface UploadRequest {
  readonly method: string
  readonly url: string
  readonly headers?: Readonly<Record<string, string>>
  /** Of other hosts. The page's own always knows who asks. */
  readonly withCredentials?: boolean
  readonly data: Blob | FormData
  /** The file's place among those that are sent with it. */
  readonly uploadIndex: number
  readonly onUploadProgress?: (index: number, report: UploadProgressReport) => void
  readonly signal?: AbortSignal
}

export const toPercent = (loaded: number, total: number): number =>
  total > 0 ? Math.floor((100 * loaded) / total) : 0
