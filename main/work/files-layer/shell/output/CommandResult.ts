/**
 * Carries what a command printed and its exit code, and appends lines to its stderr.
 */
export interface CommandResult {
  readonly stdout: string
  readonly stderr: string
  readonly exitCode: number
}

/** Each line on a line of its own. */
export function appendToStderr<Result extends { readonly stderr: string }>(
  result: Result,
  lines: readonly string[]
): Result {
  if (lines.length === 0) return result
  // Stderr "a" and the line "b" give "a\nb\n".
  const before = result.stderr === "" || result.stderr.endsWith("\n") ? "" : "\n"
  return { ...result, stderr: `${result.stderr}${before}${lines.join("\n")}\n` }
}
