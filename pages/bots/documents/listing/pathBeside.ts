import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { toFileNameParts } from "./paths.ts"

/**
 * The document that an address in another one means. Null for what lies outside of the documents. Bots also write
 * names as they are, and paths from the top: `isThere` knows which reading leads to something.
 */
export function pathBeside(
  document: string | null,
  address: string | undefined,
  isThere?: (path: string) => boolean
): string | null {
  if (document === null || !address || /^(?:[a-z][\w+.-]*:|\/\/|[#?])/i.test(address)) return null
  const { folder } = toFileNameParts(document)
  const own = folder === null ? [] : folder.split("/")
  const isFromTop = address.startsWith("/")
  // Elsewhere that is a page of the app.
  if (isFromTop && !isThere) return null
  // What a bot calls the top may be its own folder.
  const starts = isFromTop ? [[], own.slice(0, 2)] : [own, []]
  const paths = readingsOf(address).flatMap((name) =>
    starts.flatMap((start) => follow(start, name) ?? [])
  )
  return (isThere && paths.find(isThere)) ?? paths[0] ?? null
}

/** First as an address, then as a name that may hold "#", "?" and "%" itself. */
const readingsOf = (address: string): readonly string[] => [
  decodeUriText(address.split(/[?#]/)[0]!),
  decodeUriText(address),
  address
]

function follow(start: readonly string[], way: string): string | null {
  const steps = [...start]
  for (const step of way.split("/")) {
    if (step === "..") {
      if (steps.pop() === undefined) return null
    } else if (step !== "." && step !== "") steps.push(step)
  }
  const path = steps.join("/")
  return isDocumentsPath(path) ? path : null
}
