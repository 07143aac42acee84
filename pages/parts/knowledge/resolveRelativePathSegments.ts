import { decodeUriPart } from "#shared/helpers/values/decodeUriPart.ts"

/** Where a link in a document leads, from the document's own folder. Null when that is no place. */
export function resolveRelativePathSegments({
  baseSegments,
  relativePath
}: {
  readonly baseSegments: readonly string[]
  readonly relativePath: string
}): readonly string[] | null {
  const segments = [...baseSegments]
  for (const part of relativePath.split("/")) {
    if (part === "" || part === ".") continue
    if (part === "..") {
      if (segments.pop() === undefined) return null
      continue
    }
    const segment = decodeUriPart(part)
    // What is a step only once it is decoded was meant to be overlooked.
    if (!segment || segment === "." || segment === ".." || /[/\\\0]/.test(segment)) return null
    segments.push(segment)
  }
  return segments
}
