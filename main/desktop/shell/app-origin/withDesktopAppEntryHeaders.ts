import { FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"
import {
  addCspSources,
  APP_PAGES_SOURCE,
  getHomeDesktopConfig,
  getResolvedDesktopConfig
} from "../../../service/account/index.ts"

/** The sources that each kind of content may come from, by the policy's own names. */
export type EntryPolicy = Readonly<Record<string, readonly string[]>>

export const desktopAppPolicy: EntryPolicy = {
  "default-src": ["'self'"],
  "script-src": ["'self'", "'wasm-unsafe-eval'"],
  "style-src": ["'self'", "'unsafe-inline'"],
  "img-src": ["'self'", "data:", "blob:", `${FILE_PROTOCOL_SCHEME}:`],
  // Files of a session, from memory.
  "media-src": ["'self'", "blob:"],
  "font-src": ["'self'"],
  // Files that came with messages and lie on this machine.
  "connect-src": ["'self'", `${FILE_PROTOCOL_SCHEME}:`],
  "worker-src": ["'self'", "blob:"],
  // Documents of the assistant run on hosts of their own.
  "frame-src": [APP_PAGES_SOURCE, `${FILE_PROTOCOL_SCHEME}:`],
  "object-src": ["'none'"],
  "base-uri": ["'none'"],
  "form-action": ["'none'"],
  "frame-ancestors": ["'none'"]
}

export interface EntrySources {
  readonly policy: EntryPolicy
  /** Of the development server, when one runs. */
  readonly devServerURL: string | null
  /** Where the service wants documents to be drawn. */
  readonly rendererOrigin: string | null
}

/** Gives the app's document its policy. */
export function withDesktopAppEntryHeaders(response: Response, sources: EntrySources): Response {
  const headers = new Headers(response.headers)
  // Pictures keep their address when an organization has a server of its own.
  const services = [getHomeDesktopConfig(), getResolvedDesktopConfig()].map(
    ({ wendleURL }) => new URL(wendleURL).origin
  )
  for (const { header, value } of getDesktopAppContentSecurityPolicy(sources, [
    ...new Set(services)
  ])) {
    headers.set(header, value)
  }
  if (isRendererProfilingEnabled()) headers.set("document-policy", "js-profiling")
  return new Response(response.body, {
    status: response.status,
    statusText: response.statusText,
    headers
  })
}

function getDesktopAppContentSecurityPolicy(
  { policy, devServerURL, rendererOrigin }: EntrySources,
  services: readonly string[]
): { readonly header: string; readonly value: string }[] {
  // People talk with the assistant in rooms at the service's own address.
  const rooms = services.flatMap((service) => [service, toSocketAddress(service)])
  const additions: EntryPolicy = {
    "img-src": services,
    "connect-src": devServerURL ? [...rooms, toSocketAddress(devServerURL)] : rooms,
    // The development server writes scripts into the page and tells it of changes over a socket.
    ...(devServerURL && { "script-src": ["'unsafe-inline'"] }),
    ...(rendererOrigin !== null && { "frame-src": [rendererOrigin] })
  }
  const value = Object.entries(policy)
    .map(([name, sources]) => [name, ...sources].join(" "))
    .join("; ")
  return [{ header: "content-security-policy", value: addCspSources(value, additions) }]
}

const toSocketAddress = (url: string): string => url.replace(/^http/, "ws")

/** Lets the page sample its own scripts; switched on for a run by `OSKA_RENDERER_PROFILING`. */
function isRendererProfilingEnabled(): boolean {
  return Boolean(process.env["OSKA_RENDERER_PROFILING"])
}
