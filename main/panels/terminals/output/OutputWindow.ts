import { DRAWN_STEP_CHARS } from "#shared/desktop/terminal/index.ts"

/** In characters. What waits is what Ctrl+C has to wait for. */
const PAUSE_ABOVE = 32 * DRAWN_STEP_CHARS
/** So much that a pane never runs out before the shell's next output is there. */
const RESUME_BELOW = 24 * DRAWN_STEP_CHARS

interface Pausable {
  pause(): void
  resume(): void
}

/** Stops a shell that prints faster than its pane can draw. */
export class OutputWindow {
  readonly #shell: Pausable
  /** What the pane was sent and has not drawn. */
  readonly #undrawn: { readonly seq: number; readonly length: number }[] = []
  #waiting = 0
  #isPaused = false
  /** Without a pane nobody has to keep up. */
  isFollowed = false

  constructor(shell: Pausable) {
    this.#shell = shell
  }

  /** Counts what the shell has printed, before it is sent. */
  arrive(length: number): void {
    this.#waiting += length
    this.#balance()
  }

  sent(seq: number, length: number): void {
    this.#undrawn.push({ seq, length })
    if (!this.isFollowed) this.drawn(seq)
  }

  drawn(seq: number): void {
    while (this.#undrawn[0] && this.#undrawn[0].seq <= seq) {
      this.#waiting -= this.#undrawn.shift()!.length
    }
    this.#balance()
  }

  /** The last pane has gone, with all that it has not drawn. */
  release(): void {
    this.isFollowed = false
    this.drawn(Number.POSITIVE_INFINITY)
  }

  #balance(): void {
    if (!this.#isPaused && this.#waiting > PAUSE_ABOVE) {
      this.#isPaused = true
      this.#shell.pause()
    } else if (this.#isPaused && this.#waiting < RESUME_BELOW) {
      this.#isPaused = false
      this.#shell.resume()
    }
  }
}
