import { FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"

const OWN_PROTOCOL = `${FILE_PROTOCOL_SCHEME}:`
const SHIPPED_PATH = "/out/renderer/recorder.html"
const RECORDER_URL = `${OWN_PROTOCOL}//.${SHIPPED_PATH}`

/** Whether it is the address of the page that records. `servedAt` is another one while developing. */
export function isRecorderUrl(urlString: string, servedAt = RECORDER_URL): boolean {
  const url = URL.parse(urlString)
  if (!url) return false
  if (url.protocol === OWN_PROTOCOL && url.host === ".") return url.pathname === SHIPPED_PATH
  const served = new URL(servedAt)
  return (
    served.protocol !== OWN_PROTOCOL &&
    url.origin === served.origin &&
    ["/recorder.html", SHIPPED_PATH].includes(url.pathname)
  )
}
