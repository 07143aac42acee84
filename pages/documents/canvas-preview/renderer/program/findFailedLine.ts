import { PROJECT_PREFIX } from "../project/projectPrefix.ts"

const placeInStack = new RegExp(String.raw`(${PROJECT_PREFIX}[^\s()]+|about:srcdoc):(\d+):\d+`, "g")

interface FailedLine {
  readonly file?: string
  readonly line?: number
}

/**
 * Where a program has failed, from 1 on: the innermost of its own lines. `paths` has its files by the
 * names and addresses of their scripts; a page has none, and is a text of its own.
 */
export function findFailedLine(
  stack = "",
  paths: ReadonlyMap<string, string>,
  place?: { readonly url: string; readonly line: number }
): FailedLine {
  const places = [
    ...Array.from(stack.matchAll(placeInStack), ([, url, line]) => ({
      url: url!,
      line: Number(line)
    })),
    ...(place ? [place] : [])
  ]
  for (const { url, line } of places) {
    const file = paths.get(url)
    if (file !== undefined) return { file, line }
    if (paths.size === 0 && url === "about:srcdoc" && line > 0) return { line }
  }
  return {}
}
