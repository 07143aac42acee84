/** The system's name of a failure, such as "ENOENT"; undefined for what the disk has not said. */
export function readErrorCode(error: unknown): string | undefined {
  if (!(error instanceof Error)) return undefined
  if ("code" in error && typeof error.code === "string") return error.code
  return /^([A-Z][A-Z0-9]+)\b/.exec(error.message)?.[1]
}

/** Whether the disk has said that nothing stands there. */
export function isMissing(error: unknown): boolean {
  const code = readErrorCode(error)
  return code === "ENOENT" || code === "ENOTDIR"
}

/** As the system words its own: the code leads. */
export function codedError(code: string, words: string, cause?: unknown): Error {
  const message = `${code}: ${words}`
  return Object.assign(new Error(message, cause === undefined ? undefined : { cause }), { code })
}

/** One that names its path, between quotes. */
export function diskError(code: string, reason: string, path: string): Error {
  return Object.assign(codedError(code, `${reason}, '${path}'`), { path })
}

/** The same failure, told with the path that somebody knows instead of the one that was used. */
export function renameErrorPath(error: unknown, path: string, used?: string): unknown {
  if (!(error instanceof Error)) return error
  const place = used ?? ("path" in error && typeof error.path === "string" ? error.path : path)
  error.message = error.message.replaceAll(`'${place}'`, () => `'${path}'`)
  if ("path" in error && error.path === place) error.path = path
  if ("dest" in error && error.dest === place) error.dest = path
  return error
}
