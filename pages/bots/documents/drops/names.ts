import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { toFileNameParts } from "../listing/paths.ts"

const MAX_NAME_CHARS = 200

/** What is wrong with the name of a document or folder. Null for one that can be had. */
export function folderNameError(name: string): "empty" | "invalid" | null {
  if (name.trim() === "") return "empty"
  const isOne = !/[\\/\p{Cc}]/u.test(name) && name.length <= MAX_NAME_CHARS
  return isOne && isDocumentsPath(`folder/${name}`) ? null : "invalid"
}

export const pathIn = (folder: string, name: string): string =>
  folder === "" ? name : `${folder}/${name}`

/** Empty at the top. */
export const parentOf = (path: string): string => path.slice(0, Math.max(0, path.lastIndexOf("/")))

/** "report.md" becomes "report copy.md", then "report copy 2.md". */
export function copyNameOf(
  fileName: string,
  attempt: number,
  words: (title: string, attempt: number) => string
): string {
  const { title, extension } = toFileNameParts(fileName)
  const ending = extension === "" ? "" : fileName.slice(title.length)
  return words(title, attempt) + ending
}
