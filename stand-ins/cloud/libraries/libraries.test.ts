/*
 * Tries out libraries mostly as a person would, through the router's caller, with data in memory
 * and a clock that stands still until a test moves it. The tests share that clock and never set it
 * back, so they count time from wherever it stands. Crawling and the search for passages are also
 * called directly, where no account is needed.
 */
import { PDFDocument } from "@cantoo/pdf-lib"
import { randomUUID } from "node:crypto"
import { expect, it } from "vitest"
import { libraryRouter } from "#shared/service/library.ts"
import { library } from "../areas/library.ts"
import { CloudData } from "../base/CloudData.ts"
import { StoredFiles } from "../files/StoredFiles.ts"
import { Account } from "../people/Account.ts"
import { organizations } from "../people/organizations.ts"
import { firstPeople, People } from "../people/People.ts"
import { crawl } from "./crawler/crawl.ts"
import { Crawlers } from "./crawler/Crawlers.ts"
import { findPassages } from "./findPassages.ts"
import { LibraryDocuments } from "./LibraryDocuments.ts"
import { LibraryStore } from "./LibraryStore.ts"
import { harbourMarketOrigin } from "./website/harbourMarket.ts"

const [nora, idris] = firstPeople
/**
 * An object, so that a test can move the time and whatever holds the now function sees it. Months
 * count from 0, so 4 is May.
 */
const clock = { now: Date.UTC(2026, 4, 1) }
const now = () => clock.now
/**
 * A fixed factor makes the moments exact: crawled pages come 350 ms apart.
 */
const timesLonger = () => 1

/** What the service answers somebody, in the organization where both work. */
function startFor(personId: string = nora.id, data = CloudData.open(":memory:")) {
  const account = new Account(personId, new People(data), data)
  account.enterOrganization(organizations[0]!.id)
  const libraries = new LibraryStore(account, now)
  const documents = new LibraryDocuments(libraries, new StoredFiles(data, now), now, timesLonger)
  const crawlers = new Crawlers(libraries, documents, now, timesLonger)
  const caller = libraryRouter(library(account, { libraries, documents, crawlers })).createCaller(
    {}
  )
  // The data goes out too, so that a second person can be started on the same store.
  return { caller, data }
}

type Caller = ReturnType<typeof startFor>["caller"]

/**
 * Sends a new document unless an id is given; giving the same id twice plays a request that is
 * repeated.
 */
const upload = (
  caller: Caller,
  libraryId: string,
  name: string,
  content: BlobPart,
  documentId: string = randomUUID()
) => {
  const form = new FormData()
  form.set("libraryId", libraryId)
  form.set("documentId", documentId)
  form.set("file", new File([content], name))
  return caller.uploadDocument(form)
}

const allOf = { page: 0, pageSize: 100, sortBy: "name", sortOrder: "asc", search: "" } as const

/**
 * Just the head of a picture, with a width to choose. 20,000 is split into the bytes 78 and 32, as
 * 78 * 256 + 32. Two bytes hold widths up to 65,535.
 */
const pngHead = (width: number) =>
  Uint8Array.from([
    0x89,
    0x50,
    0x4e,
    0x47,
    ...Array(12).fill(0),
    0,
    0,
    width >> 8,
    width & 255,
    0,
    0,
    0,
    9
  ])

const aPdf = async (password?: string): Promise<Uint8Array<ArrayBuffer>> => {
  const pdf = await PDFDocument.create()
  pdf.addPage().drawText("The ferry leaves at noon")
  if (password !== undefined) pdf.encrypt({ userPassword: password, ownerPassword: password })
  // Copied into a fresh ArrayBuffer, which the return type promises and a File accepts as content.
  return new Uint8Array(await pdf.save())
}

