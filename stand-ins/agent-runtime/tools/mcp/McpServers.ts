/*
 * Keeps connections to MCP servers, which are either programs started here or addresses reached
 * over HTTP. Listing tools, calling one and reading a resource all go through `#open`, which gives
 * the connection at hand or has `connect` make one. A connection that fails or closes is removed
 * from the map, so the next request starts another. After `close` no new ones are made.
 */
import type {
  CallToolResult,
  Client,
  ReadResourceResult,
  Transport
} from "@modelcontextprotocol/client"
import { isDeepStrictEqual } from "node:util"
import { z } from "zod"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { processGuard } from "../commands/ProcessGuard.ts"

/** How a server is started or reached, as the settings or a plugin say. */
export const McpServerSettingsSchema = z.union([
  z.object({
    command: z.string(),
    args: z.array(z.string()).optional(),
    env: z.record(z.string(), z.string()).optional(),
    cwd: z.string().optional()
  }),
  z.object({ url: z.url(), headers: z.record(z.string(), z.string()).optional() })
])
export type McpServerSettings = z.infer<typeof McpServerSettingsSchema>

/** A server, and the plugin that has brought it. */
export type KnownMcpServer = McpServerSettings & { readonly pluginName?: string }

/**
 * Servers may put anything or nothing under `_meta`. What does not fit this shape gives no
 * `appUri`, and the tool is listed all the same.
 */
const toolMeta = z.object({ ui: z.object({ resourceUri: z.string() }) })

export interface McpTool {
  readonly server: string
  readonly pluginName?: string | undefined
  readonly name: string
  readonly description?: string | undefined
  readonly inputSchema: { readonly required?: readonly string[] | undefined }
  /** Of the page that shows what the tool gives. */
  readonly appUri?: string | undefined
}

/** Servers of the settings and plugins. Each begins when something is asked of it, and begins anew after a fall. */
export class McpServers {
  readonly #settings: ReadonlyMap<string, KnownMcpServer>
  /**
   * Holds promises rather than clients: two requests that come while a server is still starting
   * share that one start.
   */
  readonly #clients = new Map<string, Promise<Client>>()
  #isClosed = false

  constructor(settings: Readonly<Record<string, KnownMcpServer>>) {
    this.#settings = new Map(Object.entries(settings))
  }

