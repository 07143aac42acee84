import { getResolvedDesktopConfig, readClientEnv } from "../../service/account/index.ts"

export interface WsUrlSources {
  /** Of the service that the app was built for, while that one is asked. */
  readonly getBuildURL: () => string | null
  /** How the deployment is set up, by its own names. */
  readonly readClientEnv: (() => Promise<{ readonly RTT_WS_URL?: unknown }>) | null
}

const ownSources: WsUrlSources = {
  getBuildURL: () => getResolvedDesktopConfig().wendleWsURL,
  readClientEnv
}

/** Where words are written down while they are spoken. Null where the service doesn't do that. */
export async function resolveWendleWsURL({
  getBuildURL,
  readClientEnv
}: WsUrlSources = ownSources): Promise<string | null> {
  const buildURL = getBuildURL()
  if (buildURL) return buildURL
  if (!readClientEnv) throw new Error("The wendle-ws URL resolver is not initialized")
  const { RTT_WS_URL: address } = await readClientEnv()
  if (typeof address !== "string") return null
  const { protocol, host } = new URL(address)
  if (protocol !== "wss:") {
    throw new Error(`The deployment's RTT_WS_URL must use wss:, not ${protocol}`)
  }
  return `${protocol}//${host}`
}
