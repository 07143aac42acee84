export interface HeldBack<Arguments extends readonly unknown[]> {
  readonly call: (...args: Arguments) => void
  /** Runs at once what is held back. Tells whether there was anything. */
  readonly flush: () => boolean
  readonly cancel: () => void
}

/** Runs only the last of several calls, once no other has come for a while. */
export function holdBack<Arguments extends readonly unknown[]>(
  run: (...args: Arguments) => void,
  delayMs: number
): HeldBack<Arguments> {
  let held: Arguments | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  const flush = (): boolean => {
    clearTimeout(timer)
    const args = held
    held = null
    if (args) run(...args)
    return args !== null
  }
  return {
    flush,
    call(...args) {
      clearTimeout(timer)
      held = args
      timer = setTimeout(flush, delayMs)
    },
    cancel() {
      clearTimeout(timer)
      held = null
    }
  }
}
