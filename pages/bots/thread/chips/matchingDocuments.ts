import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import { toFileNameParts } from "../../documents/index.ts"
import { textOf } from "../items/threadItems.ts"
import { writtenDocumentsOf } from "../items/toolResults.ts"
import { linkedDocumentPaths } from "../rows/links.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"

const MAX_ROWS = 8

interface Listed {
  readonly path: string
}

interface Listing {
  /** Of which the bot has told its user. */
  readonly forYou: readonly Listed[]
  readonly others: readonly Listed[]
}

/** Documents that a message can name, those for the user first. */
export function matchingDocuments({ forYou, others }: Listing, query: string): readonly Listed[] {
  const words = query.toLocaleLowerCase()
  const byPath = new Map([...forYou, ...others].map((row) => [row.path, row]))
  return Array.from(byPath.values())
    .filter(({ path }) => path.toLocaleLowerCase().includes(words))
    .slice(0, MAX_ROWS)
}

/** What a thread speaks of and has written, the last one first. */
export function documentsOfThread(stream: BotThreadStream | null): Listing {
  const answers = (stream?.session?.messages ?? [])
    .filter(({ role }) => role === "assistant")
    .toReversed()
  const named = answers.flatMap((message) => linkedDocumentPaths(textOf(message)))
  const written = answers.flatMap(({ contentChunks }) =>
    contentChunks.flatMap((chunk) =>
      chunk.type === "tool_call"
        ? writtenDocumentsOf(chunk, parseToolCallArguments(chunk.publicArguments))
        : []
    )
  )
  return { forYou: toListing(named), others: toListing(written) }
}

/** All that the bot has, and first what the thread speaks of. */
export function withListing(ofThread: Listing, listing: Listing | undefined): Listing {
  if (!listing) return ofThread
  const known = new Set([...listing.forYou, ...listing.others].map(({ path }) => path))
  const isThere = ({ path }: Listed): boolean => known.has(path)
  return {
    forYou: [...ofThread.forYou, ...ofThread.others].filter(isThere),
    others: [...listing.forYou, ...listing.others]
  }
}

const toListing = (paths: readonly string[]): readonly Listed[] =>
  paths.filter((path) => toFileNameParts(path).extension !== "").map((path) => ({ path }))
