/** Begins the addresses of files that the app keeps itself. */
const LOCAL_ATTACHMENTS_URL = "https://local-files.wendle.oska.localhost/"

/** Files of the service, also those that come through the app's own origin. */
const CLOUD_ATTACHMENT_PATHS = [/^\/api\/file\/./, /^\/api\/file-proxy\/https?:/]

export type AttachmentLocation = "local" | "work_upload" | "cloud"

/** Where the attachment of a message lies; null for an address of anything else. */
export function attachmentLocationOf(url: URL): AttachmentLocation | null {
  if (url.href.startsWith(LOCAL_ATTACHMENTS_URL)) return "local"
  if (isWorkUpload(url)) return "work_upload"
  const path = url.pathname + url.search
  const isCloud =
    url.protocol === "https:" && CLOUD_ATTACHMENT_PATHS.some((pattern) => pattern.test(path))
  return isCloud ? "cloud" : null
}

const isWorkUpload = ({ protocol, pathname }: URL): boolean =>
  protocol === "https:" && /^\/api\/work\/attachments\/[^/]+\/download$/.test(pathname)
