/** What an error says. Anything can be thrown, also a plain text. */
export const messageOf = (error: unknown): string =>
  error instanceof Error ? error.message : String(error)
