/*
 * Checks how the record of something read becomes a row: which sighting is told, how a web page is
 * titled and where opening it leads. Each case lays its change over one base page and runs it
 * through toSourceRows with a fixed time and zone.
 */
import { expect, it } from "vitest"
import type { SourceRecord } from "#shared/records/bots/botWorkspace.ts"
import type { DatesCopy } from "../../../parts/schedules/index.ts"
import { toSourceRows, type SourceRowsContext } from "./sources.ts"

const hourMs = 60 * 60 * 1000
/**
 * Months count from zero, so this is noon on 15 June.
 */
const now = Date.UTC(2026, 5, 15, 12)
const hours = (count: number): string => `${count} h`
const context: SourceRowsContext = {
  threadNames: new Map([["prices", "Morning prices"]]),
  now,
  dates: { locale: "en", timeZone: "UTC", hours } as DatesCopy,
  seenIn: (thread) => `Seen in ${thread}`
}
const seenBy = (threadId: string, hoursAgo: number) => ({
  threadId,
  seenAt: now - hoursAgo * hourMs
})
/**
 * The first sighting is from a thread that the context doesn't know, so the row has to pass it
 * over for the one three hours ago.
 */
const page: SourceRecord = {
  uri: "fish",
  kind: "web",
  title: "Fish of the day",
  href: "https://www.harbour.example/fish",
  connector: null,
  connectorName: null,
  connectorIconUrl: null,
  sightings: [seenBy("gone", 2), seenBy("prices", 3)]
}
const href = page.href!

it.each<[string, Partial<SourceRecord>, object]>([
  [
    "as a thread has seen it that is known, though another one came later",
    {},
    { seen: "Seen in Morning prices · 3 h", backlink: { threadId: "prices" } }
  ],
  [
    "by its age alone when no such thread is known",
    { sightings: [seenBy("gone", 2)] },
    { seen: "2 h", backlink: null, open: { kind: "link", href } }
  ],
  ["with its site", {}, { title: "Fish of the day", domain: "harbour.example" }],
  [
    "by its site when the title says no more",
    { title: " WWW.Harbour.example" },
    { title: "harbour.example", domain: null }
  ],
  [
    "as a way to its thread when its address leads nowhere",
    { href: "javascript:alert(1)" },
    { domain: null, open: { kind: "thread", threadId: "prices" } }
  ]
])("shows a source %s", (_, change, row) => {
  // Fields that a case doesn't name are ignored, but there must be exactly one row.
  expect(toSourceRows([{ ...page, ...change }], context)).toMatchObject([row])
})
