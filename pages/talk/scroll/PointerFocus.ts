interface RestoreWatch {
  readonly controller: AbortController
  /** The last key was the one that moves the focus. */
  tabbed: boolean
}

/**
 * Marks the viewport while it has its focus from a press: nobody needs a ring around a page that they
 * have just clicked, not even when a dialog that they opened in between gives the focus back.
 */
export class PointerFocus {
  readonly #viewport: HTMLElement
  #watch: RestoreWatch | null = null

  constructor(viewport: HTMLElement) {
    this.#viewport = viewport
  }

  mark(): void {
    this.#viewport.dataset["pointerFocus"] = ""
  }

  handleFocus(isPressed: boolean): void {
    const isRestored = this.#watch !== null && !this.#watch.tabbed
    this.end()
    if (isPressed) this.mark()
    else if (!isRestored) this.#clear()
  }

  handleBlur(): void {
    this.end()
    const watch: RestoreWatch = { controller: new AbortController(), tabbed: false }
    const options = { capture: true, signal: watch.controller.signal }
    document.addEventListener("keydown", ({ key }) => (watch.tabbed = key === "Tab"), options)
    document.addEventListener(
      "focusin",
      ({ target }) => {
        if (target === this.#viewport || isInDialog(target)) return
        this.end()
        this.#clear()
      },
      options
    )
    this.#watch = watch
  }

  end(): void {
    this.#watch?.controller.abort()
    this.#watch = null
  }

  #clear(): void {
    delete this.#viewport.dataset["pointerFocus"]
  }
}

const isInDialog = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest("dialog, [role=dialog], [role=alertdialog]") !== null
