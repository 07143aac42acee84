import { LINE_SUFFIX, parseLineFragment, trailingLineFragment } from "./lineNotation.ts"

export const SEPARATOR = /[\\/]/
/** Also as addresses may write it. */
export const PARENT_SEGMENT = /^(?:\.|%2e){2}$/i
const ESCAPED_SEPARATOR = /%(?:2f|5c)/i
const ESCAPED_CONTROL = /%(?:[01][0-9a-f]|7f)/i

/** Gives a file its whole name back: the "#" in "issue#12.md" makes a fragment of the rest. */
export function withFragmentInFileName(url: URL): URL {
  const start = url.href.indexOf("#")
  if (url.protocol !== "file:" || start < 0 || parseLineFragment(url.hash)) return url
  const fragment = url.href.slice(start + 1)
  const lines = trailingLineFragment(fragment)
  const name = lines ? fragment.slice(0, -lines.length) : fragment
  // The first piece goes on with the path's last one, so it cannot climb.
  const [, ...pieces] = name.split(SEPARATOR)
  const isClimbing = pieces.some((piece) => PARENT_SEGMENT.test(piece))
  if (isClimbing || ESCAPED_SEPARATOR.test(name) || !isFileNameText(name)) return url
  const mended = new URL(url)
  mended.pathname += `%23${name}`
  mended.hash = lines
  return mended
}

/** Tells the rest of a file's name, or of a folder's such as "C#", from a heading such as "#setup". */
function isFileNameText(name: string): boolean {
  if (ESCAPED_CONTROL.test(name)) return false
  return name === "" || name.includes("/") || /\.\w+$/.test(name.replace(LINE_SUFFIX, ""))
}
