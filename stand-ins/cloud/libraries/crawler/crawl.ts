import type { CrawlerSettings } from "#shared/service/libraryCrawler.ts"
import { readHtml, type ReadPage } from "../reading/readHtml.ts"
import { fetchPage } from "../website/fetchPage.ts"
import { allowsAddress } from "./allowsAddress.ts"

/** What became of one address. */
export interface CrawledPage {
  readonly url: string
  readonly state: "indexed" | "skipped" | "failed"
  /** Why it is not in the library. */
  readonly reason: string | null
  readonly title: string | null
  readonly text: string
}

type Settings = Pick<
  CrawlerSettings,
  "websiteUrl" | "maxPages" | "maxDepth" | "urlFilterRules" | "headless"
>

interface Link {
  readonly url: string
  /** In links from the first page. */
  readonly depth: number
}

/** Goes from link to link within a website, each address once, those near the first page first. */
export function crawl(settings: Settings): readonly CrawledPage[] {
  const { maxPages, maxDepth, urlFilterRules, headless } = settings
  const first = normalizeAddress(settings.websiteUrl)
  const found = new Set([first])
  const waiting: Link[] = [{ url: first, depth: 0 }]
  const crawled: CrawledPage[] = []
  let pagesLeft = maxPages
  for (const { url, depth } of waiting) {
    // The first page only leads to the others where the rules leave it out.
    const isWanted = allowsAddress(url, urlFilterRules)
    if (pagesLeft === 0 || (!isWanted && depth > 0)) {
      const reason = isWanted ? `The limit of ${maxPages} pages was reached` : "Left out by a rule"
      crawled.push(leaveOut(url, reason))
      continue
    }
    const { page, links } = readAddress(url, headless)
    const isKept = isWanted || page.state !== "indexed"
    crawled.push(isKept ? page : leaveOut(url, "Left out by a rule"))
    if (isKept && page.state === "indexed") pagesLeft -= 1
    if (depth === maxDepth) continue
    for (const link of links) {
      if (new URL(link).origin !== new URL(first).origin || found.has(link)) continue
      found.add(link)
      waiting.push({ url: link, depth: depth + 1 })
    }
  }
  return crawled
}

/** One address, and the addresses that it names. */
export function readAddress(
  url: string,
  runsScripts: boolean
): { readonly page: CrawledPage; readonly links: readonly string[] } {
  const answer = fetchPage(url, runsScripts)
  const fail = (reason: string) => ({
    page: { ...leaveOut(url, reason), state: "failed" as const }
  })
  if (answer.status === "unreachable") return { ...fail("The website can’t be reached"), links: [] }
  if (answer.status === 404) return { ...fail("The page doesn’t exist (404)"), links: [] }
  if (answer.status === "forbidden") {
    return { page: leaveOut(url, "The website doesn’t want it to be read"), links: [] }
  }
  if (answer.status === 301) {
    const target = resolve(answer.location, url)
    return { page: leaveOut(url, `It leads on to ${target}`), links: target ? [target] : [] }
  }
  const read = readHtml(answer.html)
  const links = read.links.flatMap((href) => resolve(href, url) ?? [])
  return { page: toPage(url, answer.html, read), links }
}

function toPage(url: string, html: string, { title, text }: ReadPage): CrawledPage {
  if (/<meta name="robots" content="[^"]*noindex/i.test(html)) {
    return leaveOut(url, "The page doesn’t want to be found")
  }
  if (text === "") return leaveOut(url, "It shows no text without its scripts")
  return { url, state: "indexed", reason: null, title, text }
}

const leaveOut = (url: string, reason: string): CrawledPage => ({
  url,
  state: "skipped",
  reason,
  title: null,
  text: ""
})

/** The same page has one address, with and without a place in it or a slash at the end. */
function normalizeAddress(address: string): string {
  const url = new URL(address)
  url.hash = ""
  if (url.pathname !== "/") url.pathname = url.pathname.replace(/\/+$/, "")
  return url.href
}

function resolve(href: string, from: string): string | null {
  const url = URL.parse(href, from)
  return url && /^https?:$/.test(url.protocol) ? normalizeAddress(url.href) : null
}
