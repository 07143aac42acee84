import type { CallToolResult, Client } from "@modelcontextprotocol/client"
import { LOCAL_BRIDGE_CALL_META_KEYS } from "#shared/service/local-bridge/localBridge.ts"
import type { BridgeLine } from "./BridgeLine.ts"

/** A tool's call of a chat, by whose id its approval is found. */
export interface ComputerCall {
  readonly toolCallId: string
  readonly tool: string
  readonly arguments: Readonly<Record<string, unknown>>
}

export type ComputerAnswer =
  | { readonly type: "answered"; readonly result: CallToolResult }
  /** The person is being asked on their computer. Once they have answered, the very call is made again. */
  | { readonly type: "await_desktop_approval"; readonly toolCallId: string }

/** Far longer than anybody leaves a shell command running. */
const CALL_TIMEOUT_MS = 600_000
const WAITING_CODES: ReadonlySet<unknown> = new Set(["awaiting_approval", "read_awaiting_approval"])

/** The machine in the cloud on which the assistant works for a chat, as far as it reaches the person's computer. */
export class Workspace {
  readonly #client: Client

  private constructor(client: Client) {
    this.#client = client
  }

  /** Waits for the computer. */
  static async open(line: BridgeLine, chatId: string): Promise<Workspace> {
    // Most days nobody shares a folder, and the service starts with every start of the window.
    const { Client } = await import("@modelcontextprotocol/client")
    const client = new Client(
      { name: "oska-workspace", version: "1.0.0" },
      { versionNegotiation: { mode: "auto" } }
    )
    line.open(chatId)
    await client.connect(line)
    return new Workspace(client)
  }

  async call(
    { toolCallId, tool, arguments: values }: ComputerCall,
    signal?: AbortSignal
  ): Promise<ComputerAnswer> {
    const result = await this.#client.callTool(
      {
        name: tool,
        arguments: values,
        _meta: { [LOCAL_BRIDGE_CALL_META_KEYS.toolCallId]: toolCallId }
      },
      { timeout: CALL_TIMEOUT_MS, ...(signal && { signal }) }
    )
    return WAITING_CODES.has(readCode(result))
      ? { type: "await_desktop_approval", toolCallId }
      : { type: "answered", result }
  }

  /** The computer is needed no more. */
  close(): Promise<void> {
    return this.#client.close()
  }
}

const readCode = ({ structuredContent }: CallToolResult): unknown =>
  (structuredContent as { readonly code?: unknown } | undefined)?.code
