import type { CodeMcpAppPart } from "../../session/index.ts"

interface Arrivals {
  /** In the order in which they came. */
  readonly parts: readonly CodeMcpAppPart[]
  /** Were there before. */
  readonly knownIds: ReadonlySet<string>
  readonly settledIds: ReadonlySet<string>
  /** The call of the app that the user has opened. */
  readonly pickedKey: string
}

/**
 * The app that takes the place of the one beside the session: a new answer of the same page. Whoever has
 * gone back to an older one keeps it.
 */
export function findArrivedApp({
  parts,
  knownIds,
  settledIds,
  pickedKey
}: Arrivals): CodeMcpAppPart | undefined {
  const picked = parts.find(({ toolCall }) => toolCall.id === pickedKey)
  if (!picked) return undefined
  const isSamePage = ({ uri, provider }: CodeMcpAppPart) =>
    uri === picked.uri && provider?.server === picked.provider?.server
  const ofPage = parts.filter(isSamePage)
  const known = ofPage.filter(({ toolCall }) => knownIds.has(toolCall.id))
  const latest = ofPage.at(-1)
  const hasArrived =
    latest !== undefined && !knownIds.has(latest.toolCall.id) && settledIds.has(latest.toolCall.id)
  return hasArrived && known.at(-1) === picked ? latest : undefined
}
