/*
 * Runs a small MCP server over standard input and output, with tools that show and change the
 * stalls of a market and two pages for apps to display. The stall tools share one set of reserved
 * numbers, read from a JSON file at start and written back after each change. All of them answer
 * through the same function, so reading and reserving give the same shape. Tools and pages are
 * registered first, and the connection comes last.
 */
import { registerAppResource, registerAppTool } from "@modelcontextprotocol/ext-apps/server"
import { McpServer } from "@modelcontextprotocol/server"
import { StdioServerTransport } from "@modelcontextprotocol/server/stdio"
import { existsSync, readFileSync, writeFileSync } from "node:fs"
import { z } from "zod"

// Lets stalls of the harbour market, and shows its plan. What is let stands in the folder where it runs.
const file = "market-stalls.json"
const planUri = "ui://market-stalls/plan.html"
const troubleUri = "ui://market-stalls/trouble.html"

/**
 * Read once, at start. A change made to the file by hand while the server runs goes unseen, and
 * the next reservation overwrites it. With no file the set starts empty.
 */
const reserved = new Set<number>(
  existsSync(file) ? (JSON.parse(readFileSync(file, "utf8")) as number[]) : []
)

const server = new McpServer({ name: "Market stalls", version: "1.0.0" })

function tellStalls() {
  // Indexes count from 0 and stalls from 1, so indexes 1 and 6 are stalls 2 and 7, the two that
  // the text below names. Change both together.
  const stalls = Array.from({ length: 8 }, (_, index) => ({
    number: index + 1,
    // Somebody else was first.
    isTaken: index === 1 || index === 6,
    isYours: reserved.has(index + 1)
  }))
  // Sorted for reading only: the set keeps the order of reservation. After reserving 5 and then 3
  // the text says "3, 5". An empty set joins to nothing, which becomes "none".
  const yours = [...reserved].toSorted((a, b) => a - b).join(", ") || "none"
  return {
    content: [{ type: "text" as const, text: `Stalls 2 and 7 are taken. Yours: ${yours}.` }],
    structuredContent: { stalls }
  }
}

registerAppTool(
  server,
  "show-market-plan",
  {
    title: "Show the market's plan",
    inputSchema: z.object({ day: z.string(), note: z.string().optional() }),
    annotations: { readOnlyHint: true },
    _meta: { ui: { resourceUri: planUri } }
  },
  tellStalls
)
// Gives the same answer as the tool above, but is visible to apps alone, so that a page can
// refresh itself without the model seeing a second tool for it.
registerAppTool(
  server,
  "list-stalls",
  { annotations: { readOnlyHint: true }, _meta: { ui: { visibility: ["app"] } } },
  tellStalls
)
// The range of the number must match the eight stalls built in tellStalls.
registerAppTool(
  server,
  "reserve-stall",
  {
    inputSchema: z.object({ number: z.int().min(1).max(8), isYours: z.boolean() }),
    _meta: { ui: { visibility: ["app"] } }
  },
  ({ number, isYours }) => {
    // The caller sends the state it wants, not a switch to flip, so a repeated call changes
    // nothing more.
    if (isYours) reserved.add(number)
    else reserved.delete(number)
    // A Set turns into {} as JSON, hence the array. It is written before the answer goes out, so a
    // failed write fails the call.
    writeFileSync(file, JSON.stringify([...reserved]))
    return tellStalls()
  }
)
registerAppTool(
  server,
  "show-trouble",
  {
    title: "Show an app that is broken",
    inputSchema: z.object({
      kind: z.enum(["hangs", "floods", "dies", "shouts", "escapes", "speaks", "spreads", "listens"])
    }),
    _meta: { ui: { resourceUri: troubleUri } }
  },
  ({ kind }) => ({ content: [{ type: "text", text: `It ${kind}.` }] })
)

for (const [uri, name, permissions] of [
  [planUri, "plan.html", {}],
  [troubleUri, "trouble.html", { microphone: {}, camera: {} }]
] as const) {
  // The page is read anew for each request, so an edit shows without a restart. It is looked up
  // beside this module, whereas the JSON file depends on the working directory.
  registerAppResource(server, name, uri, {}, () => ({
    contents: [
      {
        uri,
        mimeType: "text/html;profile=mcp-app",
        text: readFileSync(new URL(name, import.meta.url), "utf8"),
        _meta: { ui: { permissions } }
      }
    ]
  }))
}

// The tools and pages above are all in place before the first request can arrive.
await server.connect(new StdioServerTransport())
