/** After the last edit a save begins. */
export const SPREADSHEET_AUTOSAVE_DEBOUNCE_MS = 1000
/** Whoever edits on and on is saved now and then all the same. */
const LONGEST_WAIT_MS = 5000

/** Calls for a save in the next pause of somebody who edits. */
export class SaveTimer {
  readonly #save: () => void
  #timer: ReturnType<typeof setTimeout> | undefined
  #editedSince: number | null = null

  constructor(save: () => void) {
    this.#save = save
  }

  /** With each edit. */
  start(): void {
    clearTimeout(this.#timer)
    const now = performance.now()
    this.#editedSince ??= now
    const left = this.#editedSince + LONGEST_WAIT_MS - now
    const wait = Math.max(0, Math.min(SPREADSHEET_AUTOSAVE_DEBOUNCE_MS, left))
    this.#timer = setTimeout(this.#save, wait)
  }

  stop(): void {
    clearTimeout(this.#timer)
    this.#editedSince = null
  }
}
