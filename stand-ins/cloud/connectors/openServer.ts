import type {
  AuthOptions,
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
export type Welcome = "open" | "refused" | "busy" | "old transport" | "no server"

/** What a server says of its sign-in when it refuses somebody unknown. */
export type SignInTerms = Pick<AuthOptions, "resourceMetadataUrl" | "scope">

/** People wait for it, and a page says meanwhile that it looks. */
const answersWithinMs = 10_000
/** A program of the service's own begins when somebody asks, and a busy machine takes its time. */
const startsWithinMs = 60_000

/** Servers of the store are programs of the service's own: "program:clock". */
export async function openServer(
  server: string,
  { headers, authProvider }: ServerIdentity = {},
  patienceMs = answersWithinMs
): Promise<Client> {
  // Most days nobody connects anything, and the service starts with every start of the window.
  const { Client } = await import("@modelcontextprotocol/client")
  const client = new Client({ name: "oska-cloud", version: "1.0.0" })
  const url = new URL(server)
  if (url.protocol === "program:") {
    await client.connect(await appServers.start(url.pathname), { timeout: startsWithinMs })
    return client
  }
  const { WebTransport } = await import("./WebTransport.ts")
  const transport = new WebTransport(url, {
    ...(headers && { requestInit: { headers } }),
    ...(authProvider && { authProvider }),
    // For more rights, the person has to agree.
    onInsufficientScope: "throw",
    fetch: fetchWithin(patienceMs)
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
    if (await isRefusal(error)) return "refused"
    const { SdkHttpError } = await import("@modelcontextprotocol/client")
    if (!(error instanceof SdkHttpError)) return "no server"
    if (busyStatuses.has(error.status)) return "busy"
    return (await speaksOldTransport(server, identity)) ? "old transport" : "no server"
  }
}

const busyStatuses = new Set([429, 502, 503, 504])

/** Such a server tells in an endless answer where it wants to be asked. */
async function speaksOldTransport(server: string, identity?: ServerIdentity): Promise<boolean> {
  const enough = new AbortController()
  try {
    const headers = { ...identity?.headers, accept: "text/event-stream" }
    const { body } = await patientFetch(server, { headers, signal: enough.signal })
    let text = ""
    for await (const chunk of body?.pipeThrough(new TextDecoderStream()) ?? []) {
      text += chunk
      if (/^event: ?endpoint$/m.test(text)) return true
      if (text.length > 1000) break
    }
    return false
  } catch {
    return false
  } finally {
    enough.abort()
  }
}

/** Comes unknown, to hear how one signs in. Many servers say nothing of it. */
export async function askForTerms(server: string): Promise<SignInTerms> {
  const { extractWWWAuthenticateParams, UnauthorizedError } =
    await import("@modelcontextprotocol/client")
  let terms: SignInTerms = {}
  await knockAt(server, {
    authProvider: {
      token: () => Promise.resolve(undefined),
      onUnauthorized({ response }) {
        const { resourceMetadataUrl, scope } = extractWWWAuthenticateParams(response)
        terms = { ...(resourceMetadataUrl && { resourceMetadataUrl }), ...(scope && { scope }) }
        return Promise.reject(new UnauthorizedError())
      }
    }
  })
  return terms
}

/** Waits for a while and not for ever: the client's own limit leaves out some requests. */
const fetchWithin =
  (patienceMs: number): FetchLike =>
  (url, init) => {
    const signals = [AbortSignal.timeout(patienceMs), ...(init?.signal ? [init.signal] : [])]
    return fetch(url, { ...init, signal: AbortSignal.any(signals) })
  }

export const patientFetch = fetchWithin(answersWithinMs)

export async function isRefusal(error: unknown): Promise<boolean> {
  const { InsufficientScopeError, SdkHttpError, UnauthorizedError } =
    await import("@modelcontextprotocol/client")
  if (error instanceof UnauthorizedError || error instanceof InsufficientScopeError) return true
  return error instanceof SdkHttpError && [401, 403].includes(error.status)
}

/** What the person would have to agree to besides, for a server that wants more than it was given. */
export async function findMissingScope(
  error: unknown,
  granted: string | undefined
): Promise<string | undefined> {
  const { computeScopeUnion, InsufficientScopeError } = await import("@modelcontextprotocol/client")
  return error instanceof InsufficientScopeError
    ? computeScopeUnion(granted, error.requiredScope)
    : undefined
}
