/*
 * Measures three costs of the agent runtime's client side, each against a yardstick taken on the
 * same machine, so that limits are ratios and not absolute times. The first two feed prepared
 * bytes through a line reader and a connection into a replicated session, with a stub in place of
 * a real process. The third imports two conversations into a temporary home and times opening
 * them. Messages and buffers are built once when the module loads, which keeps that work out of
 * the figures.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { PassThrough } from "node:stream"
import {
  createMessageConnection,
  StreamMessageReader,
  StreamMessageWriter
} from "vscode-jsonrpc/node"
import { type Bench, timed } from "#scripts/measure.ts"
import { readLatestAttachedState } from "./catalogue/latestState.ts"
import { RpcAppServerConnection } from "./connection/RpcAppServerConnection.ts"
import { anEntry, aState } from "./fixtures/aState.ts"
import { makeRuntimeHost } from "./fixtures/runtimeHost.ts"
import { createAppServerSessionPublisher } from "./publishing/createSubscriptionPublisher.ts"
import { sessionStatePatches } from "./publishing/sessionStatePatches.ts"
import { replicaStateFromWire } from "./replica/replicaStateFromWire.ts"
import { ReplicatedSession } from "./sessions/ReplicatedSession.ts"
import type { AppServerTransportListener } from "./transport/AppServerTransport.ts"
import { LineReader } from "./transport/LineReader.ts"

/**
 * Twenty ASCII characters, so its length in characters is also its length in bytes, and 40,000
 * pieces make 800 KB. Offsets below are multiples of this length.
 */
const PIECE = "twenty letters long "

/** An answer that grows piece by piece, as the runtime tells it. */
const growingText = (pieces: number) =>
  Array.from({ length: pieces }, (_, place) => ({
    jsonrpc: "2.0" as const,
    method: "session/entry/appended",
    params: {
      sessionId: "s1",
      eventId: place + 2,
      entryId: "a",
      path: "/content/0/text",
      offset: place * PIECE.length,
      text: PIECE
    }
  }))

/** An open session whose runtime writes these lines. */
function openSession() {
  // Filled when the connection starts to listen. This is the way in for messages, as the stub has
  // no process behind it.
  let listener: AppServerTransportListener | undefined
  const transport = {
    listen: (given: AppServerTransportListener) => void (listener = given),
    send: () => {},
    stderr: () => "",
    isOpen: () => true,
    close: async () => {},
    killSync: () => {}
  }
  const command = { program: "none", args: [] }
  const clientInfo = { name: "Oska", version: "1" }
  const connection = new RpcAppServerConnection(transport, { command, clientInfo })
  // The second entry starts empty and unfinished. Its id "a" is the one that growingText appends
  // to, from offset 0 on, so the two must change together.
  const history = [
    anEntry("q", "Write", { role: "user", createdAt: 1 }),
    anEntry("a", "", { createdAt: 2, generationStatus: "in_progress" })
  ]
  const publisher = createAppServerSessionPublisher()
  const session = new ReplicatedSession({
    codeSessionId: "s1",
    projectId: "p1",
    connection,
    replica: replicaStateFromWire(aState({ history })),
    publisher,
    latestState: readLatestAttachedState,
    onStateChanged: () => {},
    onChildChanged: () => {}
  })
  session.follow([])
  // Parsing happens here, inside the measured work, as the other side of the comparison has to
  // parse its messages too.
  const lines = new LineReader((line) => listener?.onMessage(JSON.parse(line)))
  return { session, publisher, lines }
}

const CHUNK_BYTES = 64 * 1024
/**
 * Cuts without regard to line ends, so a message may be split over two chunks and the reader has
 * to join it. The slices share memory with the whole buffer and cost no copy.
 */
async function pour(bytes: Buffer, take: (chunk: Buffer) => void): Promise<void> {
  for (let start = 0; start < bytes.length; start += CHUNK_BYTES) {
    take(bytes.subarray(start, start + CHUNK_BYTES))
    // As pipes do: what waits elsewhere gets its turn.
    await new Promise((resolve) => setImmediate(resolve))
  }
}

/** Milliseconds of the processor, in this process. */
async function processorTime(work: () => Promise<void>): Promise<number> {
  // Processor time rather than time on the clock, so waiting for a turn doesn't count. Both
  // figures are in microseconds: 1,200,000 of user and 300,000 of system time give 1500
  // milliseconds.
  const before = process.cpuUsage()
  await work()
  const { user, system } = process.cpuUsage(before)
  return (user + system) / 1000
}

const notifications = growingText(50_000)
const asLines = (messages: readonly object[]) =>
  Buffer.from(messages.map((message) => `${JSON.stringify(message)}\n`).join(""))
const ourLines = asLines(notifications)
/**
 * The same messages in the framing that vscode-jsonrpc reads: a header with the length in bytes, a
 * blank line, then the body with no line end after it.
 */
