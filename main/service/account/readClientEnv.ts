import { resolveServiceURL } from "./resolveServiceURL.ts"

/** What the service tells its clients about where things are, by the service's own names. */
export interface ClientEnv {
  /** Files are uploaded to addresses that begin so, and read from there. */
  readonly FILE_UPLOAD_URL_PREFIXES: readonly string[]
  /** The service's file store, which knows its users by their cookies. */
  readonly ZIDOVA_BROWSER_URL?: string
  /** Where speech is written down while people talk. Older services lack it. */
  readonly RTT_WS_URL?: string
}

/** Of the service that the app is configured for, which keeps files under its own address. */
export async function readClientEnv(): Promise<ClientEnv> {
  return {
    FILE_UPLOAD_URL_PREFIXES: [resolveServiceURL("storage/").href],
    RTT_WS_URL: resolveServiceURL("").href.replace(/^http/, "ws")
  }
}
