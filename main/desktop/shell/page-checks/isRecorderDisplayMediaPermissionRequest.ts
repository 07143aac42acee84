import { isRecorderUrl } from "./isRecorderUrl.ts"

/** What a browser tells of a request for a permission. Each kind of request has fields of its own. */
export interface PermissionRequestDetails {
  readonly requestingUrl: string
  readonly securityOrigin?: string
  readonly mediaTypes?: readonly ("audio" | "video")[]
  readonly externalURL?: string
  readonly filePath?: string
  readonly fileAccessType?: string
}

/** Whether the page that records asks to see the screen. */
export function isRecorderDisplayMediaPermissionRequest(
  permission: string,
  details: PermissionRequestDetails,
  webContentsUrl: string
): boolean {
  if (permission !== "media" || !("securityOrigin" in details)) return false
  if ("externalURL" in details || "filePath" in details || "fileAccessType" in details) return false
  const { mediaTypes = [], securityOrigin = "", requestingUrl } = details
  if (mediaTypes.length > 0 && !mediaTypes.includes("video")) return false
  return isRecorderRequest(securityOrigin, requestingUrl, webContentsUrl)
}

/** A frame inside the recorder is not the recorder: page, frame and origin must all be its own. */
function isRecorderRequest(
  securityOrigin: string,
  requestingUrl: string,
  webContentsUrl: string
): boolean {
  return (
    isRecorderUrl(webContentsUrl) &&
    isRecorderUrl(requestingUrl) &&
    (securityOrigin === "" || siteOf(securityOrigin) === siteOf(requestingUrl))
  )
}

/** Addresses of the app's own scheme have no `origin` for Node. */
function siteOf(address: string): string | null {
  const url = URL.parse(address)
  return url && `${url.protocol}//${url.host}`
}
