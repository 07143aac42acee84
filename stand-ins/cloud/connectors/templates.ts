/*
 * Holds the connectors that the store offers and turns a chosen one, with the parameters somebody
 * filled in, into a server address and headers. The list is what people see, and a separate map
 * from id to function makes the server. openTemplate joins the two by id and throws a TRPCError
 * when no server can come of it.
 */
import { TRPCError } from "@trpc/server"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"

/**
 * Within this module it hides TypeScript's built-in utility type of the same name.
 */
type Parameters = Readonly<Record<string, string>>

/** What a template makes of the parameters that somebody has given. */
export interface TemplateServer {
  /**
   * Either a "program:" address, for which openServer starts a program, or a web address that it
   * connects to.
   */
  readonly server: string
  /** Of a server that doesn't let everybody in. */
  readonly headers?: Readonly<Record<string, string>>
}

/**
 * An id needs an entry in the servers map as well, or openTemplate can't open it. For own-server,
 * the parameter keys are the names that openOwnServer destructures, and the options of "path" have
 * to match the list it checks against.
 */
export const templates: StoreIntegration[] = [
  {
    id: "budget",
    name: { en: "Budget Planner", de: "Budgetplaner" },
    description: {
      en: "Divides a budget and compares it with others of the trade",
      de: "Teilt ein Budget auf und vergleicht es mit anderen der Branche"
    },
    is_popular: true,
    tags: ["business", "data"],
    auth_type: "NO_AUTH",
    parameters: []
  },
  {
    id: "clock",
    name: { en: "Harbour Clock", de: "Hafenuhr" },
    description: { en: "Tells what time it is", de: "Sagt, wie spät es ist" },
    tags: ["productivity"],
    auth_type: "NO_AUTH",
    parameters: []
  },
  {
    id: "market-stalls",
    name: { en: "Market Stalls", de: "Marktstände" },
    description: {
      en: "Shows the plan of the harbour market, and lets its stalls",
      de: "Zeigt den Plan des Hafenmarkts und vermietet seine Stände"
    },
    is_popular: true,
    tags: ["business"],
    auth_type: "NO_AUTH",
    parameters: []
  },
  {
    id: "own-server",
    name: { en: "Server on This Computer", de: "Server auf diesem Computer" },
    description: {
      en: "Any MCP server that you run yourself, by its port",
      de: "Jeder MCP-Server, den Sie selbst betreiben, über seinen Port"
    },
    tags: ["development"],
    auth_type: "HTTP",
    parameters: [
      { key: "port", name: { en: "Port" }, type: "text" },
      {
        key: "path",
        name: { en: "Path", de: "Pfad" },
        type: "select",
        options: [{ value: "/mcp" }, { value: "/" }]
      },
      { key: "token", name: { en: "Token" }, type: "secret" }
    ]
  },
  {
    id: "weather",
    name: { en: "Sea Weather", de: "Seewetter" },
    description: {
      en: "Wind, waves and tides along the coast",
      de: "Wind, Wellen und Gezeiten an der Küste"
    },
    is_coming_soon: true,
    tags: [],
    auth_type: "NO_AUTH",
    parameters: []
  }
]

/** By the template's id. Of one that is still to come there is no server. */
const servers = new Map<string, (parameters: Parameters) => TemplateServer>([
  ["budget", () => ({ server: "program:budget-allocator" })],
  ["clock", () => ({ server: "program:clock" })],
  ["market-stalls", () => ({ server: "program:market-stalls" })],
  ["own-server", openOwnServer]
])

/** Refuses what the template can make nothing of. */
export function openTemplate(id: string, parameters: Parameters): TemplateServer {
  const open = servers.get(id)
  // An unknown id ends here, and so does "weather", which is listed but has no entry in the map.
  if (!open) throw new TRPCError({ code: "NOT_FOUND" })
  return open(parameters)
}

function openOwnServer({ port = "", path = "", token = "" }: Parameters): TemplateServer {
  // The pattern comes first because Number alone would also take "1e3" or " 80 ". "65535" passes,
  // "0" and "65536" don't.
  const isPort = /^\d{1,5}$/.test(port) && Number(port) > 0 && Number(port) < 65_536
  // The values go into a URL and a header as they are, so they are held to narrow forms: one of
  // the two listed paths, and a token of at least one visible ASCII character, without spaces or
  // line breaks.
  if (!isPort || !["/mcp", "/"].includes(path) || !/^[\x21-\x7e]+$/.test(token)) {
    throw new TRPCError({ code: "BAD_REQUEST", message: "The parameters lead to no server" })
  }
  return {
    server: `http://127.0.0.1:${port}${path}`,
    headers: { Authorization: `Bearer ${token}` }
  }
}
