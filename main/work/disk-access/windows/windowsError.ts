/** As the rest of the layer tells failures: by the code that leads the message. */
export function windowsError(code: string, words: string, cause?: unknown): Error {
  const message = `${code}: ${words}`
  return Object.assign(new Error(message, cause === undefined ? undefined : { cause }), { code })
}
