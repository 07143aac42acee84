import { lookup } from "node:dns"
import { lookup as lookUpAll } from "node:dns/promises"
import { get as getPlain, type IncomingMessage } from "node:http"
import { get as getSecure } from "node:https"
import { isIP, type LookupFunction } from "node:net"
import { findProxyAgent } from "#desktop-shell"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { isPublicAddress } from "./isPublicAddress.ts"

const logger = getLogger("clipboard-images")

const MAX_BYTES = 20 * 1024 * 1024
const MAX_REDIRECTS = 5
const TIMEOUT_MS = 10_000

export interface ImageRead {
  readonly signal?: AbortSignal
  readonly maxBytes?: number
  readonly isAllowed?: (address: string) => boolean
}

/** A picture of the public web as a data URL, or null. The web learns nothing of who asks. */
export async function readPublicImage(
  url: string,
  { signal, maxBytes = MAX_BYTES, isAllowed = isPublicAddress }: ImageRead = {}
): Promise<string | null> {
  const timeout = AbortSignal.timeout(TIMEOUT_MS)
  const read = {
    maxBytes,
    isAllowed,
    signal: signal ? AbortSignal.any([signal, timeout]) : timeout
  }
  try {
    return await follow(url, read, MAX_REDIRECTS)
  } catch (error) {
    if (!signal?.aborted) logger.info("A pasted picture could not be read", { error })
    return null
  }
}

async function follow(
  address: string,
  read: Required<ImageRead>,
  redirectsLeft: number
): Promise<string | null> {
  const url = URL.parse(address)
  const response = url && (await request(url, read))
  if (!response) return null
  const { statusCode = 0, headers } = response
  if (statusCode >= 300 && statusCode < 400 && headers.location && redirectsLeft > 0) {
    response.destroy()
    return follow(new URL(headers.location, url).href, read, redirectsLeft - 1)
  }
  const type = /^image\/[\w.+-]+/i.exec(headers["content-type"] ?? "")?.[0]
  const bytes = statusCode === 200 && type ? await readBytes(response, read.maxBytes) : null
  response.destroy()
  return bytes && `data:${type};base64,${bytes.toString("base64")}`
}

/** Null for an address that must not be asked. */
async function request(
  url: URL,
  { isAllowed, signal }: Required<ImageRead>
): Promise<IncomingMessage | null> {
  const host = url.hostname.replace(/^\[|\]$/g, "")
  if (!isWebUrl(url) || url.username || url.password || (isIP(host) && !isAllowed(host))) {
    return null
  }
  // Checks the very addresses that the connection then uses: a name can lead elsewhere the next time.
  const lookUpAllowed: LookupFunction = (name, options, callback) =>
    lookup(name, { ...options, all: true }, (error, addresses) => {
      const allowed = (addresses ?? []).filter(({ address }) => isAllowed(address))
      const [first] = allowed
      if (error || !first) callback(error ?? new Error("Not on the public web"), "", 4)
      else if (options.all) callback(null, allowed)
      else callback(null, first.address, first.family)
    })
  const proxy = await findProxyAgent(url.href)
  // The proxy looks for the host itself. What this machine knows of it must not lead into its own network.
  if (proxy && (await findAddresses(host)).some((address) => !isAllowed(address))) return null
  const way = proxy ? { agent: proxy } : { agent: false, lookup: lookUpAllowed }
  const get = url.protocol === "https:" ? getSecure : getPlain
  return new Promise((resolve, reject) => {
    get(url, { ...way, signal }, resolve).on("error", reject)
  })
}

/** None where only the proxy knows the web's names. */
async function findAddresses(host: string): Promise<string[]> {
  const found = await lookUpAll(host, { all: true }).catch(() => [])
  return found.map(({ address }) => address)
}

async function readBytes(response: IncomingMessage, maxBytes: number): Promise<Buffer | null> {
  const parts: Buffer[] = []
  let length = 0
  for await (const part of response as AsyncIterable<Buffer>) {
    length += part.length
    // Leaving the loop ends the transfer.
    if (length > maxBytes) return null
    parts.push(part)
  }
  return Buffer.concat(parts)
}
