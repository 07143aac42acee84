/** In cells. */
export interface TerminalSize {
  readonly cols: number
  readonly rows: number
}

export interface TerminalResizeQueueOptions {
  readonly initialSize: TerminalSize
  readonly resize: (cols: number, rows: number) => Promise<unknown>
}

/** Tells the shell each new size, one after the other. One that failed is not sent again. */
export function createTerminalResizeQueue({ initialSize, resize }: TerminalResizeQueueOptions) {
  const send = async (before: Promise<void>, cols: number, rows: number): Promise<void> => {
    await before
    await resize(cols, rows).catch(() => {})
  }
  let last = initialSize
  let sent: Promise<void> = Promise.resolve()
  return {
    /** Settles once the shell knows the last size. */
    enqueue({ cols, rows }: TerminalSize): Promise<void> {
      const isSame = cols === last.cols && rows === last.rows
      if (cols <= 0 || rows <= 0 || isSame) return sent
      last = { cols, rows }
      sent = send(sent, cols, rows)
      return sent
    }
  }
}
