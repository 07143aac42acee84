import { getLogger } from "../../../base/telemetry/index.ts"
import { BUILD_HOME_SERVER } from "./hostedService.ts"
import { parseServerURL } from "./parseServerURL.ts"
import { loggableHost, type DesktopConfig } from "./RuntimeConfig.ts"
import { classifyServerRelation } from "./serverCheck.ts"

const logger = getLogger("account")

/** A home server that is not the one that the app comes with. */
export interface CustomServer {
  /** The setting that names it. */
  readonly source: string
  readonly wendleURL: string
}

export interface HomeServer {
  readonly config: DesktopConfig
  /** Its user cannot choose another one. */
  readonly isManaged: boolean
}

export interface HomeServerSources {
  /** What an administrator has set for this machine's users. */
  readonly managed: string | null
  readonly environment: string | null
  /** What the user has chosen in the app. */
  readonly chosen: string | null
}

/** The first that names a server, or else the one that the app comes with. */
export function findHomeServer({ managed, environment, chosen }: HomeServerSources): HomeServer {
  const fixed =
    toCustomServer("managed_preferences", managed) ??
    toCustomServer("OSKA_SERVICE_URL", environment)
  const server = fixed ?? toCustomServer("user", chosen) ?? BUILD_HOME_SERVER
  const config =
    "source" in server ? { wendleURL: server.wendleURL, wendleWsURL: null } : BUILD_HOME_SERVER
  return { config, isManaged: fixed !== null }
}

/** Null for a setting that names no server. */
export function toCustomServer(
  source: string,
  text: string | null
): CustomServer | typeof BUILD_HOME_SERVER | null {
  if (text === null) return null
  const wendleURL = parseServerURL(text)
  if (wendleURL === null) {
    const rejectedHost = loggableHost(text)
    logger.error("desktop_home_server", { stage: "source_rejected", source, rejectedHost })
    return null
  }
  const isOwn = classifyServerRelation(wendleURL, BUILD_HOME_SERVER.wendleURL) === "build_server"
  return isOwn ? BUILD_HOME_SERVER : { source, wendleURL }
}
