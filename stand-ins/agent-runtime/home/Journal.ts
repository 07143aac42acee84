import { appendFileSync, mkdirSync } from "node:fs"
import { dirname } from "node:path"

/** What the runtime has done, for people who look for a fault. No message, no key and no setting is in it. */
export class Journal {
  readonly file: string

  constructor(file: string) {
    this.file = file
    mkdirSync(dirname(file), { recursive: true })
  }

  note(text: string): void {
    appendFileSync(this.file, `${new Date().toISOString()} ${process.pid} ${text}\n`)
  }
}
