import { z } from "zod"

/** Which addresses a rule is about, and whether it lets them in or keeps them out. */
const urlFilterOperatorSchema = z.enum([
  "include_contains",
  "include_starts_with",
  "include_ends_with",
  "include_equals",
  "exclude_contains",
  "exclude_starts_with",
  "exclude_ends_with",
  "exclude_equals"
])

const urlFilterRuleSchema = z.object({
  operator: urlFilterOperatorSchema,
  value: z.string().trim().min(1).max(500)
})

const refreshScheduleSchema = z.enum(["never", "daily", "weekly", "monthly"])

export const MAX_CRAWLED_PAGES = 500
export const MAX_CRAWL_DEPTH = 10

/** What a library is made with that holds a website. */
export const crawlerSettingsSchema = z.object({
  /** Of the page's making: a second request with the same one makes no second library. */
  id: z.uuid(),
  name: z.string().trim().min(1).max(200),
  websiteUrl: z.url({ protocol: /^https?$/ }).max(2000),
  maxPages: z.int().min(1).max(MAX_CRAWLED_PAGES),
  /** In links from the first page, which is 0. */
  maxDepth: z.int().min(0).max(MAX_CRAWL_DEPTH),
  urlFilterRules: z.array(urlFilterRuleSchema).max(50).readonly(),
  refreshSchedule: refreshScheduleSchema,
  /** Runs the scripts of pages before it reads them. */
  headless: z.boolean()
})

export const libraryCrawlerSchema = z.object({
  website_url: z.string(),
  is_running: z.boolean(),
  refresh_schedule: refreshScheduleSchema,
  last_run_at: z.date(),
  next_run_at: z.date().nullable()
})

export const crawlEntrySchema = z.object({
  id: z.string(),
  url: z.string(),
  title: z.string().nullable(),
  /** "indexing", "indexed", "skipped" or "failed"; more may come. */
  state: z.string(),
  /** For people, as the other reason. */
  skip_reason: z.string().nullable(),
  failure_reason: z.string().nullable(),
  /** Of the page, once it is in the library. */
  document_id: z.string().nullable()
})

export type UrlFilterOperator = z.infer<typeof urlFilterOperatorSchema>
export type UrlFilterRule = z.infer<typeof urlFilterRuleSchema>
export type RefreshSchedule = z.infer<typeof refreshScheduleSchema>
export type CrawlerSettings = z.infer<typeof crawlerSettingsSchema>
export type LibraryCrawler = z.infer<typeof libraryCrawlerSchema>
export type CrawlEntry = z.infer<typeof crawlEntrySchema>
