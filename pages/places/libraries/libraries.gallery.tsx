/*
 * Shows the pages of libraries in their different states, as examples for a gallery. Each one
 * pairs what the example service answers with the page to draw, and `example` makes a component of
 * the two that sets up the service and puts the page into its surroundings. The data above is
 * shared by several examples, so a change to it shows in all of them.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { CrawlerConfigPage } from "./crawler/CrawlerConfigPage.tsx"
import { aDocument, aLibrary, answerLibraries } from "./examples/answerLibraries.ts"
import { ExampleLibraries } from "./examples/ExampleLibraries.tsx"
import { ExampleLibrary } from "./examples/ExampleLibrary.tsx"
import { LibrariesRoute } from "./list/LibrariesRoute.tsx"

/**
 * A word of 192 letters (48, four times) without a space, to show what a layout does when a line
 * has no place to break.
 */
const longWord = "Hafenverwaltungsanlegestellenreservierungsdienst".repeat(4)

/**
 * The first has the id that ExampleLibrary opens when it is given none. The second is there to be
 * opened by somebody who may only read it.
 */
const libraries = [
  aLibrary(),
  aLibrary({
    id: "contracts",
    name: "Contracts",
    description: null,
    owner_type: "Workspace",
    workspace_sharing_role: "Viewer",
    role: "Viewer",
    documents_count: 1250
  }),
  aLibrary({
    id: "long",
    name: longWord,
    description: longWord,
    owner_id: "idris",
    owner: { name: longWord, email: "" },
    sharing_scope: "shared"
  })
]

/**
 * The example service doesn't sort files by library, so these also show up in "contracts".
 */
const documents = [
  aDocument(),
  aDocument({ id: "reading", name: "Milk contract.pdf", state: "reading", size: 4_200_000 }),
  aDocument({
    id: "failed",
    name: "Scan 0412.pdf",
    state: "failed",
    failure_reason: "It holds no text that answers could use"
  }),
  aDocument({ id: "page", name: "Opening hours", source_url: "https://market.example/hours" }),
  aDocument({ id: "long", name: `${longWord}.csv` })
]

/**
 * Spread first into each entry, so that an entry names only the fields that aren't null.
 */
const page = { title: null, skip_reason: null, failure_reason: null, document_id: null }
const entries = [
  { ...page, id: "1", url: "https://market.example/stalls", state: "indexing" },
  {
    ...page,
    id: "2",
    url: "https://market.example/hours",
    title: "Opening hours",
    state: "indexed",
    document_id: "page"
  },
  {
    ...page,
    id: "3",
    url: `https://market.example/${longWord}`,
    state: "skipped",
    skip_reason: `It leads on to https://market.example/${longWord}`
  },
  { ...page, id: "4", url: "https://market.example/old", state: "failed", failure_reason: "404" },
  { ...page, id: "5", url: "https://market.example/new", state: "not known yet" }
]
/**
 * Matches the entries: one is still being indexed, and the crawler is running.
 */
const crawler = {
  website_url: "https://market.example/",
  is_running: true,
  refresh_schedule: "weekly",
  last_run_at: new Date("2026-04-14T08:00:00.000Z"),
  next_run_at: null
} as const

const example = (
  service: Parameters<typeof answerLibraries>[0],
  children: ReactNode,
  queryString = ""
) => ({
  Example: function Example() {
    // The initializer runs while the component first renders, before its children do, so the
    // service is there when they ask for something. An effect would come too late. Flags in
    // `service` replace the default ones as a whole rather than adding to them.
    useState(() => answerLibraries({ flags: { baby_steps: true }, ...service }))
    return <ExampleLibraries queryString={queryString}>{children}</ExampleLibraries>
  },
  frameHeight: 600
})

/**
 * Makes its rejection only when called, so no promise fails before somebody waits for it.
 */
const fail = () => Promise.reject(new Error("Not there"))

/**
 * "On their way" waits for a promise that never settles, which keeps the page loading for good. "A
 * website" reaches its view through the query string.
 */
export default {
  title: "Libraries",
  examples: {
    "All libraries": example({ libraries }, <LibrariesRoute />),
    "None yet": example({ libraries: [] }, <LibrariesRoute />),
    "On their way": example({ read: () => new Promise(() => {}) }, <LibrariesRoute />),
    "Not loaded": example({ read: fail }, <LibrariesRoute />),
    "One library": example({ libraries, documents }, <ExampleLibrary />),
    "An empty one": example({ libraries }, <ExampleLibrary />),
    "Files not loaded": example({ libraries, read: fail }, <ExampleLibrary />),
    "Somebody else’s, to read": example(
      { libraries, documents },
      <ExampleLibrary id="contracts" />
    ),
    "A website": example({ libraries, crawler, entries }, <ExampleLibrary />, "view=website"),
    "A new website": example({}, <CrawlerConfigPage />)
  }
} satisfies GallerySection
