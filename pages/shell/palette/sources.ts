/*
 * Registers what the palette can be narrowed to. Sources are filtered by what the account may use,
 * and the scopes are then built from the filtered sources plus the command scopes. The order of
 * the arrays is the order of the results.
 */
import { paletteCommands } from "#shared/desktop/keybindings/index.ts"
import type { Access } from "../../service/account/index.ts"
import { agentSource } from "./agents/AgentRows.tsx"
import { botSource } from "./bots/BotRows.tsx"
import { chatSource } from "./chats/CmdkChats.tsx"
import type { PaletteScope, PaletteSource } from "./PaletteSource.ts"
import { sessionSource } from "./sessions/SessionRows.tsx"

/** Where rows come from besides the commands, the first on top. */
const sources = [sessionSource, chatSource, agentSource, botSource] as const

const commandScopes = [
  { name: "commands", prefix: ">", command: paletteCommands.searchCommands },
  // What can be done to the open one.
  { name: "session", prefix: "/" }
] as const satisfies readonly PaletteScope[]

/**
 * Derived from the array, so a source added there joins the type by itself.
 */
type SourceName = (typeof sources)[number]["name"]
export type ScopeName = SourceName | (typeof commandScopes)[number]["name"]

export interface Source extends PaletteSource {
  readonly name: SourceName
}
export interface Scope extends PaletteScope {
  readonly name: ScopeName
}

/**
 * A source without isOffered is there for everybody.
 */
export const listSources = (access: Access): readonly Source[] =>
  sources.filter(({ isOffered }: Source) => isOffered?.(access) ?? true)

/**
 * Expects sources that listSources has already filtered. The session scope needs an open session,
 * so it goes without one.
 */
export const listScopes = (sources: readonly Source[], hasSession: boolean): readonly Scope[] => [
  ...commandScopes.filter(({ name }) => name !== "session" || hasSession),
  ...sources
]
