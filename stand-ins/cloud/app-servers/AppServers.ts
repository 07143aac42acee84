import type { CallToolResult, Client, Transport } from "@modelcontextprotocol/client"
import { TRPCError } from "@trpc/server"
import { createRequire } from "node:module"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"

/** A use of a connected server's tool. */
export interface ServerCall {
  readonly server: string
  readonly tool: string
  readonly arguments: Readonly<Record<string, unknown>>
}

const { resolve: toProgram } = createRequire(import.meta.url)
const besidePackage = (name: string): string =>
  toProgram(`@modelcontextprotocol/${name}`).replace(/server\.js$/, "index.js")

/** By the id of the integration, the program that answers for it. */
const programs: Readonly<Record<string, () => string>> = {
  "budget-allocator": () => besidePackage("server-budget-allocator"),
  clock: () => besidePackage("server-basic-react"),
  "market-stalls": () => toProgram("./market-stalls/server.ts")
}

/** The servers to which people have connected the service. Each starts when something is asked of it. */
class AppServers {
  /** In which servers keep what they have to remember. */
  folder: string | undefined
  readonly #clients = new Map<string, Promise<Client>>()

  has(integrationId: string): boolean {
    return Object.hasOwn(programs, integrationId)
  }

  /** Refuses servers that nobody has connected. */
  of({ type, integrationId = "" }: AppProvider): Promise<Client> {
    if (type === "connector" && this.has(integrationId)) {
      return this.#open(integrationId)
    }
    throw new TRPCError({ code: "NOT_FOUND", message: "No such integration" })
  }

  /** A server that fails is part of the answer, as it is for the model. */
  async call({ server, tool, arguments: input }: ServerCall): Promise<CallToolResult> {
    try {
      const client = await this.#open(server)
      return await client.callTool({ name: tool, arguments: input })
    } catch (error) {
      return { isError: true, content: [{ type: "text", text: String(error) }] }
    }
  }

  #open(id: string): Promise<Client> {
    const known = this.#clients.get(id)
    if (known) return known
    const opened = this.#connect(id)
    this.#clients.set(id, opened)
    // The next one who asks starts it again.
    opened.catch(() => this.#clients.delete(id))
    return opened
  }

  /** One more of them, for the caller alone. */
  async start(id: string): Promise<Transport> {
    const { StdioClientTransport } = await import("@modelcontextprotocol/client/stdio")
    return new StdioClientTransport({
      command: process.execPath,
      args: [programs[id]!(), "--stdio"],
      stderr: "ignore",
      ...(this.folder !== undefined && { cwd: this.folder })
    })
  }

  async #connect(id: string): Promise<Client> {
    // Most days nobody asks for an app, and the service starts with every start of the window.
    const { Client } = await import("@modelcontextprotocol/client")
    const client = new Client({ name: "oska-cloud", version: "1.0.0" })
    Object.assign(client, { onclose: () => this.#clients.delete(id) } satisfies Partial<Client>)
    await client.connect(await this.start(id))
    return client
  }
}

export const appServers = new AppServers()
