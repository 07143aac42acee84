/** Questions that a page asks. Each has one answer, and a page that goes on waits for none. */
export class OpenQuestions {
  readonly #open = new Set<AbortController>()

  /** The signal aborts with the answer, or when it would come too late. */
  begin<Args extends unknown[]>(
    pass: (...args: Args) => void
  ): { readonly signal: AbortSignal; readonly answer: (...args: Args) => void } {
    const end = new AbortController()
    this.#open.add(end)
    const answer = (...args: Args): void => {
      if (end.signal.aborted) return
      this.#open.delete(end)
      end.abort()
      pass(...args)
    }
    return { signal: end.signal, answer }
  }

  endAll(): void {
    for (const end of this.#open) end.abort()
    this.#open.clear()
  }
}
