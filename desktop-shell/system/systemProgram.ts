import { join } from "node:path"

/** A program of Windows by its full path: the bare name could be found in the current folder first. */
export function systemProgram(name: string): string {
  return join(process.env["SystemRoot"] ?? "C:\\Windows", "System32", name)
}
