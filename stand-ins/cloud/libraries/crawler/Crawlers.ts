/*
 * Reads a whole website when a crawler starts, gives each address it came to a moment at which
 * that counts as done, and keeps the list with the library's data. Later calls do no crawling:
 * they hold the stored moments against the clock, so progress, the last run and the next one are
 * worked out anew on each read. Indexed pages also go to the library's documents under the same
 * ids and moments, which keeps the two views in step.
 */
import { createHash, randomUUID } from "node:crypto"
import type { Rows } from "#shared/service/library.ts"
import type {
  CrawlEntry,
  CrawlerSettings,
  LibraryCrawler,
  RefreshSchedule
} from "#shared/service/libraryCrawler.ts"
import type { LibraryDocuments, NewDocument } from "../LibraryDocuments.ts"
import type { LibraryStore } from "../LibraryStore.ts"
import { crawl, type CrawledPage } from "./crawl.ts"

interface StoredEntry extends Omit<CrawledPage, "text"> {
  /**
   * An indexed page and its document share this id, so toEntry can hand it out as document_id.
   */
  readonly id: string
  /** The crawler is done with it by then. */
  readonly at: number
}

interface StoredCrawler extends Pick<CrawlerSettings, "websiteUrl" | "refreshSchedule"> {
  readonly startedAt: number
  readonly entries: readonly StoredEntry[]
}

const pageMs = 350
const dayMs = 86_400_000
const refreshMs: Readonly<Record<RefreshSchedule, number>> = {
  never: Infinity,
  daily: dayMs,
  weekly: 7 * dayMs,
  monthly: 30 * dayMs
}

/** Fills libraries with websites. All is read at once, and comes to light page by page. */
export class Crawlers {
  readonly #libraries: LibraryStore
  readonly #documents: LibraryDocuments
  readonly #now: () => number
  readonly #timesLonger: () => number

  constructor(
    libraries: LibraryStore,
    documents: LibraryDocuments,
    now: () => number,
    timesLonger: () => number
  ) {
    this.#libraries = libraries
    this.#documents = documents
    this.#now = now
    this.#timesLonger = timesLonger
  }

  start(libraryId: string, settings: CrawlerSettings): void {
    const key = `crawler/${libraryId}`
    // A second start for the same library ends here, so a repeated request neither crawls again
    // nor adds the documents twice.
    if (this.#libraries.data.read(key, null)) return
    const startedAt = this.#now()
    const pages = crawl(settings)
    const entries = pages.map(({ url, state, reason, title }, index): StoredEntry => {
      // With a factor of 1, the first page is done 350 ms after the start, the third after 1,050
      // ms. The factor is asked for anew for each page.
      const at = startedAt + (index + 1) * pageMs * this.#timesLonger()
      return { id: randomUUID(), at, url, state, reason, title }
    })
    // Entries and pages match one to one, so the index of an entry finds the text of its page.
    const documents = entries.flatMap(({ id, at, state }, index) =>
      state === "indexed"
        ? { ...toPageDocument(id, pages[index]!), createdAt: at, readyAt: at }
        : []
    )
    // The same condition in the same order as for the documents, so that each text stands at the
    // index of its document.
    const texts = pages.filter(({ state }) => state === "indexed").map(({ text }) => text)
    this.#documents.addWebsite(libraryId, documents, texts)
    const { websiteUrl, refreshSchedule } = settings
    const crawler: StoredCrawler = { websiteUrl, refreshSchedule, startedAt, entries }
    this.#libraries.data.write(key, crawler)
  }

  get(libraryId: string): LibraryCrawler | null {
    const crawler = this.#find(libraryId)
    if (!crawler) return null
    const { websiteUrl, refreshSchedule, startedAt, entries } = crawler
    const now = this.#now()
    // A daily crawler that started 50 hours ago has its last run at hour 48 and its next at hour
    // 72. "never" needs its own branch, since 0 * Infinity is NaN and would make an invalid date.
    const every = refreshMs[refreshSchedule]
    // The website stays as it is, so a later visit finds what the first one has found.
    const lastRunAt =
      startedAt + (every === Infinity ? 0 : Math.floor((now - startedAt) / every) * every)
    return {
      website_url: websiteUrl,
      is_running: (entries.at(-1)?.at ?? 0) > now,
      refresh_schedule: refreshSchedule,
      last_run_at: new Date(lastRunAt),
      next_run_at: every === Infinity ? null : new Date(lastRunAt + every)
    }
  }

  /** What it has come to, and the page that it reads now. */
  list(libraryId: string, page: number, pageSize: number): Rows<CrawlEntry> {
    const entries = this.#find(libraryId)?.entries ?? []
    const now = this.#now()
    // The first entry that isn't done is the page being read, and the slice keeps it. After 400 ms
    // at a factor of 1, the first page is done and the second in progress, so the total is 2,
    // newest first.
    const done = entries.findIndex(({ at }) => at > now)
    const seen = (done === -1 ? entries : entries.slice(0, done + 1)).toReversed()
    const start = page * pageSize
    return {
      data: seen.slice(start, start + pageSize).map((entry) => toEntry(entry, entry.at <= now)),
      total: seen.length
    }
  }

  /**
   * Forgets only the crawler's record and leaves the documents alone. After that, start would
   * crawl again for this library.
   */
  remove(libraryId: string): void {
    this.#libraries.data.remove(`crawler/${libraryId}`)
  }

  #find(libraryId: string): StoredCrawler | null {
    this.#libraries.find(libraryId)
    return this.#libraries.data.read<StoredCrawler | null>(`crawler/${libraryId}`, null)
  }
}

/**
 * While a page isn't done, its stored outcome stays hidden behind "indexing". Later its one reason
 * goes to the field that fits the state.
 */
function toEntry({ id, url, title, state, reason }: StoredEntry, isDone: boolean): CrawlEntry {
  const base = { id, url, title: null, skip_reason: null, failure_reason: null, document_id: null }
  if (!isDone) return { ...base, state: "indexing" }
  return {
    ...base,
    title,
    state,
    skip_reason: state === "skipped" ? reason : null,
    failure_reason: state === "failed" ? reason : null,
    document_id: state === "indexed" ? id : null
  }
}

/** A web page as a document. */
export const toPageDocument = (id: string, { url, title, text }: CrawledPage): NewDocument => ({
  id,
  name: title ?? url,
  mimeType: "text/html",
  size: Buffer.byteLength(text),
  failure: null,
  sourceUrl: url,
  digest: createHash("sha256").update(url).digest("hex"),
  place: null
})
