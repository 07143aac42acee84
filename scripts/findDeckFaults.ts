/** What Microsoft's checker says of a deck. */
interface DeckFault {
  readonly description: string
  readonly path: { readonly xpath: string; readonly partUri: string }
}
interface Checker {
  readonly default: (
    deck: Uint8Array,
    format: "pptx",
    version: "Microsoft365"
  ) => Promise<readonly DeckFault[]>
}

/** Not installed with the app: it takes 45 MB, and only who works on the editor needs it. */
const CHECKER = "@ooxml-tools/validate"

/** What is wrong with the second deck that was not with the first. Null without the checker. */
export async function findNewDeckFaults(
  before: Uint8Array,
  after: Uint8Array
): Promise<readonly string[] | null> {
  let checker: Checker
  try {
    checker = (await import(CHECKER)) as Checker
  } catch {
    return null
  }
  const known = countFaults(await checker.default(before, "pptx", "Microsoft365"))
  const found = countFaults(await checker.default(after, "pptx", "Microsoft365"))
  return Array.from(found).flatMap(([fault, count]) =>
    count > (known.get(fault) ?? 0) ? fault : []
  )
}

/** Places move when something is put in, so only the kind of place counts. */
function countFaults(faults: readonly DeckFault[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>()
  for (const { description, path } of faults) {
    const fault = `${path.partUri} ${path.xpath.replaceAll(/\[\d+\]/g, "")}: ${description}`
    counts.set(fault, (counts.get(fault) ?? 0) + 1)
  }
  return counts
}
