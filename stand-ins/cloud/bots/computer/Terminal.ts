import { Bash } from "just-bash"

const maxShownChars = 100_000

/** A shell over files in memory. It knows nothing of this machine. */
export class Terminal {
  readonly #shell = new Bash({
    cwd: "/home/oska",
    files: {
      "/home/oska/stalls.csv": "stall,euros\nquay 1,40\nquay 2,55\nchurch,30\n",
      "/home/oska/notes/permit.txt": "The permit has to be there by May.\n"
    }
  })
  readonly #listeners = new Set<(text: string) => void>()
  #text = "oska:~$ "
  #running: Promise<void> = Promise.resolve()

  /** Begins with all that stands there. */
  follow(listener: (text: string) => void): () => void {
    this.#listeners.add(listener)
    listener(this.#text)
    return () => void this.#listeners.delete(listener)
  }

  /** One line after the other. */
  run(line: string): void {
    this.#running = this.#running.then(() => this.#exec(line))
  }

  async #exec(line: string): Promise<void> {
    this.#write(`${line}\n`)
    const { stdout, stderr } = await this.#shell.exec(line)
    this.#write(`${stdout}${stderr}oska:~$ `)
  }

  #write(text: string): void {
    this.#text = (this.#text + text).slice(-maxShownChars)
    for (const listener of this.#listeners) listener(this.#text)
  }
}
