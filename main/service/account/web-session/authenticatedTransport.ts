import type { Session } from "#desktop-shell"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import { getHomeDesktopConfig, getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import type { Fetch } from "../service-client/withHeadersDeadline.ts"
import {
  getCurrentAuthSession,
  noticeUnauthorized,
  resolveWendleBearer
} from "../sign-in/runningAuth.ts"
import {
  classifyAuthDestinationByOrigins,
  isWendleSessionPath,
  type AuthDestination
} from "./authDestinations.ts"
import { TenantFence } from "./TenantFence.ts"

/** Who is signed in, as far as requests are concerned. */
export interface RequestAuth {
  /** Each sign-in has another version. */
  readonly getSession: () => { readonly version: number } | null
  /** May take its time, since a token may have to be renewed first. */
  readonly resolveBearer: () => Promise<{ readonly token: string | null }>
  /** The service has refused this token. */
  readonly noticeUnauthorized: (token: string) => void
}

/** The procedures after which the service answers for another organization or workspace. */
const TENANT_SWITCH = /^\/api\/trpc\/session\.setActive(?:Organization|Workspace)$/

const switches = new Listeners(logFault)

/**
 * Calls back as soon as the person is being moved to another organization or workspace. What is sent for the old
 * one from then on would reach the new one. Gives the function that ends it.
 */
export const followTenantSwitches = switches.subscribe

/** The session's requests, with the token of whoever is signed in to this process. */
export function installAuthenticatedTransport(
  session: Pick<Session, "fetch">
): Pick<Session, "fetch"> {
  const fetch = makeAuthenticatedTransport((url, init) => session.fetch(url, init), {
    getSession: getCurrentAuthSession,
    resolveBearer: resolveWendleBearer,
    noticeUnauthorized
  })
  return { fetch }
}

/**
 * Sends requests with the token of whoever is signed in, to the service and to nobody else but the
 * servers that came with its configuration. Every request of the pages and of this process for the
 * account's data goes this way.
 */
export function makeAuthenticatedTransport(
  fetch: Fetch,
  { getSession, resolveBearer, noticeUnauthorized }: RequestAuth
): Fetch {
  const tenants = new TenantFence()

  return async (url, init = {}) => {
    const destination = classifyDestination(url)
    if (!destination) return fetch(url, init)
    const askedBy = getSession()
    if (askedBy) await tenants.pass(askedBy.version)
    const { token } = await resolveBearer()
    const session = getSession()
    // Somebody else may have signed in meanwhile, whom the request is none of.
    if (askedBy && askedBy.version !== session?.version) {
      throw new DOMException("The account has changed", "AbortError")
    }
    if (!token) return fetch(url, init)

    const headers = new Headers(init.headers)
    headers.set("authorization", `Bearer ${token}`)
    const isSwitch = session !== null && TENANT_SWITCH.test(new URL(url).pathname)
    const fence = isSwitch ? tenants.switchSent(session.version) : null
    if (isSwitch) switches.tell()
    try {
      const response = await fetch(url, { ...init, headers })
      if (response.status === 401 && destination === "session-authority") noticeUnauthorized(token)
      return response
    } finally {
      if (fence !== null) tenants.switchAnswered(fence)
    }
  }
}

function classifyDestination(url: string): AuthDestination | null {
  const { origin, pathname } = new URL(url)
  if (origin !== new URL(getResolvedDesktopConfig().wendleURL).origin) {
    return classifyAuthDestinationByOrigins(url, getHomeDesktopConfig())
  }
  return isWendleSessionPath(pathname) ? "session-authority" : null
}
