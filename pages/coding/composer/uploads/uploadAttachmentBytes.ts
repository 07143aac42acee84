import type { Transfer } from "#shared/service/code/attachments.ts"
import {
  uploadFileWithProgress,
  uploadPutWithRetry,
  type UploadProgressReport
} from "../../../service/storage-transfer/index.ts"

interface AttachmentProgress extends UploadProgressReport {
  readonly localAttachmentId: string
}

export interface AttachmentBytes {
  readonly attachment: { readonly localAttachmentId: string; readonly data: Blob }
  readonly transfer: Transfer
  readonly uploadIndex: number
  readonly onProgress: (progress: AttachmentProgress) => void
  readonly onRetry?: () => void
  readonly signal?: AbortSignal
}

/** In percents. A file is there only once the service has looked at it. */
export const UPLOAD_COMPLETE_PROGRESS = 100
const toWeightedUploadProgress = (percent: number): number => Math.floor(percent * 0.95)
/** The file's own signal ends an upload. */
const cancel = (): void => {}

/** Sends one file to the place that the service has given it. */
export async function uploadAttachmentBytes({
  attachment,
  transfer,
  uploadIndex,
  onProgress,
  onRetry,
  signal
}: AttachmentBytes): Promise<void> {
  const { localAttachmentId, data } = attachment
  const { url, method, headers, credentials } = transfer
  await uploadPutWithRetry({
    upload: () =>
      uploadFileWithProgress({
        url,
        method,
        headers,
        withCredentials: credentials === "include",
        data,
        uploadIndex,
        onUploadProgress: (_index, { progress }) =>
          onProgress({ localAttachmentId, progress: toWeightedUploadProgress(progress), cancel }),
        ...(signal && { signal })
      }),
    ...(onRetry && { onRetry })
  })
  onProgress({ localAttachmentId, progress: UPLOAD_COMPLETE_PROGRESS, cancel })
}
