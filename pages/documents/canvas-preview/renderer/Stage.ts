/** Shows one thing at a time. What is there stays until the next one has been drawn. */
export class Stage {
  #shown: HTMLElement | null = null
  #coming: HTMLElement | null = null

  /** Puts it behind what is shown, where it can draw. */
  prepare(next: HTMLElement): void {
    this.#coming?.remove()
    this.#coming = next
    next.dataset["coming"] = ""
    document.body.append(next)
  }

  showNext(): void {
    if (!this.#coming) return
    delete this.#coming.dataset["coming"]
    this.#shown?.remove()
    this.#shown = this.#coming
    this.#coming = null
  }

  /** Takes back what was never shown. */
  dropNext(): void {
    this.#coming?.remove()
    this.#coming = null
  }

  /** The frame of the newest program, if it is one. */
  get program(): Window | null {
    const newest = this.#coming ?? this.#shown
    return newest instanceof HTMLIFrameElement ? newest.contentWindow : null
  }
}
