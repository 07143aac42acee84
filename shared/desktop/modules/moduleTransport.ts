import type { OskaModuleScope } from "./OskaModuleScope.ts"

/** Asks the main process for a module's port. */
export interface OskaModuleConnection {
  /** Tells the port apart from those of other connections. */
  readonly connectionId: string
  readonly moduleId: string
  readonly scope: OskaModuleScope
}

/** What the bridge script gives the main view, at `window.oskaModuleTransport`. */
export interface OskaModuleTransport {
  /** Rejects when the main process refuses. The port comes in a message to the page's own window. */
  readonly connect: (connection: OskaModuleConnection) => Promise<void>
}

/** Named channels between the main view's bridge script and the main process. */
export const OskaModuleChannels = {
  /** Request: a connection. */
  CONNECT: "oska-modules:connect",
  /** Event: the id of a connection, with its port. */
  PORT: "oska-modules:port",
  /** Event: a tab request, with the port that takes the answer. */
  TAB_REQUEST: "oska-modules:tab-request"
} as const

const PORT_MESSAGE = "wendle-desktop:module-port"
const TAB_MESSAGE = "wendle-desktop:tab-request"

/** The message that carries a module's port from the bridge script to its page. */
export function portMessage(connectionId: string) {
  return { type: PORT_MESSAGE, connectionId } as const
}

export function isPortMessage(data: unknown, connectionId: string): boolean {
  return isMessage(data, PORT_MESSAGE) && data.connectionId === connectionId
}

/** Asks a page for something that it does with its panel tabs. */
export interface TabMessage {
  readonly channel: string
  readonly input: unknown
}

export function tabMessage({ channel, input }: TabMessage) {
  return { type: TAB_MESSAGE, channel, input } as const
}

export function decodeTabMessage(data: unknown): TabMessage | null {
  if (!isMessage(data, TAB_MESSAGE) || typeof data.channel !== "string") return null
  return { channel: data.channel, input: data.input }
}

function isMessage(data: unknown, type: string): data is Readonly<Record<string, unknown>> {
  return typeof data === "object" && data !== null && "type" in data && data.type === type
}
