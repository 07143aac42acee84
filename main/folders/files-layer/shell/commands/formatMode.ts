/*
 * Writes a mode as long lists show it: one letter for the type, then nine permissions.
 */
import type { FsStat } from "just-bash"

const LETTERS = "rwxrwxrwx"

/** "drwxr-xr-x" */
export function formatMode(
  mode: number,
  { isDirectory, isSymbolicLink }: Pick<FsStat, "isDirectory" | "isSymbolicLink">
): string {
  // The bit moves right with each letter, from 0o400 for the first to 0o001 for the last.
  const permissions = Array.from(LETTERS, (letter, index) =>
    (mode & (0o400 >> index)) === 0 ? "-" : letter
  )
  return (isDirectory ? "d" : isSymbolicLink ? "l" : "-") + permissions.join("")
}
