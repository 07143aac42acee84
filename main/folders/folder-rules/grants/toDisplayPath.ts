import { isCanonicalPathAtOrUnder, rulesOf } from "../../mount-paths/index.ts"

/** As people write it: "~/Projects/site". Both paths are real ones. */
export function toDisplayPath(folderPath: string, homePath: string): string {
  if (!isCanonicalPathAtOrUnder(folderPath, homePath)) return folderPath
  const rules = rulesOf(homePath)
  const way = rules.relative(homePath, folderPath)
  return way === "" ? "~" : `~${rules.sep}${way}`
}