it("reads a file for a while, once, and tells what is wrong with others", async () => {
  const { caller } = startFor()
  const { id } = await caller.create({ id: randomUUID(), name: "Ferries" })
  const documentId = randomUUID()
  const times = await aPdf()
  const sent = await upload(caller, id, "times.pdf", times, documentId)
  expect(sent).toMatchObject({ state: "reading", name: "times.pdf" })
  // Reading ends by the clock, not by waiting, so a minute has to pass before the state can be
  // "ready".
  clock.now += 60_000
  // The answer was lost, say.
  expect(await upload(caller, id, "times.pdf", "other", documentId)).toMatchObject({
    state: "ready"
  })
  // The text is still that of the first upload: the repeat with "other" as its content changed
  // nothing.
  const { text } = await caller.document({ libraryId: id, documentId })
  expect(text).toBe("The ferry leaves at noon")

  const reasons = await Promise.all(
    [
      ["empty.txt", ""],
      ["locked.pdf", await aPdf("secret")],
      ["damaged.pdf", times.slice(0, 200)],
      ["program.exe", "MZ"],
      ["large.png", pngHead(20_000)],
      ["broken.png", "no picture"],
      ["again.pdf", times]
    ].map(([name, content]) =>
      upload(caller, id, name as string, content as BlobPart).catch(
        (error: { cause?: { data?: unknown } }) => error.cause?.data
      )
    )
  )
  // Promise.all keeps the order of the files, so each reason stands where its file does. The last
  // has the bytes of times.pdf under a new name and id, so it is the content that makes a
  // duplicate.
  expect(reasons.map((reason) => (reason as { reason?: string }).reason)).toEqual([
    "file_empty",
    "encrypted_file",
    "invalid",
    "invalid",
    "image_too_large",
    "fail_open_image",
    "skipped_as_duplicate"
  ])
})

it("takes so many files at once, and more a while later", async () => {
  const { caller } = startFor()
  const { id } = await caller.create({ id: randomUUID(), name: "Many" })
  // Each file gets a different number as its text, or they would be refused as duplicates rather
  // than for coming too fast.
  const send = (from: number) =>
    Promise.allSettled(
      Array.from({ length: 22 }, (_, index) => upload(caller, id, "a.txt", `${from + index}`))
    )
  const refused = (await send(0)).filter(({ status }) => status === "rejected")
  // Of 22 files at once, 20 get in and two are refused.
  expect(refused).toMatchObject([1, 2].map(() => ({ reason: { code: "TOO_MANY_REQUESTS" } })))
  clock.now += 60_000
  await upload(caller, id, "a.txt", "one more")
  // The 20 from before and the one sent a minute later.
  expect((await caller.libraryDocuments({ libraryId: id, ...allOf })).total).toBe(21)
})

it("fills a library with a website, page by page", async () => {
  const { caller } = startFor()
  const settings = {
    id: randomUUID(),
    name: "Market",
    websiteUrl: `${harbourMarketOrigin}/`,
    maxPages: 10,
    maxDepth: 1,
    urlFilterRules: [],
    refreshSchedule: "daily",
    headless: false
  } as const
  const { id: libraryId } = await caller.createWithCrawler(settings)
  // The same id again, as when a request is repeated. The counts below hold as if it had come
  // once.
  await caller.createWithCrawler(settings)
  const count = async () => (await caller.libraryDocuments({ libraryId, ...allOf })).total
  const entries = () => caller.crawlEntries({ libraryId, page: 0, pageSize: 100 })
  expect(await count()).toBe(0)
  // No time has passed, so nothing is done, yet the page being read is already listed.
  expect(await entries()).toMatchObject({ total: 1, data: [{ state: "indexing" }] })
  // Pages are due after 350, 700 and 1,050 ms, so two are there after a second.
  clock.now += 1000
  expect(await count()).toBe(2)
  clock.now += 60_000
  expect(await count()).toBe(10)
  // Entries come newest first, so this is the last address found, for which no room was left.
  expect((await entries()).data[0]).toMatchObject({
    state: "skipped",
    skip_reason: "The limit of 10 pages was reached"
  })
  expect(await caller.crawler({ libraryId })).toMatchObject({ is_running: false })
})

