import type { MessageFile, SendRequest } from "#shared/records/chat/index.ts"
import { getLocalFilePreviewUrl, type ChatInputFile } from "../../composer/index.ts"

type SentFile = Extract<SendRequest, { mode: "append" }>["message"]["files"][number]

/** How a message names its files to the service. Throws where one of them is not there yet. */
export function toOskaWorkMessageFiles(files: readonly ChatInputFile[]): SentFile[] {
  return files.map((file) => {
    const { type, name } = file
    if (file.is === "library-document") {
      return { type, libraryId: file.library_id, libraryDocumentId: file.id, name }
    }
    if (file.upload.status !== "uploaded") throw new Error(`"${name}" is not uploaded`)
    const { reference } = file.upload
    if (reference.referenceType !== "storage_url") {
      throw new Error(`Cannot submit ${reference.referenceType} attachment to Wendle message API`)
    }
    const attachmentId = readWorkAttachmentId(reference.storageUrl)
    return attachmentId === null
      ? { type, url: reference.storageUrl, name }
      : { type, name, attachmentId }
  })
}

/** What a message shows of its files until the service has told of them. */
export function toOskaWorkOptimisticMessageFiles(files: readonly ChatInputFile[]): MessageFile[] {
  return files.flatMap((file) => {
    const { type, name } = file
    const url = file.is === "library-document" ? (file.url ?? "") : getLocalFilePreviewUrl(file)
    return url === undefined ? [] : [{ type, url, name, inlineId: null }]
  })
}

/** The same, read through the app's own origin where the organization wants it. */
export const toOptimisticMessageFiles = (
  files: readonly ChatInputFile[],
  isProxyOn: boolean
): MessageFile[] =>
  toOskaWorkOptimisticMessageFiles(files).map(({ type, name, url, inlineId }) => ({
    type,
    name,
    url: addProxyToFileUrlIfEnabled(url, isProxyOn),
    inlineId
  }))

/** Stored files come through the app's origin under it. Their own address follows as it is. */
const FILE_PROXY_PREFIX = "/api/file-proxy/"

export const addProxyToFileUrlIfEnabled = (url: string, isProxyOn: boolean): string =>
  isProxyOn && /^https?:/i.test(url) ? `${FILE_PROXY_PREFIX}${url}` : url

/** Where a file is stored that a browser reads from this address. */
export const getStorageUrlFromBrowserReadUrl = (url: string): string =>
  url.startsWith(FILE_PROXY_PREFIX) ? url.slice(FILE_PROXY_PREFIX.length) : url

/** Null for an address that is none of a work chat's attachments. */
function readWorkAttachmentId(storageUrl: string): string | null {
  const path = URL.parse(storageUrl, "https://app")?.pathname ?? ""
  const id = /\/api\/work\/attachments\/([^/]+)\/download$/.exec(path)?.[1]
  return id === undefined ? null : decodeURIComponent(id)
}
