import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import { bytesToBase64 } from "../../../base/desktop-api/index.ts"

/** What may get lost with the page. */
export interface KeptDeck {
  /** The version that was changed. */
  readonly versionId: string
  /** Its file: others may write over that version. */
  readonly pptx: Blob
  /** When its writer has last changed it, in milliseconds since the epoch. */
  readonly changedAt: number
  readonly sent: readonly SentDeck[]
  /** Since then. An open text stands at the end. */
  readonly changes: readonly PresentationIntent[]
}

/** A file that was sent, of which nobody knows whether it arrived. */
export interface SentDeck {
  readonly digest: string
  /** It holds so many of the changes. */
  readonly changeCount: number
}

interface Deck {
  readonly pptx: Blob
}

/** The changes that the file doesn't have. Null where somebody else has changed it, too. */
export async function findMissing(
  { versionId, changes, sent }: KeptDeck,
  file: Deck & { readonly version: { readonly versionId: string } }
): Promise<readonly PresentationIntent[] | null> {
  if (versionId === file.version.versionId) return changes
  const own = await findSent(sent, file)
  return own ? changes.slice(own.changeCount) : null
}

export async function findSent(
  sent: readonly SentDeck[],
  { pptx }: Deck
): Promise<SentDeck | undefined> {
  const digest = sent.length > 0 ? await digestOf(pptx) : null
  return sent.findLast((deck) => deck.digest === digest)
}

/** At its end the file has the sums of all its parts: to read all of a large one would take longer. */
const SUMS_BYTES = 1_000_000

export async function digestOf(pptx: Blob): Promise<string> {
  const sums = await pptx.slice(-SUMS_BYTES).arrayBuffer()
  return bytesToBase64(new Uint8Array(await crypto.subtle.digest("SHA-256", sums)))
}
