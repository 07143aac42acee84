/**
 * "http": the server answered with an error. "too_large" and "refused" say the same of the main process;
 * after a refusal the page has tried by itself, in vain.
 */
export type FileFetchErrorKind = "http" | "network" | "too_large" | "refused"

export class FileFetchError extends Error {
  override readonly name = "FileFetchError"
  readonly kind: FileFetchErrorKind
  /** Of an answer with an error. */
  readonly status: number | undefined

  constructor(
    kind: FileFetchErrorKind,
    { status, cause }: { readonly status?: number; readonly cause?: unknown } = {}
  ) {
    super(`A file could not be read: ${kind}${status ? ` ${status}` : ""}`, { cause })
    this.kind = kind
    this.status = status
  }
}