const theirMessages = Buffer.from(
  notifications
    .map((message) => JSON.stringify(message))
    .map((text) => `Content-Length: ${Buffer.byteLength(text)}\r\n\r\n${text}`)
    .join("")
)

async function layIntoState(): Promise<void> {
  const { session, lines } = openSession()
  await pour(ourLines, (chunk) => void lines.read(chunk))
  // Event ids start at 2, so 50,000 notifications end at 50,001. The check keeps a run that lost
  // messages from passing as a fast one.
  if (session.state.eventId !== notifications.length + 1) throw new Error("Something is missing")
}

async function handOver(): Promise<void> {
  const input = new PassThrough()
  const output = new PassThrough()
  const peer = createMessageConnection(
    new StreamMessageReader(input),
    new StreamMessageWriter(output)
  )
  // The stream may deliver after the last write returns, so the end is told by the count of
  // handled notifications, not by the end of pouring.
  const { promise: isDone, resolve: finish } = Promise.withResolvers<void>()
  let count = 0
  peer.onNotification("session/entry/appended", () => {
    if (++count === notifications.length) finish()
  })
  peer.listen()
  await pour(theirMessages, (chunk) => void input.write(chunk))
  await isDone
  peer.dispose()
}

/** Until the page has all of it. */
async function follow(lines: Buffer, pieces: number): Promise<void> {
  const { session, publisher, lines: reader } = openSession()
  // Opened on the state before any text arrives, so that everything poured later has to come out
  // as patches.
  const patches = sessionStatePatches(
    "s1",
    session.state,
    publisher,
    () => undefined,
    () => []
  )
  // Counts characters, not patches, since nothing here says how many pieces one patch holds. The
  // end is the same either way: 20,000 pieces are 400,000 characters.
  let length = 0
  // Started without waiting, so it reads while the lines are poured. It is awaited afterwards,
  // when the last patches may still be due.
  const reading = (async () => {
    while (length < pieces * PIECE.length) {
      const { value } = await patches.next()
      for (const patch of value ?? []) if (patch.op === "append") length += patch.value.length
    }
  })()
  await pour(lines, (chunk) => void reader.read(chunk))
  await reading
  await patches.return!()
}
const shortText = asLines(growingText(20_000))
const longText = asLines(growingText(40_000))

/** Two stored conversations, and how long it takes to open one. */
const stored = (async () => {
  const home = mkdtempSync(join(tmpdir(), "agent-runtime-"))
  const imports = join(home, "imports", "notebook")
  mkdirSync(imports, { recursive: true })
  for (const [id, count] of Object.entries({ short: 200, long: 20_000 })) {
    const messages = Array.from({ length: count }, (_, place) => ({
      role: place % 2 === 0 ? "user" : "assistant",
      text: `Message ${place}`,
      at: 1_700_000_000_000 + place
    }))
    writeFileSync(
      join(imports, `${id}.json`),
      JSON.stringify({ id, title: id, folder: home, messages })
    )
  }
  const { catalogue, sessions, pool } = makeRuntimeHost(home)
  const connection = await pool.catalogue()
  const isImported = Promise.withResolvers<void>()
  // Listens before the import is requested; otherwise a job that finishes quickly could complete
  // unheard and the wait below would never end.
  connection.onMessage(({ method, params }) => {
    const { job } = params as { readonly job?: { readonly status?: string } }
    if (method === "imports/updated" && job?.status === "completed") isImported.resolve()
  })
  await connection.request("imports/start", { harnesses: ["notebook"] })
  await isImported.promise
  const { items } = await catalogue.storedSessions({ limit: 10 })
  // Only the opening is timed. Closing the session and dropping what the catalogue holds of it
  // come afterwards, so the next round has to open it anew.
  return async (title: string) => {
    const id = items.find((session) => session.title === title)!.id
    const took = await timed(() => sessions.require(id, "view"))
    await sessions.closeAttached(id)
    catalogue.invalidatePersistedSession(id)
    return took
  }
})()

export default [
  {
    name: "50,000 notifications laid into a session's state, against vscode-jsonrpc handing them over",
    // Both sides get the same 50,000 messages, ours with the work of applying them to the state
    // and theirs with a handler that only counts.
    measure: () => processorTime(layIntoState),
    limit: { times: 0.6, of: () => processorTime(handOver) }
  },
  {
    name: "A text of 800 KB followed in 40,000 pieces, against one of 400 KB",
    // Twice the text in twice the pieces: work that grows in step with it gives about 2, while
    // work that copies the whole text for each piece tends towards 4.
    measure: () => processorTime(() => follow(longText, 40_000)),
    limit: { times: 2.5, of: () => processorTime(() => follow(shortText, 20_000)) }
  },
  {
    name: "A stored session of 20,000 entries opened, against one of 200",
    // Awaiting the setup here keeps the import out of the timing. The history is a hundred times
    // as long, so a ratio of 1.5 leaves little room for work per entry.
    measure: async () => (await stored)("long"),
    limit: { times: 1.5, of: async () => (await stored)("short") }
  }
] satisfies Bench[]