  get names(): readonly string[] {
    return [...this.#settings.keys()]
  }

  /**
   * Compares by content, and the order of the keys does not matter, so equal settings read anew
   * still match.
   */
  isFor(settings: Readonly<Record<string, KnownMcpServer>>): boolean {
    return isDeepStrictEqual(Object.fromEntries(this.#settings), settings)
  }

  /** One server that does not answer takes no other's tools away. */
  async listTools(signal?: AbortSignal): Promise<{
    readonly tools: readonly McpTool[]
    readonly failures: readonly { readonly server: string; readonly message: string }[]
  }> {
    const answers = await Promise.all(
      this.names.map(async (server) => {
        // Each server's error is caught on its own, since one rejection would make `Promise.all`
        // drop the answers of the others.
        try {
          const client = await this.#open(server)
          const { tools } = await client.listTools({}, options(signal))
          return tools.map(({ name, description, inputSchema, _meta }) => ({
            server,
            pluginName: this.#settings.get(server)?.pluginName,
            name,
            description,
            inputSchema,
            appUri: toolMeta.safeParse(_meta).data?.ui.resourceUri
          }))
        } catch (error) {
          // An abort is the caller's doing and no failure of the server, so it ends the whole
          // listing.
          signal?.throwIfAborted()
          return { server, message: messageOf(error) }
        }
      })
    )
    // A server that answered has given an array, and one that failed a single object, which is how
    // the two are told apart.
    return {
      tools: answers.flatMap((answer) => (Array.isArray(answer) ? answer : [])),
      failures: answers.flatMap((answer) => (Array.isArray(answer) ? [] : [answer]))
    }
  }

  /** As the server answers: a tool that has failed says so with `isError`. */
  async callTool(
    server: string,
    toolName: string,
    input: Readonly<Record<string, unknown>>,
    signal?: AbortSignal
  ): Promise<CallToolResult> {
    const client = await this.#open(server)
    return client.callTool({ name: toolName, arguments: input }, options(signal))
  }

  async readResource(
    server: string,
    uri: string,
    signal?: AbortSignal
  ): Promise<ReadResourceResult["contents"]> {
    const client = await this.#open(server)
    return (await client.readResource({ uri }, options(signal))).contents
  }

  async close(): Promise<void> {
    // Set before the first wait, so that no request can open a server while the others are
    // closing.
    this.#isClosed = true
    // A server that is still starting is waited for and then closed, as it would otherwise outlive
    // this. One whose start fails has nothing to close, and `allSettled` passes over its error.
    const ends = [...this.#clients.values()].map(async (client) => (await client).close())
    await Promise.allSettled(ends)
  }

  #open(server: string): Promise<Client> {
    const settings = this.#settings.get(server)
    if (!settings) throw new Error(`No server is called "${server}"`)
    if (this.#isClosed) throw new Error("The runtime has ended")
    const known = this.#clients.get(server)
    if (known) return known
    const forget = (): void => void this.#clients.delete(server)
    const client = connect(settings, forget)
    // Stored before anything is awaited, so no second request can slip in between and start the
    // server twice.
    this.#clients.set(server, client)
    // Without this a failed start would stay in the map, and each later request would get the same
    // old error. The caller still gets the error from the promise returned below.
    client.catch(forget)
    return client
  }
}

/** A program may have to install itself first. */
const startsWithinMs = 60_000

/**
 * Leaves the key out altogether when there is no signal, instead of passing it as undefined.
 */
const options = (signal: AbortSignal | undefined) => (signal ? { signal } : {})

async function connect(settings: McpServerSettings, onClose: () => void): Promise<Client> {
  // Most sessions use no server.
  const { Client } = await import("@modelcontextprotocol/client")
  const client = new Client({ name: "oska-agent-runtime", version: "1.0.0" })
  let stopWatching: (() => void) | undefined
  // Set before connecting, so that a fall during the start is noticed too. By then nothing is
  // watched yet, hence the optional call.
  const onclose = (): void => {
    stopWatching?.()
    onClose()
  }
  Object.assign(client, { onclose } satisfies Partial<Client>)
  const transport = "url" in settings ? await reach(settings) : await start(settings)
  try {
    await client.connect(transport, { timeout: startsWithinMs })
  } catch (error) {
    // The program may be running already although the handshake has failed or taken too long;
    // closing the transport keeps it from being left behind.
    await transport.close()
    throw error
  }
  // Only a started program has a process to watch, and its id is known once the transport has
  // started. A server reached by address skips this.
  if ("pid" in transport && typeof transport.pid === "number") {
    stopWatching = processGuard.watch(transport.pid)
  }
  return client
}

async function reach({
  url,
  headers
}: Extract<McpServerSettings, { url: string }>): Promise<Transport> {
  const { StreamableHTTPClientTransport } = await import("@modelcontextprotocol/client")
  return new StreamableHTTPClientTransport(new URL(url), {
    ...(headers && { requestInit: { headers } })
  })
}

/**
 * The program gets the library's default environment, a small choice of variables and not all that
 * this process has. What it needs beyond them must stand in `env`, which also wins where both name
 * the same one.
 */
async function start(
  settings: Extract<McpServerSettings, { command: string }>
): Promise<Transport> {
  const { getDefaultEnvironment, StdioClientTransport } =
    await import("@modelcontextprotocol/client/stdio")
  const { command, args = [], env, cwd } = settings
  return new StdioClientTransport({
    command,
    args: [...args],
    env: { ...getDefaultEnvironment(), ...env },
    // Its words are for nobody here, and may hold keys.
    stderr: "ignore",
    ...(cwd !== undefined && { cwd })
  })
}
