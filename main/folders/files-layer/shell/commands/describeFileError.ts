import { messageOf } from "#shared/helpers/values/messageOf.ts"

export const MISSING = "No such file or directory"

/** As the C library says it, and people search for it. */
const WORDS: Readonly<Record<string, string>> = {
  ENOENT: MISSING,
  ENOTDIR: "Not a directory",
  EISDIR: "Is a directory",
  ENOTEMPTY: "Directory not empty"
}

/** Other failures keep their message: it was written for whoever reads it. */
export function describeFileError(error: unknown): string {
  const message = messageOf(error)
  return WORDS[/^E[A-Z]+(?=:)/.exec(message)?.[0] ?? ""] ?? message
}
