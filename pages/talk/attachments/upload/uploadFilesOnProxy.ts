import { PROXIED_FILE_UPLOAD_PATH } from "#shared/records/chat-files/index.ts"
import {
  uploadThroughBundledDesktop,
  uploadThroughXMLHttpRequest,
  type UploadRequest
} from "../../../service/storage-transfer/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { processUploadFileError } from "./processUploadFileError.ts"

export interface ProxyFile {
  readonly name: string
  /** Its kind, such as "image". */
  readonly type: string
  readonly data?: File
  /** Where it is stored, if it is. */
  readonly url?: string
  /** Where pages read it. */
  readonly externalUrl?: string
}

/** Sends all files at once through the service, which puts them into the storage itself. */
export function uploadFilesOnProxy<File extends ProxyFile>(
  files: readonly File[],
  t: TranslateChat,
  options: Pick<UploadRequest, "onUploadProgress" | "signal"> = {}
): Promise<File[]> {
  return Promise.all(
    files.map(async (file, uploadIndex) => {
      if (file.url !== undefined) return file
      if (!file.data) throw new Error(`No file data to upload for file: ${file.name}`)
      const data = new FormData()
      data.set("file", file.data)
      data.set("type", file.type)
      const request = {
        method: "POST",
        url: PROXIED_FILE_UPLOAD_PATH,
        data,
        uploadIndex,
        ...options
      }
      try {
        const text = await (uploadThroughBundledDesktop(request) ??
          uploadThroughXMLHttpRequest(request))
        const { url, externalUrl } = JSON.parse(text) as Required<ProxyFile>
        return { ...file, url, externalUrl }
      } catch (error) {
        throw processUploadFileError(error, t)
      }
    })
  )
}
