import { randomBytes, randomUUID } from "node:crypto"
import {
  linkSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readdirSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { connect, createServer, type Server, type Socket } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { ShellError } from "../ShellError.ts"
import { openSealed, sealKeyBytes, sealText } from "../system/secrets/seal.ts"

/** How the app was started once more. */
export interface Launch {
  readonly argv: readonly string[]
  readonly workingDirectory: string
  readonly additionalData: unknown
}

/** Where an owner hears of launches, and the key that they are sealed with. */
interface Owner {
  readonly address: string
  readonly key: string
}

/** More than any system passes on a command line. */
const maxLaunchBytes = 8 * 1024 * 1024
const answerLimitMs = 5000
/** The path of a socket has room for 104 bytes on macOS, for 108 on Linux. */
const maxSocketPathBytes = 100

/**
 * One owner among all processes that share a folder; the others hand it their launch.
 *
 *     7         address and key of an owner; nobody answers there any more
 *     8         made by the next one, since each number can be taken only once
 *     8-3f2a…   its socket
 *
 * The highest number is never deleted, so a process that is still busy with the dead 7 when 8 has
 * come, gone and made way for 9 cannot take a place beside 9. Other users have no way into the
 * folder. On Windows they can reach the socket, but not send or read a launch without the key.
 */
export class InstanceLock {
  #folder: string
  #onLaunch: (launch: Launch) => void
  #server: Server | null = null
  #isEnding = false

  constructor(folder: string, onLaunch: (launch: Launch) => void) {
    this.#folder = folder
    this.#onLaunch = onLaunch
  }

  /**
   * False when another process is the owner; it has heard of the launch by then. Fails with a
   * `ShellError` when the owner is stuck: it hears of the launch should it ever go on.
   */
  async request(launch: Launch): Promise<boolean> {
    mkdirSync(this.#folder, { recursive: true, mode: 0o700 })
    while (!this.#server) {
      const newest = this.#newestNumber()
      const owner = this.#readOwner(newest)
      if (owner && (await tell(owner, launch))) return false
      await this.#take(newest + 1)
    }
    return true
  }

  /** From now on a launch waits until this process has gone, and is then the owner. */
  leaveNext(): void {
    this.#isEnding = true
  }

  release(): void {
    this.#server?.close()
    this.#server = null
  }

  async #take(number: number): Promise<void> {
    const key = randomBytes(sealKeyBytes)
    const address = this.#newAddress(number)
    const server = createServer({ allowHalfOpen: true }, (socket) => {
      // Without an answer, the end of this process tells the launch that the place is free.
      if (this.#isEnding) socket.on("error", () => {})
      else receiveLaunch(socket, key, this.#onLaunch)
    })
    await new Promise<void>((resolve, reject) => {
      server.on("error", reject).listen(address, resolve)
    })
    // Nothing waits from here on, so no launch is heard before the place is certain.
    const isTaken = this.#write(number, { address, key: key.toString("base64") })
    if (!isTaken || this.#newestNumber() !== number) {
      server.close()
      return
    }
    this.#server = server.unref()
    for (const name of readdirSync(this.#folder)) {
      if (Number.parseInt(name) < number) rmSync(join(this.#folder, name), { force: true })
    }
  }

  #newAddress(number: number): string {
    if (process.platform === "win32") return `\\\\.\\pipe\\${randomUUID()}`
    const path = join(this.#folder, `${number}-${randomUUID().slice(0, 8)}`)
    if (Buffer.byteLength(path) <= maxSocketPathBytes) return path
    return join(mkdtempSync(join(tmpdir(), "instance-")), "socket")
  }

  /** False when the number is taken. A link appears with its whole content, or not at all. */
  #write(number: number, owner: Owner): boolean {
    const draft = join(this.#folder, `${number}-${randomUUID()}`)
    try {
      writeFileSync(draft, JSON.stringify(owner), { mode: 0o600 })
      linkSync(draft, join(this.#folder, String(number)))
      return true
    } catch (error) {
      // The draft is missing when a newer owner has cleaned up.
      if (["EEXIST", "ENOENT"].includes(codeOf(error))) return false
      throw error
    } finally {
      rmSync(draft, { force: true })
    }
  }

  /** Zero when there has never been an owner. */
  #newestNumber(): number {
    const numbers = readdirSync(this.#folder).filter((name) => /^\d+$/.test(name))
    return Math.max(0, ...numbers.map(Number))
  }

  #readOwner(number: number): Owner | null {
    try {
      return JSON.parse(readFileSync(join(this.#folder, String(number)), "utf8")) as Owner
    } catch {
      // Never there, replaced meanwhile, or damaged when the machine lost its power.
      return null
    }
  }
}

/** False when nobody has heard it. */
function tell({ address, key }: Owner, launch: Launch): Promise<boolean> {
  return new Promise((resolve, reject) => {
    let isHeard = false
    const socket = connect(address, () => {
      socket.end(sealText(Buffer.from(key, "base64"), JSON.stringify(launch)))
    })
    socket.on("data", () => {
      isHeard = true
    })
    socket.on("error", () => {})
    socket.on("close", () => resolve(isHeard))
    socket.setTimeout(answerLimitMs, () => {
      reject(new ShellError("not-answering", "The app runs already, but does not answer."))
      socket.destroy()
    })
  })
}

function receiveLaunch(socket: Socket, key: Buffer, onLaunch: (launch: Launch) => void): void {
  const chunks: Buffer[] = []
  let byteCount = 0
  socket.on("error", () => {})
  socket.setTimeout(answerLimitMs, () => socket.destroy())
  socket.on("data", (chunk: Buffer) => {
    byteCount += chunk.length
    if (byteCount <= maxLaunchBytes) chunks.push(chunk)
  })
  socket.on("end", () => {
    socket.end("heard")
    const launch = readLaunch(key, Buffer.concat(chunks))
    if (launch) onLaunch(launch)
  })
}

/** Null for what does not come from this app. */
function readLaunch(key: Buffer, sealed: Buffer): Launch | null {
  try {
    const launch = JSON.parse(openSealed(key, sealed)) as Launch
    return Array.isArray(launch.argv) && typeof launch.workingDirectory === "string" ? launch : null
  } catch {
    return null
  }
}

function codeOf(error: unknown): string {
  return (error as NodeJS.ErrnoException).code ?? ""
}
