import type {
  AuthProvider,
  Client,
  FetchLike,
  OAuthClientProvider
} from "@modelcontextprotocol/client"
import { appServers } from "../app-servers/AppServers.ts"

/** As whom the service comes to a server. */
export interface ServerIdentity {
  readonly headers?: Readonly<Record<string, string>>
  readonly authProvider?: AuthProvider | OAuthClientProvider
}

/** How a server receives the service. */
export type Welcome = "open" | "refused" | "no server"

/** People wait for it, and a page says meanwhile that it looks. */
const answersWithinMs = 10_000

/** Servers of the store are programs of the service's own: "program:clock". */
export async function openServer(
  server: string,
  { headers, authProvider }: ServerIdentity = {}
): Promise<Client> {
  // Most days nobody connects anything, and the service starts with every start of the window.
  const { Client, StreamableHTTPClientTransport } = await import("@modelcontextprotocol/client")
  const client = new Client({ name: "oska-cloud", version: "1.0.0" })
  const url = new URL(server)
  const transport =
    url.protocol === "program:"
      ? await appServers.start(url.pathname)
      : new StreamableHTTPClientTransport(url, {
          ...(headers && { requestInit: { headers } }),
          ...(authProvider && { authProvider }),
          fetch: patientFetch
        })
  await client.connect(transport, { timeout: answersWithinMs })
  return client
}

/** Some servers greet everybody, and look who it is when something is asked. */
export async function knockAt(server: string, identity?: ServerIdentity): Promise<Welcome> {
  try {
    const client = await openServer(server, identity)
    try {
      if (client.getServerCapabilities()?.tools) await client.listTools()
    } finally {
      await client.close()
    }
    return "open"
  } catch (error) {
    return (await isRefusal(error)) ? "refused" : "no server"
  }
}

/** Waits for a while and not for ever: the client's own limit leaves out some requests. */
export const patientFetch: FetchLike = (url, init) => {
  const signals = [AbortSignal.timeout(answersWithinMs), ...(init?.signal ? [init.signal] : [])]
  return fetch(url, { ...init, signal: AbortSignal.any(signals) })
}

export async function isRefusal(error: unknown): Promise<boolean> {
  const { SdkHttpError, UnauthorizedError } = await import("@modelcontextprotocol/client")
  if (error instanceof UnauthorizedError) return true
  return error instanceof SdkHttpError && [401, 403].includes(error.status)
}
