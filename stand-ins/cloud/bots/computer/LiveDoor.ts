/*
 * Serves the two live pages over HTTP and then feeds each through a WebSocket. `answer` hands out
 * the HTML, and `accept` checks the ticket before it lets a socket in. From there the ticket
 * decides whether the page follows a bot's browser or the computer's terminal. Pictures and text
 * go out as JSON, and input comes back through `readInput`, which drops what doesn't fit. Both
 * kinds stop following when their socket closes.
 */
import { readFileSync } from "node:fs"
import type { IncomingMessage, ServerResponse } from "node:http"
import type { Duplex } from "node:stream"
import { type RawData, type WebSocket, WebSocketServer } from "ws"
import { z } from "zod"
import { findTicket, liveHost, type LiveTicket } from "./liveTickets.ts"
import { Terminal } from "./Terminal.ts"

const pages = {
  "/browser": readFileSync(new URL("browser.html", import.meta.url)),
  "/terminal": readFileSync(new URL("terminal.html", import.meta.url))
}

/**
 * The first three shapes are a `BrowserInput`; "line" is for the terminal. Each side ignores what
 * is meant for the other.
 */
const fromPage = z.discriminatedUnion("type", [
  z.object({ type: z.literal("press"), field: z.string() }),
  z.object({ type: z.literal("key"), key: z.string() }),
  z.object({ type: z.literal("paste"), text: z.string() }),
  z.object({ type: z.literal("line"), text: z.string().max(10_000) })
])

/** Null for what no page of ours would send. */
function readInput(data: RawData): z.infer<typeof fromPage> | null {
  try {
    return fromPage.parse(JSON.parse((data as Buffer).toString()))
  } catch {
    return null
  }
}

/** So many watch one browser at once. Whoever came first makes room. */
const maxWatchers = 3

/** Watchers of a browser have this reason to go. */
const replaced = 4001

/** Shows bots' browsers and terminals, each on a page of its own, to whoever has a ticket. */
export class LiveDoor {
  /**
   * Listens on no port of its own: `accept` hands it each upgrade.
   */
  readonly #server = new WebSocketServer({ noServer: true, maxPayload: 1_000_000 })
  /** By computer and bot. */
  readonly #watchers = new Map<string, WebSocket[]>()

  answer({ url = "" }: IncomingMessage, response: ServerResponse): void {
    const { pathname } = new URL(url, `https://${liveHost}`)
    const page = pages[pathname as keyof typeof pages]
    if (!page) {
      response.writeHead(404).end()
      return
    }
    // The page's address holds the ticket, so "no-referrer" keeps it out of requests that the page
    // makes. "connect-src 'self'" leaves the page its socket to this host.
    response
      .writeHead(200, {
        "content-type": "text/html; charset=utf-8",
        "content-security-policy":
          "default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; connect-src 'self'",
        "cache-control": "no-store",
        "referrer-policy": "no-referrer"
      })
      .end(page)
  }

  /** A page wants its picture. Its ticket is the proof. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    const address = new URL(request.url ?? "", `https://${liveHost}`)
    const ticket = findTicket(address.searchParams.get("ticket"))
    const isOwnPage = request.headers.origin === `https://${liveHost}`
    if (!ticket || !isOwnPage) {
      // An upgrade comes with a bare socket and no response object, so the refusal is written out
      // by hand, up to the blank line that ends its headers.
      socket.end("HTTP/1.1 403 Forbidden\r\nconnection: close\r\ncontent-length: 0\r\n\r\n")
      return
    }
    this.#server.handleUpgrade(request, socket, head, (page) => {
      if (ticket.shows === "browser") this.#showBrowser(page, ticket)
      else showTerminal(page, ticket)
    })
  }

  #showBrowser(page: WebSocket, { computer, botId }: LiveTicket): void {
    const name = `${computer.id} ${botId}`
    const watchers = [...(this.#watchers.get(name) ?? []), page]
    // With a fourth watcher `splice(0, 1)` takes out the oldest. Below the limit the count is
    // negative, which `splice` treats as zero.
    for (const first of watchers.splice(0, watchers.length - maxWatchers)) first.close(replaced)
    this.#watchers.set(name, watchers)
    const show = (): void => {
      const picture = computer.pictureOf(botId)
      const { password = "" } = picture.values
      page.send(
        JSON.stringify({
          ...picture,
          values: { ...picture.values, password: "•".repeat(password.length) },
          isHeld: computer.heldUntil(botId) !== null
        })
      )
    }
    const stop = computer.follow(botId, show)
    page.on("message", (data) => {
      const input = readInput(data)
      if (input && input.type !== "line") computer.press(botId, input)
    })
    page.on("close", () => {
      stop()
      this.#watchers.set(
        name,
        (this.#watchers.get(name) ?? []).filter((one) => one !== page)
      )
    })
    // `follow` tells of changes only, so the first picture has to be sent here.
    show()
  }
}

/**
 * By computer, so that all its pages share one shell and its text. The weak key lets a terminal go
 * together with its computer.
 */
const terminals = new WeakMap<object, Terminal>()

function showTerminal(page: WebSocket, { computer }: LiveTicket): void {
  const terminal = terminals.get(computer) ?? new Terminal()
  terminals.set(computer, terminal)
  // Sends the text so far at once, so no first call is needed as for a browser.
  const stop = terminal.follow((text) => page.send(JSON.stringify({ text })))
  page.on("message", (data) => {
    const input = readInput(data)
    // Whoever drives a browser has given the terminal away for that time.
    if (input?.type === "line" && !computer.isHeld) terminal.run(input.text)
  })
  page.on("close", stop)
}
