import { parseMarkdown, type Link, type MarkdownNode } from "#engines/markdown/index.ts"
import { decodeUriPart } from "#shared/helpers/values/decodeUriPart.ts"
import { BOT_PAGE_ROUTE, OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import {
  BOT_ASK_PARAM,
  BOT_DOCUMENT_PARAM,
  BOT_THREAD_PARAM
} from "../../../service/navigation/index.ts"

/** What a link within the bots' pages leads to. */
export type BotLink =
  | { readonly kind: "thread"; readonly reference: string }
  | { readonly kind: "ask"; readonly inboxItemId: string; readonly botId: string }
  | { readonly kind: "document"; readonly path: string }
  | { readonly kind: "bot"; readonly botId: string }

/** Null for what leads elsewhere. */
export function botLinkOfHref(href: string | undefined): BotLink | null {
  if (!href?.startsWith(BOT_PAGE_ROUTE)) return null
  const { pathname, searchParams } = new URL(href, "https://oska.invalid")
  const [, ...rest] = pathname.slice(1).split("/")
  if (rest.length > 1 || !/^\/bots(?:\/|$)/.test(pathname)) return null
  const botId = decodeUriPart(rest[0]) || OSKA_BOT_ID
  const thread = searchParams.get(BOT_THREAD_PARAM)
  if (thread) return { kind: "thread", reference: thread }
  const ask = searchParams.get(BOT_ASK_PARAM)
  if (ask) return { kind: "ask", inboxItemId: ask, botId }
  const path = searchParams.get(BOT_DOCUMENT_PARAM)
  if (path && isDocumentsPath(path)) return { kind: "document", path }
  return { kind: "bot", botId }
}

/** Of the last texts that had any: most blocks of a thread are read again with each piece of an answer. */
const known = new Map<string, readonly string[]>()
const MAX_KNOWN = 500

/** Where the links of a text lead, as it was written. */
export function linksOf(markdown: string): readonly string[] {
  if (!markdown.includes("](")) return []
  const read = known.get(markdown)
  if (read) return read
  if (known.size === MAX_KNOWN) known.clear()
  const links = [...findLinks(parseMarkdown(markdown))]
  known.set(markdown, links)
  return links
}

function* findLinks(node: MarkdownNode): Generator<string> {
  if (node.type === "link") yield (node as Link).url
  for (const child of node.children ?? []) yield* findLinks(child)
}

export const linkedDocumentPaths = (markdown: string): readonly string[] =>
  linksOf(markdown).flatMap((href) => {
    const link = botLinkOfHref(href)
    return link?.kind === "document" ? [link.path] : []
  })
