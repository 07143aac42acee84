import type { ClientEnv } from "../account/index.ts"

export interface StorageTarget {
  readonly url: URL
  /** Whether the request carries the user's cookies. */
  readonly credentials: "include" | "omit"
}

const signedFilesPath = "/v1/fs/signed/"
const agentUpload = /^\/v2\/agents\/uploads\/[\w-]+\/content$/
/** What the file store's own origin gives to its users: files of a volume, uploads of a session. */
const ownReads = [/^\/v1\/fs\/volumes\/[\w-]+\/./, agentUpload]

/** The address if files may be sent to it, else null. */
export function getStorageUploadTarget(
  url: string,
  uploadPrefixes: readonly string[],
  fileStoreURL?: string
): URL | null {
  const target = URL.parse(url)
  const signedFiles = fileStoreURL ? [fileStoreURL.replace(/\/$/, "") + signedFilesPath] : []
  const isAllowed = [...uploadPrefixes, ...signedFiles].some((prefix) => {
    const start = URL.parse(prefix)?.href
    // Without a slash at its end, "https://files.example" would allow "https://files.example.org".
    return start?.endsWith("/") && target?.href.startsWith(start)
  })
  return isAllowed ? target : null
}

/** How a page may send a file to the address, or null when it may not. */
export function getPageUploadTarget(url: string, env: ClientEnv): StorageTarget | null {
  const { FILE_UPLOAD_URL_PREFIXES: prefixes, ZIDOVA_BROWSER_URL: fileStoreURL } = env
  const signed = getStorageUploadTarget(url, prefixes, fileStoreURL)
  const target = signed ?? getAgentsApiUploadTarget(url, fileStoreURL)
  if (target?.protocol !== "https:") return null
  return { url: target, credentials: signed ? "omit" : "include" }
}

/** For agents in the cloud, whose files come with no signature. */
function getAgentsApiUploadTarget(url: string, fileStoreURL = ""): URL | null {
  const target = URL.parse(url)
  const origin = URL.parse(fileStoreURL)?.origin
  const isPlain = target?.href === `${origin}${target?.pathname}`
  return target && isPlain && agentUpload.test(target.pathname) ? target : null
}

/** How the address may be read, or null when it may not. */
export function getStorageDownloadTarget(url: string, env: ClientEnv): StorageTarget | null {
  const target = URL.parse(url)
  if (target?.protocol !== "https:" || target.username || target.password) return null
  const { FILE_UPLOAD_URL_PREFIXES: prefixes, ZIDOVA_BROWSER_URL: fileStoreURL } = env
  if (fileStoreURL && target.origin === URL.parse(fileStoreURL)?.origin) {
    const isOwnRead = ownReads.some((path) => path.test(target.pathname))
    return isOwnRead ? { url: target, credentials: "include" } : null
  }
  return getStorageUploadTarget(url, prefixes) ? { url: target, credentials: "omit" } : null
}
