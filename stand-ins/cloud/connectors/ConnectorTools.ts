import type { CallToolResult } from "@modelcontextprotocol/client"
import { TRPCError } from "@trpc/server"
import { getEffectiveToolPermission } from "#shared/records/connectors/toolPermission.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import type { ConnectorPreferences } from "#shared/service/connectors.ts"
import { withPreferences } from "#shared/service/withPreferences.ts"
import type { Account } from "../people/Account.ts"
import { chooseTool, namesConnector } from "./chooseTool.ts"
import { ConnectorStore, type KnownConnector } from "./ConnectorStore.ts"
import { withConnector } from "./withConnector.ts"

/** A connector as answers speak of it. */
export interface UsedConnector {
  readonly id: string
  readonly name: string
  readonly displayName: string
}

export interface ConnectorCall {
  readonly tool: string
  readonly arguments: Readonly<Record<string, unknown>>
}

/** How far an answer has come with a connector. */
export type ConnectorUse = { readonly connector: UsedConnector } &
  /** The connector's server is at work. */
  (
    | {
        readonly state: "calling"
        readonly call: ConnectorCall
        readonly outcome: Promise<ConnectorUse>
      }
    | { readonly state: "called"; readonly call: ConnectorCall; readonly result: CallToolResult }
    /** The person wants to be asked before each call, or has not let a task use the connector. */
    | { readonly state: "must ask"; readonly call: ConnectorCall; readonly isForTask: boolean }
    | { readonly state: "switched off" | "needs connection" | "no answer" | "no tool" }
  )

/** A server may have to work for it. */
export const callTakesAtMostMs = 60_000

/** What a person's connectors can do for answers, as far as the person lets them. */
export class ConnectorTools {
  readonly #account: Account
  readonly #isAllowedForTask: ((connectorId: string) => boolean) | undefined

  /** `isAllowedForTask` takes the place of what the person has chosen for answers that they read at once. */
  constructor(account: Account, isAllowedForTask?: (connectorId: string) => boolean) {
    this.#account = account
    this.#isAllowedForTask = isAllowedForTask
  }

  /**
   * Answers a question with a connector that it names, or with one of those that were chosen for it.
   * Undefined when none has to do with it.
   */
  async answer(
    question: string,
    chosen: readonly string[],
    { isWanted = false } = {}
  ): Promise<ConnectorUse | undefined> {
    for (const connector of new ConnectorStore(this.#account).all()) {
      if (connector.server === null) continue
      const isChosen = chosen.includes(connector.id) || chosen.includes(connector.name)
      const naming = namesConnector(question, toUsed(connector).displayName)
      if (!isChosen && !naming) continue
      const isCertain = naming === "asks it" || (isChosen && isWanted)
      const use = await this.#use(connector, question, isCertain)
      if (use) return use
    }
    return undefined
  }

  /** Makes a call that the person has allowed, unless the connector has been switched off since. */
  async call(
    connectorId: string,
    call: ConnectorCall,
    isAlwaysAllowed: boolean
  ): Promise<ConnectorUse | undefined> {
    const connector = new ConnectorStore(this.#account).all().find(({ id }) => id === connectorId)
    if (!connector) return undefined
    if (isAlwaysAllowed) this.#allowAlways(connectorId, call.tool)
    return this.#isSwitchedOff(connector)
      ? { connector: toUsed(connector), state: "switched off" }
      : this.#begin(connector, call)
  }

  async #use(
    known: KnownConnector,
    question: string,
    isCertain: boolean
  ): Promise<ConnectorUse | undefined> {
    const connector = toUsed(known)
    if (known.credentials.length === 0) return undefined
    if (this.#isSwitchedOff(known))
      return isCertain ? { connector, state: "switched off" } : undefined
    const store = new ConnectorStore(this.#account)
    const listed = await withConnector(store, known.id, (client) => client.listTools()).catch(
      toTrouble
    )
    if (typeof listed === "string") return { connector, state: listed }
    const chosen = chooseTool(question, listed.tools, isCertain)
    if (!chosen) return isCertain ? { connector, state: "no tool" } : undefined
    const { tool, ...call } = chosen
    const stored = this.#preferences[known.id]?.toolPreferences[tool.name]
    const use = { tool: tool.name, ...call }
    const isAllowed =
      this.#isAllowedForTask?.(known.id) ??
      getEffectiveToolPermission(stored, tool.annotations) === "allow"
    const isForTask = this.#isAllowedForTask !== undefined
    return isAllowed
      ? this.#begin(known, use)
      : { connector, state: "must ask", call: use, isForTask }
  }

  #begin(known: KnownConnector, call: ConnectorCall): ConnectorUse {
    return { connector: toUsed(known), state: "calling", call, outcome: this.#call(known, call) }
  }

  async #call(known: KnownConnector, call: ConnectorCall): Promise<ConnectorUse> {
    const connector = toUsed(known)
    const { ProtocolError } = await import("@modelcontextprotocol/client")
    const { CONNECTION_LOST } = await import("./WebTransport.ts")
    const store = new ConnectorStore(this.#account)
    const request = { name: call.tool, arguments: call.arguments }
    const result = await withConnector(
      store,
      known.id,
      (client) =>
        client.callTool(request, { timeout: callTakesAtMostMs }).catch((error: unknown) => {
          // The server has answered: it doesn't want this call.
          if (error instanceof ProtocolError && error.data !== CONNECTION_LOST) {
            return failure(error.message)
          }
          throw error
        }),
      callTakesAtMostMs
    ).catch(toTrouble)
    return typeof result === "string"
      ? { connector, state: result }
      : { connector, state: "called", call, result }
  }

  #allowAlways(connectorId: string, functionName: string): void {
    const tools = [{ functionName, permission: "allow" as const }]
    const { here } = this.#account
    here.write("connector-preferences", withPreferences(this.#preferences, { connectorId, tools }))
  }

  get #preferences(): ConnectorPreferences {
    return this.#account.here.read<ConnectorPreferences>("connector-preferences", {})
  }

  #isSwitchedOff({ id }: KnownConnector): boolean {
    return this.#preferences[id]?.isEnabled === false
  }
}

const toUsed = ({ id, name, title }: KnownConnector): UsedConnector => ({
  id,
  name,
  displayName: title ?? toTitleCase(name)
})

const toTrouble = (error: unknown): "needs connection" | "no answer" =>
  error instanceof TRPCError && error.code === "PRECONDITION_FAILED"
    ? "needs connection"
    : "no answer"

const failure = (text: string): CallToolResult => ({
  isError: true,
  content: [{ type: "text", text }]
})
