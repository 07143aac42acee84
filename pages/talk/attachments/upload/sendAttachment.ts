/*
 * Uploads one file and gives its stored address and preview address. With the desktop API present,
 * it first asks the service for a place and then puts the bytes there. Otherwise it posts the file
 * to the service. Retries are nested: each step of the direct way repeats by itself, and a
 * concurrent update starts both steps again.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import type { UploadPlace } from "#shared/service/file.ts"
import { getDesktopAPI } from "../../../base/desktop-api/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import {
  isAbort,
  isConcurrentUpdate,
  isTransientUploadPutError,
  waitBeforeResend,
  withRetry,
  uploadThroughBundledDesktop
} from "../../../service/storage-transfer/index.ts"
import type { ReadyToUploadAttachment } from "../records/toReadyToUploadAttachment.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { uploadFilesOnProxy, type ProxyFile } from "./uploadFilesOnProxy.ts"

export interface SendOptions {
  readonly onProgress: (percent: number) => void
  readonly signal: AbortSignal
}

/** Where a file is now. */
export type StoredPlace = Pick<UploadPlace, "storageUrl" | "previewUrl">

/**
 * Not counting the first try, so a file is sent at most four times by this loop.
 */
const maxResends = 3

/** Brings a file into the storage: the app by itself, a plain browser through the service. */
export async function sendAttachment(
  attachment: ReadyToUploadAttachment,
  t: TranslateChat,
  options: SendOptions
): Promise<StoredPlace> {
  if (!getDesktopAPI()) return sendThroughService(attachment, t, options)
  const { signal } = options
  for (let attempt = 1; ; attempt++) {
    try {
      // The `await` is needed: without it a rejection would get past the `catch`.
      return await sendToStorage(attachment, options)
    } catch (error) {
      // The fourth failure has `attempt` 4, which is above 3, and is thrown. Errors other than a
      // concurrent update are thrown at once.
      if (attempt > maxResends || !isConcurrentUpdate(error)) throw error
      await waitBeforeResend(attempt, signal)
    }
  }
}

async function sendToStorage(
  { name, type, mimeType, size, data }: ReadyToUploadAttachment,
  { onProgress, signal }: SendOptions
): Promise<StoredPlace> {
  // Each pass of the outer loop comes through here again and so asks for a new place. The signal
  // is checked too, so that nothing is repeated after an abort, whatever error it caused.
  const [place] = await withRetry(
    () =>
      apiWithoutReact.file.createUploads.mutate(
        { attachments: [{ name, type, mimeType, size }] },
        { signal }
      ),
    (error) => !isAbort(error) && !signal.aborted && isRetryableError(error)
  )
  if (!place) throw new Error("The service has given no place for a file")
  const { uploadUrl: url, headers } = place
  // Repeats the PUT alone, to the same place.
  await withRetry(
    async () =>
      uploadThroughBundledDesktop({
        method: "PUT",
        url,
        headers,
        data,
        uploadIndex: 0,
        onUploadProgress: (_index, { progress }) => onProgress(progress),
        signal
      }),
    isTransientUploadPutError
  )
  return place
}

async function sendThroughService(
  { name, type, data }: ReadyToUploadAttachment,
  t: TranslateChat,
  { onProgress, signal }: SendOptions
): Promise<StoredPlace> {
  // No `url` is handed over, since a file that has one would be returned without being sent.
  const [file] = await uploadFilesOnProxy<ProxyFile>([{ name, type, data }], t, {
    onUploadProgress: (_index, { progress }) => onProgress(progress),
    signal
  })
  // Without an external address, the preview uses the stored one.
  const { url = "", externalUrl = url } = file ?? {}
  return { storageUrl: url, previewUrl: externalUrl }
}
