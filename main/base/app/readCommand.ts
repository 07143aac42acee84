export interface Command {
  readonly program: string
  readonly args: readonly string[]
}

/** A program and its arguments, as a setting names them: those with blanks in quotes. */
export function readCommand(text = ""): Command | null {
  const words = text.matchAll(/"([^"]*)"|'([^']*)'|\S+/g)
  const [program, ...args] = [...words].map(([word, double, single]) => double ?? single ?? word)
  return program ? { program, args } : null
}
