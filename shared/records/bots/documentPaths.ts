import { isWithin } from "./texts.ts"

export const MAX_DOCUMENT_PATH_CHARS = 1024

/** Whether a path names a document of a bot: relative, without hidden names and ways out. */
export function isDocumentsPath(path: string): boolean {
  if (!isWithin(path, MAX_DOCUMENT_PATH_CHARS)) return false
  if (/^[/~]/.test(path) || path.includes("\\")) return false
  const segments = path.split("/")
  if (segments[0]!.includes(":")) return false
  return segments.every((segment) => segment !== "" && !segment.startsWith("."))
}
