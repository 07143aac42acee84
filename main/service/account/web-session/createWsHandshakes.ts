import type { Agent } from "node:https"
import type { Socket } from "node:net"
import { getCACertificates } from "node:tls"
import { findProxyAgent, type PrivateHost, type Session } from "#desktop-shell"
import type { Logger } from "../../../base/telemetry/index.ts"
import { resolveWendleBearer } from "../sign-in/runningAuth.ts"

/** Names a socket in the log. */
export interface WsLabel {
  readonly logger: Logger
  readonly socketName: string
}

/** What the opening of a WebSocket to the service needs. */
export interface WsHandshakeOptions {
  readonly headers: Readonly<Record<string, string>>
  /** Certificates of authorities, in PEM. Without them those count that Node knows. */
  readonly ca?: readonly string[]
  /** Leads to the service, where its name alone does not. */
  readonly createConnection?: () => Socket
  readonly agent?: Agent
  readonly isViaProxy?: boolean
}

export type BuildWendleWsHandshakeOptions = (socket: {
  readonly wsUrl: string
  readonly logLabel: WsLabel
}) => Promise<WsHandshakeOptions>

/** Opens WebSockets to the service as whoever is signed in, through the proxy that serves it. */
export function createWsHandshakes({
  cookies,
  privateHosts,
  connectToPrivateHost,
  resolveBearer = resolveWendleBearer
}: {
  readonly cookies: Pick<Session["cookies"], "get">
  readonly privateHosts: readonly PrivateHost[]
  readonly connectToPrivateHost: (host: PrivateHost) => Socket
  readonly resolveBearer?: () => Promise<{ readonly token: string | null }>
}): BuildWendleWsHandshakeOptions {
  async function buildCookieHeader(url: string, { logger, socketName }: WsLabel): Promise<string> {
    try {
      return (await cookies.get(url)).map(({ name, value }) => `${name}=${value}`).join("; ")
    } catch (error) {
      logger.warn(`Failed to read ${socketName} cookies`, { error })
      return ""
    }
  }

  return async ({ wsUrl, logLabel }) => {
    const httpUrl = wsUrl.replace(/^ws/, "http")
    const { token } = await resolveBearer()
    const cookie = await buildCookieHeader(httpUrl, logLabel)
    const headers = {
      ...(token && { authorization: `Bearer ${token}` }),
      ...(cookie && { cookie })
    }
    const { hostname } = new URL(httpUrl)
    const host = privateHosts.find(({ name }) => name === hostname)
    if (host) return { headers, createConnection: () => connectToPrivateHost(host) }
    const ca = resolveCaCertificates(logLabel)
    const agent = await findProxyAgent(httpUrl)
    if (agent) logLabel.logger.info(`Using proxy for ${logLabel.socketName}`)
    return { headers, ...(ca.length > 0 && { ca }), ...(agent && { agent, isViaProxy: true }) }
  }
}

/** Organizations add authorities of their own to the system. */
function resolveCaCertificates({ logger }: WsLabel): readonly string[] {
  const found = (["default", "system"] as const).flatMap((set) => {
    try {
      return getCACertificates(set)
    } catch (error) {
      logger.warn("Failed to read CA certificates", { set, error })
      return []
    }
  })
  return [...new Set(found)]
}
