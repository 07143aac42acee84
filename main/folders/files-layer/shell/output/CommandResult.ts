export interface CommandResult {
  readonly stdout: string
  readonly stderr: string
  readonly exitCode: number
}

/** What a command says that has done nothing else. */
export function complain(name: string, problem: string, exitCode = 1): CommandResult {
  return { stdout: "", stderr: `${name}: ${problem}\n`, exitCode }
}

/** Each line on a line of its own. */
export function appendToStderr<Result extends { readonly stderr: string }>(
  result: Result,
  lines: readonly string[]
): Result {
  if (lines.length === 0) return result
  const before = result.stderr === "" || result.stderr.endsWith("\n") ? "" : "\n"
  return { ...result, stderr: `${result.stderr}${before}${lines.join("\n")}\n` }
}
