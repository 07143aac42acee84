const MEANWHILE = "while these changes were applied"

/** Somebody else was faster. What the failing operation would have changed is as they left it. */
export function changedMeanwhile(what: string): Error {
  return new Error(`${what} ${MEANWHILE}`)
}

/** Previous versions fail with the same words. */
export function isChangedMeanwhile(error: unknown): boolean {
  return error instanceof Error && error.message.endsWith(MEANWHILE)
}
