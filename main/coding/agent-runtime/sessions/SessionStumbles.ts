/** A turn may be what ends the runtime. After so many ends within the time it waits for its user. */
const MAX_ENDS = 3
const ENDS_WINDOW_MS = 10 * 60_000
const FIRST_PAUSE_MS = 500
const PAUSE_GROWTH = 4

/** Counts for each session how often the runtime has ended by itself while it worked there. */
export class SessionStumbles {
  /** By session, when. */
  readonly #ends = new Map<string, readonly number[]>()
  readonly #stumbled = new Set<string>()

  note(codeSessionId: string): void {
    const now = Date.now()
    const recent = (this.#ends.get(codeSessionId) ?? []).filter((at) => now - at < ENDS_WINDOW_MS)
    this.#ends.set(codeSessionId, [...recent, now])
    if (recent.length + 1 >= MAX_ENDS) this.#stumbled.add(codeSessionId)
  }

  has(codeSessionId: string): boolean {
    return this.#stumbled.has(codeSessionId)
  }

  /** Before nobody but the app wants to open it again. */
  pauseMs(codeSessionId: string): number {
    const count = this.#ends.get(codeSessionId)?.length ?? 0
    return count === 0 ? 0 : FIRST_PAUSE_MS * PAUSE_GROWTH ** (count - 1)
  }

  /** It has done its work, or its user wants it to go on. */
  forget(codeSessionId: string): void {
    this.#ends.delete(codeSessionId)
    this.#stumbled.delete(codeSessionId)
  }
}
