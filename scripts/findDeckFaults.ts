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
  const known = new Set((await checker.default(before, "pptx", "Microsoft365")).map(describe))
  const found = new Set((await checker.default(after, "pptx", "Microsoft365")).map(describe))
  return [...found].filter((fault) => !known.has(fault))
}

/** Without numbers of parts and places: a copy of a slide has the faults that the slide had. */
const describe = ({ description, path: { partUri, xpath } }: DeckFault): string =>
  `${partUri.replaceAll(/\d+/g, "")} ${xpath.replaceAll(/\[\d+\]/g, "")}: ${description}`
