export interface ProcessFailure {
  readonly errorName: string
  readonly errorCode?: string
}

/** Names whatever was thrown. Takes no message along: it may tell of people's files. */
export function describeProcessFailure(error: unknown): ProcessFailure {
  const errorName = error instanceof Error ? error.name : typeof error
  const code = typeof error === "object" && error !== null && "code" in error ? error.code : null
  return typeof code === "string" ? { errorName, errorCode: code } : { errorName }
}
