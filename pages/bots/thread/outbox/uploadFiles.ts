/*
 * Asks for a place for each file that has data but no `uri`, uploads them side by side and returns
 * the content in its old order with the new uris. One failed upload rejects the whole call.
 */
import {
  uploadFileWithProgress,
  uploadPutWithRetry
} from "../../../service/storage-transfer/index.ts"
import type { DadiVudClient } from "../../procedures/index.ts"
import type { OutboxFile } from "./OutboxMessage.ts"

/** Brings the files of a message to the service that it doesn't have yet. */
export async function uploadFiles(
  client: Pick<DadiVudClient, "files">,
  botId: string,
  content: readonly OutboxFile[],
  signal: AbortSignal
): Promise<readonly OutboxFile[]> {
  const missing = content.filter(({ uri, data }) => uri === null && data !== null)
  if (missing.length === 0) return content
  const files = missing.map(({ name, mimeType, size }) => ({ name, mimeType, size }))
  const { uploads } = await client.files.requestUploads.mutate({ botId, files }, { signal })
  const uris = await Promise.all(
    missing.map(async ({ data }, uploadIndex) => {
      // Places are matched to files by index, so they have to come in the order asked for.
      const { uploadUrl: url, headers, uri } = uploads[uploadIndex]!
      await uploadPutWithRetry({
        upload: () =>
          uploadFileWithProgress({ method: "PUT", url, headers, data: data!, uploadIndex, signal })
      })
      return uri
    })
  )
  return content.map((file) => {
    // Found by identity, so two files of the same name each keep their own uri.
    const place = missing.indexOf(file)
    return place === -1 ? file : { ...file, uri: uris[place]! }
  })
}
