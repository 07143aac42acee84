/*
 * Times a folder dropped on a bot's documents against bare uploads of as many files with the same
 * content. Both run from one page, opened at first use, so the difference is what the app itself
 * adds. Making the files and the request bodies is done before either clock starts.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { transformer } from "#shared/service/transformer.ts"
import { type Bench, timed } from "../scripts/measure.ts"
import { dropFiles } from "./driver/dropFiles.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()
const [fileCount, atOnce] = [1000, 4]
/**
 * The eight letters and space repeat until 10,000 bytes are full, so a thousand files make ten
 * million bytes.
 */
const content = Buffer.alloc(10_000, "herring ")

let opened: Promise<Page> | undefined
const openPage = () => (opened ??= openDocuments())

async function openDocuments(): Promise<Page> {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  await openBesideBot(page, "documents", "Documents")
  await page.getByRole("button", { name: "reports" }).waitFor()
  return page
}

/** Milliseconds from the drop until the app says that all is there. */
async function drop(): Promise<number> {
  // A new parent folder each time lets the dropped one keep its name without meeting that of an
  // earlier run.
  const folder = join(mkdtempSync(join(tmpdir(), "drop-")), "Receipts")
  mkdirSync(folder)
  for (let number = 0; number < fileCount; number++) {
    writeFileSync(join(folder, `${number}.txt`), content)
  }
  const page = await openPage()
  const documents = page.getByRole("tabpanel", { name: "Documents" })
  return timed(async () => {
    await dropFiles(page, documents, folder)
    // The number is written out here, so it has to change together with fileCount.
    await documents.getByText("1,000 files are in").waitFor({ timeout: 120_000 })
  })
}

/** The same uploads, from the same page, without the app. */
async function uploadBare(): Promise<number> {
  const page = await openPage()
  // Serialized as the service's client would send it. In base64, 10,000 bytes become 13,336
  // characters.
  const bodies = Array.from({ length: fileCount }, (_, number) =>
    JSON.stringify(
      transformer.serialize({
        path: `bots/market-watcher/bare/${number}.txt`,
        contentBase64: content.toString("base64"),
        markForYou: false
      })
    )
  )
  return page.evaluate(upload, { url: `${BOT_TRPC_PATH}/documents.upload`, bodies, atOnce })
}

interface BareUploads {
  readonly url: string
  readonly bodies: readonly string[]
  readonly atOnce: number
}

async function upload({ url, bodies, atOnce: workers }: BareUploads): Promise<number> {
  const start = performance.now()
  // All workers draw from this one iterator, which hands out each body once. Four loops thus share
  // the thousand without counting, and a quick one simply takes more.
  const waiting = bodies.values()
  const headers = { "content-type": "application/json" }
  const work = async (): Promise<void> => {
    for (const body of waiting) {
      const response = await fetch(url, { method: "POST", headers, body })
      // One refusal rejects the whole measurement, so a failed upload cannot pass for a fast one.
      if (!response.ok) throw new Error(`The service refused it: ${response.status}`)
      // The response is read to its end before the same worker sends its next file.
      await response.text()
    }
  }
  await Promise.all(Array.from({ length: workers }, work))
  return performance.now() - start
}

export default [
  {
    name: `a dropped folder of ${fileCount} files, against as many bare uploads`,
    measure: drop,
    limit: { times: 1.5, of: uploadBare },
    runs: 1
  }
] satisfies Bench[]
