/*
 * Reads what particular tools have answered into small records for display: printed output, cut
 * results, searches for tools, search hits and messages to sessions. Each reader takes a payload
 * of unknown shape, checks it by type or schema, and gives an empty record, undefined or null
 * where it does not fit, rather than throwing. The readers share no state and can be called in any
 * order.
 */
import { z } from "zod"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import type { HarnessStep, HarnessStepState } from "../HarnessStep.ts"
import { omitAbsent } from "../omitAbsent.ts"
import { getOskaToolName } from "./agentTools.ts"
import { decodeEffectPayload } from "./decodeEffectPayload.ts"
import { dropFrontMatter, readFrontMatter } from "./readFrontMatter.ts"

interface CommandToolResult {
  readonly output: string | undefined
  readonly error: string | undefined
}

/**
 * Joins both streams into one output, the errors after the rest, whatever the order in which they
 * were printed.
 */
export function readCommandToolResult(
  publicResult: unknown,
  state: HarnessStepState
): CommandToolResult {
  const { stdout, stderr } = parseToolCallArguments(publicResult)
  const printed = typeof stdout === "string" ? stdout : undefined
  // A failed command may answer with a plain message instead of streams. The string is kept whole,
  // even if it is JSON whose streams are also read above.
  const error = state === "failed" && typeof publicResult === "string" ? publicResult : undefined
  if (typeof stderr !== "string" || !stderr) return { output: printed, error }
  // Adds a break only where one is lacking: "a" and "b" become two lines, "a\n" and "b" do too,
  // and "b" alone gets no empty line above it.
  const separator = !printed || printed.endsWith("\n") ? "" : "\n"
  return { output: `${printed ?? ""}${separator}${stderr}`, error }
}

/** What a message says of the length of a result that it holds only in part. */
interface ShortenableToolCall {
  readonly toolType?: string | undefined
  readonly publicResultTruncated?: boolean | undefined
  readonly publicResultCut?:
    | { readonly originalBytes: number; readonly keptBytes: number }
    | undefined
}

export interface ResultTruncation {
  readonly resultTruncated?: true | undefined
  readonly resultCut?: { readonly originalBytes: number; readonly keptBytes: number } | undefined
}

export function resultTruncation({
  toolCall: { toolType, publicResultTruncated, publicResultCut }
}: {
  readonly toolCall: ShortenableToolCall
}): ResultTruncation {
  // Other types of calls report no truncation, even if their fields say so.
  if (toolType !== "raw") return {}
  // The plain flag wins over the sizes: with both present, the sizes are left out.
  if (publicResultTruncated) return { resultTruncated: true }
  if (!publicResultCut) return {}
  const { originalBytes, keptBytes } = publicResultCut
  return { resultCut: { originalBytes, keptBytes } }
}

/**
 * The number of functions is required, so without it, or with a wrong type in any field, the other
 * fields are dropped too.
 */
const toolSearchDisplay = z.object({
  relevantFunctionCount: z.number(),
  relevantConnectorNoticeCount: z.number().optional(),
  mode: z.string().optional(),
  loadedFunctions: z.array(z.object({ name: z.string() })).optional()
})

interface SearchToolFunctionsDisplay {
  readonly mode?: string | undefined
  /**
   * Functions found, or connector notices when no function was.
   */
  readonly resultCount?: number | undefined
  /**
   * Present only for a search in the details mode.
   */
  readonly detailsFunctions?: readonly { readonly name: string }[] | undefined
  /**
   * The text below the front matter, without blanks around it.
   */
  readonly found?: string | undefined
}

/** What a search for tools has found, and what it says of itself above that. */
export function getSearchToolFunctionsDisplay(publicResult: unknown): SearchToolFunctionsDisplay {
  if (typeof publicResult !== "string") return {}
  const found = dropFrontMatter(publicResult).trim() || undefined
  const { data } = toolSearchDisplay.safeParse(readFrontMatter(publicResult))
  // The text remains useful when the fields above it cannot be read.
  if (!data) return omitAbsent({ found })
  // With 0 functions and 3 notices the count below is 3; with 2 functions it is 2, whatever the
  // notices.
  const { relevantFunctionCount, relevantConnectorNoticeCount = 0, mode, loadedFunctions } = data
  return omitAbsent({
    mode: mode || undefined,
    detailsFunctions: mode === "details" ? loadedFunctions : undefined,
    resultCount: relevantFunctionCount > 0 ? relevantFunctionCount : relevantConnectorNoticeCount,
    found
  })
}

export interface UnifiedSearchHit {
  readonly corpus: string
  readonly favicon: string | null
  readonly title: string
  /**
   * A web address or null, so that nothing else becomes a link.
   */
  readonly url: string | null
}

/**
 * One hit without a corpus makes the whole result unreadable; the other fields may be null or
 * absent.
 */
const unifiedSearchOutput = z.object({
  results: z.array(
    z.object({
      corpus: z.string(),
      favicon: z.string().nullish(),
      title: z.string().nullish(),
      snippets: z.union([z.string(), z.array(z.string())]).nullish(),
      url: z.string().nullish(),
      uri: z.string().nullish()
    })
  )
})

/** What a search over the web, the news and the user's libraries has found. */
export function readUnifiedSearchHits(result: unknown): readonly UnifiedSearchHit[] | undefined {
  const { data } = unifiedSearchOutput.safeParse(parseToolCallArguments(result))
  // No hits and an unreadable result look the same to the caller.
  if (!data || data.results.length === 0) return undefined
  // Empty texts are passed over like missing ones. A title falls back to the first line of a
  // snippet, then to the addresses; the link is the first of the two addresses that leads to the
  // web.
  return data.results.map(({ corpus, favicon, title, snippets, url, uri }) => ({
    corpus,
    favicon: favicon || null,
    title: title || readFirstLine(snippets) || url || uri || "",
    url: [url, uri].find((address) => address && isWebAddress(address)) || null
  }))
}

function readFirstLine(snippets: string | readonly string[] | null | undefined): string {
  const text = typeof snippets === "string" ? snippets : snippets?.[0]
  // Trimming before the split keeps leading empty lines from being taken for the first: "\n
  // First\nSecond" gives "First".
  return text?.trim().split("\n", 1)[0]?.trim() ?? ""
}

function isWebAddress(text: string): boolean {
  // Gives null for a text that is no absolute address, where the constructor would throw.
  const url = URL.parse(text)
  // The parser would let blanks pass before the scheme.
  return url !== null && isWebUrl(url) && /^https?:/i.test(text)
}

const sessionMessage = z.object({ message: z.string() })
const sessionResult = z.object({
  session_id: z.string(),
  title: z.string().nullish(),
  url: z.string().nullish()
})

export interface SentSessionMessage {
  readonly message: string
  readonly sessionId: string
  readonly title: string | null
  readonly url: string | null
}

/**
 * Needs both sides of the call: the message from its arguments and the session from its result. A
 * call that is still without a result therefore gives null.
 */
export function getSentSessionMessage(step: HarnessStep): SentSessionMessage | null {
  if (step.kind !== "tool_call" || getOskaToolName(step.toolName) !== "send_to_session") return null
  const sent = decodeEffectPayload(sessionMessage, step.arguments)
  const session = decodeEffectPayload(sessionResult, step.result)
  if (!sent || !session) return null
  return {
    message: sent.message,
    sessionId: session.session_id,
    title: session.title?.trim() || null,
    url: session.url || null
  }
}