it("keeps a crawler within its limits and rules, and says what it left out", () => {
  const settings = {
    websiteUrl: harbourMarketOrigin,
    maxPages: 500,
    maxDepth: 2,
    urlFilterRules: [],
    headless: true
  }
  const all = crawl(settings)
  // An indexed page has no reason and shows its state; the others show why they stayed out. The
  // origin is cut off to leave the path.
  const states = Object.fromEntries(
    all.map(({ url, state, reason }) => [url.slice(harbourMarketOrigin.length), reason ?? state])
  )
  expect(states).toMatchObject({
    "/": "indexed",
    "/rules/waste": "indexed",
    "/todays-catch": "indexed",
    "/shop": `It leads on to ${harbourMarketOrigin}/stalls`,
    "/price-list-2019": "The page doesn’t exist (404)",
    "/notice-board": "The page doesn’t want to be found",
    "/staff": "The website doesn’t want it to be read",
    "/calendar/2026-02": "indexed"
  })
  // Links on a page at the greatest depth aren't followed, which ends a calendar that leads from
  // month to month.
  expect(states).not.toHaveProperty(["/calendar/2026-03"])
  expect(all).toHaveLength(new Set(all.map(({ url }) => url)).size)

  // The first page doesn't match "/recipes" but is still read for its links; otherwise nothing
  // would be found.
  const recipes = crawl({
    ...settings,
    headless: false,
    urlFilterRules: [
      { operator: "include_contains", value: "/recipes" },
      { operator: "exclude_ends_with", value: "mussels" }
    ]
  }).filter(({ state }) => state === "indexed")
  expect(recipes).toHaveLength(12)
  // An unreachable website gives one failed entry, and crawl doesn't throw.
  expect(crawl({ ...settings, websiteUrl: "https://example.com" })).toMatchObject([
    { state: "failed", reason: "The website can’t be reached" }
  ])
})

it("gives others what a library’s owner gives them", async () => {
  const { caller: ofNora, data } = startFor()
  const { caller: ofIdris } = startFor(idris.id, data)
  const { id } = await ofNora.create({ id: randomUUID(), name: "Letters" })
  // Asks anew each time, as the role changes between the calls. It is undefined when the library
  // isn't in his list at all.
  const roleOfIdris = async () =>
    (await ofIdris.all()).data.find((library) => library.id === id)?.role
  const toCrew = {
    libraryId: id,
    userId: null,
    shareWithType: "Group",
    shareWithUuid: "harbour-crew"
  }
  expect(await roleOfIdris()).toBeUndefined()
  await ofNora.grantAccess({ ...toCrew, level: "Viewer" })
  expect(await roleOfIdris()).toBe("Viewer")
  await expect(upload(ofIdris, id, "a.txt", "mine")).rejects.toThrow("FORBIDDEN")
  // A second grant to the same group raises its level: the upload refused above now goes through,
  // while deleting stays forbidden.
  await ofNora.grantAccess({ ...toCrew, level: "Editor" })
  await upload(ofIdris, id, "a.txt", "mine")
  await expect(ofIdris.delete({ libraryId: id })).rejects.toThrow("FORBIDDEN")
  await ofNora.removeAccess(toCrew)
  // Without access the answer is NOT_FOUND rather than FORBIDDEN, so it doesn't give away that the
  // library exists.
  await expect(ofIdris.get({ id })).rejects.toThrow("NOT_FOUND")
})

const aDocument = (id: string, text: string) => ({
  id,
  name: id,
  libraryId: "market",
  libraryName: "Market",
  text
})

// Only "open" is left of the question: the small words go, and "market" is in the library's name.
// Without endings, "opens" and "Opening" match it, so both paragraphs of "hours" score log(1 + 4 /
// 2), about 1.1. The first one stays, as a document gives one passage. "fees" shares only "market"
// and scores 0.
it("finds what documents say about a question", () => {
  const found = findPassages("When does the market open?", [
    aDocument("hours", "# Opening hours\n\nThe market opens at 7:00.\n\nClosed on Sundays."),
    aDocument("fees", "# Fees\n\nThe market takes 45 euros."),
    aDocument("dogs", "Dogs are welcome.")
  ])
  expect(found.map(({ text }) => text)).toEqual(["The market opens at 7:00."])
})
