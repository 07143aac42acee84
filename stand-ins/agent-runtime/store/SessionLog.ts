import { closeSync, fstatSync, mkdirSync, openSync, readSync, writeSync } from "node:fs"
import { dirname } from "node:path"

export interface LogPlace {
  /** In bytes. */
  readonly start: number
  readonly length: number
}

/**
 * A file of JSON lines to which things are only ever added. Whoever is killed while writing leaves at
 * most one broken line, to which no place leads. Only the process that holds the session may write.
 */
export class SessionLog {
  readonly file: string
  #writer: number | undefined
  #length = 0

  constructor(file: string) {
    this.file = file
  }

  append(value: unknown): LogPlace {
    const writer = this.#writer ?? this.#open()
    const line = Buffer.from(`${JSON.stringify(value)}\n`)
    const start = this.#length
    this.#length += line.length
    try {
      for (let written = 0; written < line.length;) written += writeSync(writer, line, written)
    } catch (error) {
      // The disk may be full. Half a line stands there now, and the next place is found anew.
      this.close()
      throw error
    }
    return { start, length: line.length }
  }

  read(places: readonly LogPlace[]): readonly unknown[] {
    if (places.length === 0) return []
    const reader = openSync(this.file, "r")
    try {
      return places.map(({ start, length }) => {
        const line = Buffer.allocUnsafe(length)
        for (let read = 0; read < length;) {
          const bytes = readSync(reader, line, read, length - read, start + read)
          if (bytes === 0) throw new Error(`${this.file} ends too early.`)
          read += bytes
        }
        return JSON.parse(line.toString()) as unknown
      })
    } finally {
      closeSync(reader)
    }
  }

  close(): void {
    if (this.#writer !== undefined) closeSync(this.#writer)
    this.#writer = undefined
  }

  #open(): number {
    mkdirSync(dirname(this.file), { recursive: true })
    const writer = openSync(this.file, "a+")
    this.#writer = writer
    this.#length = fstatSync(writer).size
    const last = Buffer.alloc(1, "\n")
    if (this.#length > 0) readSync(writer, last, 0, 1, this.#length - 1)
    if (last.toString() !== "\n") this.#length += writeSync(writer, "\n")
    return writer
  }
}
