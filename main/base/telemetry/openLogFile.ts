import { appendFileSync, mkdirSync, renameSync, statSync } from "node:fs"
import { join } from "node:path"
import { scrubText } from "#shared/helpers/redaction/index.ts"
import { formatLogLine } from "./formatLogLine.ts"
import { addLogSink } from "./logger.ts"

const fileName = "main.log"
const maxBytes = 2_000_000
/** Kept beside the current file: main.1.log is the newest of them. */
const olderFiles = 3

/**
 * Writes all log lines into the folder, secrets scrubbed. Each line is on disk before the caller
 * goes on, so that the last words of a crash are kept. A full disk loses lines and nothing else.
 */
export function openLogFile(folder: string): () => void {
  const path = join(folder, fileName)
  let bytes = sizeOf(path)
  return addLogSink((line) => {
    const text = `${scrubText(formatLogLine(line))}\n`
    try {
      if (bytes === 0) mkdirSync(folder, { recursive: true })
      if (bytes > maxBytes) {
        rotate(folder)
        bytes = 0
      }
      appendFileSync(path, text)
      bytes += Buffer.byteLength(text)
    } catch {
      // Nowhere is left to say it.
    }
  })
}

function rotate(folder: string): void {
  for (let age = olderFiles; age > 0; age--) {
    const younger = age === 1 ? fileName : `main.${age - 1}.log`
    if (sizeOf(join(folder, younger)) > 0) {
      renameSync(join(folder, younger), join(folder, `main.${age}.log`))
    }
  }
}

function sizeOf(path: string): number {
  return statSync(path, { throwIfNoEntry: false })?.size ?? 0
}
