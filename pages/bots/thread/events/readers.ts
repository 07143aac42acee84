/*
 * Reads loosely typed event data into small records that views can use. Three basic readers turn
 * an absent or wrongly typed value into undefined, an empty list or null, and the thread and file
 * readers are built on them, so odd data gives a fallback instead of an exception. Links to bots
 * are built from an address that the caller already has. Nothing here holds state.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { BOT_PAGE_ROUTE, OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { CHIEF_NAME } from "../../faces/index.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"

/** Events come from the service, of any version: whatever is missing or of another type reads as nothing. */
export const field = (value: unknown, key: string): unknown =>
  isRecord(value) ? value[key] : undefined

export const list = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])

export const text = (value: unknown): string | null => (typeof value === "string" ? value : null)

/** Another thread of the bot. */
export interface WorkerReference {
  readonly handle: string
  readonly title: string
  readonly isOrchestrator: boolean
}

const ORCHESTRATOR_HANDLE = "orchestrator"

export function refOf(ref: unknown, copy: ThreadCopy): WorkerReference | null {
  // Whichever field supplies it, the result carries it as handle. Without either there is no
  // reference, whatever title or role the data has.
  const handle = text(field(ref, "handle")) ?? text(field(ref, "agentPath"))
  if (handle === null) return null
  const title = text(field(ref, "title"))
  const isOrchestrator = field(ref, "role") === "orchestrator" || handle === ORCHESTRATOR_HANDLE
  if (!isOrchestrator) return { handle, title: title ?? handle, isOrchestrator }
  // A title that repeats the handle counts as no name. An orchestrator titled "orchestrator"
  // therefore shows the copy's ownChonk, while a worker without a title shows its handle.
  const isNamed = title !== null && title !== handle
  return { handle, title: isNamed ? title : copy.ownChonk, isOrchestrator }
}

export interface KivetLink {
  readonly botId: string
  readonly name: string | null
  readonly href: string
  readonly expectsReply: boolean
}

export function kivetLink(address: string, name: string | null, expectsReply: boolean): KivetLink {
  // A name that repeats the address tells nothing new and becomes null; for the chief, CHIEF_NAME
  // then takes its place.
  const known = name === address ? null : name
  if (address === "default" || address === OSKA_BOT_ID) {
    return { botId: OSKA_BOT_ID, name: known ?? CHIEF_NAME, href: BOT_PAGE_ROUTE, expectsReply }
  }
  // Encoding keeps the address one path segment: "a/b" becomes "a%2Fb".
  const href = `${BOT_PAGE_ROUTE}/${encodeURIComponent(address)}`
  return { botId: address, name: known, href, expectsReply }
}

export interface EventFile {
  readonly name: string
  readonly mimeType: string | null
  /** In bytes. */
  readonly size: number | null
  /** On the web. */
  readonly href: string | null
}

export const filesOf = (content: unknown, copy: ThreadCopy): readonly EventFile[] =>
  list(content)
    .filter((block) => field(block, "type") === "resource_link")
    .map((block) => {
      // A link that is absent or not of the web gives null here. The block still yields a file,
      // with a null href and, if it has no name, the copy's word for a file.
      const url = parseWebUrl(text(field(block, "uri")) ?? "")
      const size = field(block, "size")
      return {
        name: text(field(block, "name")) ?? url?.host ?? copy.event.file,
        mimeType: text(field(block, "mimeType")),
        size: typeof size === "number" ? size : null,
        href: url?.href ?? null
      }
    })

/**
 * URL.parse returns null for a malformed address instead of throwing. Other schemes, such as
 * "file:" or "javascript:", are dropped too, so an href that leaves here is http or https.
 */
function parseWebUrl(address: string): URL | null {
  const url = URL.parse(address)
  return url && ["http:", "https:"].includes(url.protocol) ? url : null
}
