/** With what `pkexec` ends when the user closes its question instead of answering. */
const PKEXEC_DISMISSED = 126

/** Whether an install ended because the user did not let an administrator's rights be used. */
export function isExpectedCancellation(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { code } = error as { readonly code?: unknown }
  return (
    code === PKEXEC_DISMISSED ||
    new RegExp(`\\b(exit(ed with)? code:? ${PKEXEC_DISMISSED}|request dismissed)\\b`, "i").test(
      error.message
    )
  )
}
