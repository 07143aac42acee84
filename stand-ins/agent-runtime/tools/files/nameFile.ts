import { relative, resolve } from "node:path"
import { isWithin } from "./isWithin.ts"

/** As a person would call it: what lies in the session's folder goes without the way there. */
export function nameFile(cwd: string, filePath: string): string {
  const path = resolve(cwd, filePath)
  return isWithin(cwd, path) ? relative(cwd, path) : path
}
