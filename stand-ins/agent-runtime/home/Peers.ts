import { randomUUID } from "node:crypto"
import { mkdtempSync, rmdirSync, rmSync } from "node:fs"
import { connect, createServer, type Server, type Socket } from "node:net"
import { tmpdir } from "node:os"
import { dirname, join } from "node:path"
import { createInterface } from "node:readline"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import type { HomeDatabase } from "./HomeDatabase.ts"

export interface PeerHandlers {
  readonly hear: (news: unknown) => void
  readonly answer: (question: unknown) => unknown
  /** Its sessions are free now. */
  readonly gone: (processId: number) => void
}

/** Longer than any of them needs to answer from memory. */
const ANSWER_TIMEOUT_MS = 2000

/**
 * The other runtime processes of this home. Each is connected with each, so one that dies, however it
 * does, is missed at once. Only this user can open the sockets.
 */
export class Peers {
  readonly #database: HomeDatabase
  readonly #handlers: PeerHandlers
  readonly #links = new Map<number, Socket>()
  readonly #asked = new Map<string, (answer: unknown) => void>()
  #server: Server | undefined
  #address = ""

  constructor(database: HomeDatabase, handlers: PeerHandlers) {
    this.#database = database
    this.#handlers = handlers
  }

  /** Resolves once it is known who else lives. */
  async join(): Promise<void> {
    // A folder that nobody else may enter. The home's own path can be too long for a socket.
    this.#address =
      process.platform === "win32"
        ? `\\\\.\\pipe\\oska-agent-${randomUUID()}`
        : join(mkdtempSync(join(tmpdir(), "oska-agent-")), "peer")
    this.#server = createServer((socket) => this.#follow(socket))
    await new Promise<void>((listening) => this.#server?.listen(this.#address, listening))
    this.#database.atOnce(() => {
      // Left by a process that had the same number.
      this.#database.run("DELETE FROM lease WHERE process = ?", process.pid)
      const sql = "INSERT OR REPLACE INTO process VALUES (?, ?)"
      this.#database.run(sql, process.pid, this.#address)
    })

    const others = this.#database.all("SELECT * FROM process WHERE id <> ?", process.pid)
    await Promise.all(
      others.map(async ({ id, address }) => {
        const socket = connect(String(address))
        const isAlive = await new Promise((settle) => {
          socket.once("connect", () => settle(true)).once("error", () => settle(false))
        })
        if (isAlive) {
          this.#links.set(Number(id), socket)
          this.#follow(socket, Number(id))
          send(socket, { hello: process.pid })
        } else this.#bury(Number(id), String(address))
      })
    )
  }

  lives(processId: number): boolean {
    if (processId === process.pid || this.#links.has(processId)) return true
    // One that has only just begun may hold something before it has said hello.
    const sql = "SELECT 1 FROM process WHERE id = ?"
    return this.#database.get(sql, processId) !== undefined && isRunning(processId)
  }

  tell(news: unknown): void {
    for (const socket of this.#links.values()) send(socket, { news })
  }

  async ask(
    processId: number,
    question: unknown
  ): Promise<{ readonly answer: unknown } | undefined> {
    const socket = this.#links.get(processId)
    if (!socket) return undefined
    const id = randomUUID()
    const answered = new Promise<{ readonly answer: unknown } | undefined>((settle) => {
      const timer = setTimeout(() => settle(undefined), ANSWER_TIMEOUT_MS)
      this.#asked.set(id, (answer) => {
        clearTimeout(timer)
        settle({ answer })
      })
    })
    send(socket, { id, question })
    return answered.finally(() => this.#asked.delete(id))
  }

  /** Asks all of them; the silent ones come by id. */
  async askAll(question: unknown): Promise<{
    readonly answers: readonly unknown[]
    readonly unanswered: readonly number[]
  }> {
    const ids = [...this.#links.keys()]
    const replies = await Promise.all(ids.map((id) => this.ask(id, question)))
    return {
      answers: replies.flatMap((reply) => (reply ? [reply.answer] : [])),
      unanswered: ids.filter((_, index) => !replies[index])
    }
  }

  leave(): void {
    this.#server?.close()
    for (const socket of this.#links.values()) socket.destroy()
    this.#links.clear()
    if (this.#server) this.#bury(process.pid, this.#address)
  }

  #follow(socket: Socket, knownId?: number): void {
    let processId = knownId
    const ended = () => {
      if (processId === undefined || this.#links.get(processId) !== socket) return
      this.#links.delete(processId)
      const row = this.#database.get("SELECT address FROM process WHERE id = ?", processId)
      this.#bury(processId, String(row?.["address"] ?? ""))
      this.#handlers.gone(processId)
    }
    socket.on("close", ended)
    // It passes on the socket's errors, which all end in "close".
    const lines = createInterface({ input: socket }).on("error", () => socket.destroy())
    lines.on("line", async (line) => {
      const message = readLine(line)
      if (!message) return
      if (typeof message["hello"] === "number") {
        processId = message["hello"]
        this.#links.set(processId, socket)
      } else if ("news" in message) this.#handlers.hear(message["news"])
      else if ("question" in message) {
        const answer = await this.#handlers.answer(message["question"])
        send(socket, { id: message["id"], answer: answer ?? null })
      } else this.#asked.get(String(message["id"]))?.(message["answer"])
    })
  }

  #bury(processId: number, address: string): void {
    // Another process may have got its number meanwhile.
    this.#database.run("DELETE FROM process WHERE id = ? AND address = ?", processId, address)
    if (process.platform === "win32" || !address) return
    rmSync(address, { force: true })
    try {
      rmdirSync(dirname(address))
    } catch {
      // Gone already.
    }
  }
}

function isRunning(processId: number): boolean {
  try {
    return process.kill(processId, 0)
  } catch {
    return false
  }
}

/** Whoever is killed leaves half a line. */
function readLine(line: string): Readonly<Record<string, unknown>> | undefined {
  const message = parseJson(line)
  return isRecord(message) ? message : undefined
}

const send = (socket: Socket, message: unknown) => socket.write(`${JSON.stringify(message)}\n`)
