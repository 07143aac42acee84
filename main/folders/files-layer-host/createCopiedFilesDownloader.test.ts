/*
 * Runs the downloader against a local storage server that has two files and answers 404 for a
 * third. The cases check both the outcome and the bytes that come back.
 */
import { afterEach, beforeEach, expect, it } from "vitest"
import { startStorage, storageURL } from "../../service/storage-transfer/fixtures/startStorage.ts"
import { createCopiedFilesDownloader } from "./createCopiedFilesDownloader.ts"

let storage: Awaited<ReturnType<typeof startStorage>>
beforeEach(async () => {
  storage = await startStorage({
    "/files/a": (response) => response.end("one"),
    "/files/b": (response) => response.end("two"),
    "/files/gone": (response) => response.writeHead(404).end()
  })
})
afterEach(() => storage.close())

// In the second and third case "a" could be fetched, yet no text is expected: one bad file empties
// the whole result.
it.each([
  { files: ["a", "b"], outcome: "completed", texts: ["one", "two"] },
  { files: ["a", "gone"], outcome: "failed", texts: [] },
  { files: ["a", "https://elsewhere.test/"], outcome: "refused", texts: [] }
])("brings all of $files, or none", async ({ files, outcome, texts }) => {
  const download = createCopiedFilesDownloader({
    session: storage.session,
    readClientEnv: async () => ({ FILE_UPLOAD_URL_PREFIXES: [storageURL] })
  })
  // A bare name resolves against the storage address, while the absolute address replaces it and
  // so misses the allowed prefix.
  const downloaded = await download({
    files: files.map((name) => ({
      path: `/home/user/${name}`,
      url: new URL(name, storageURL).href
    })),
    signal: new AbortController().signal
  })
  expect(downloaded.outcome).toBe(outcome)
  expect(downloaded.files.map(({ bytes }) => Buffer.from(bytes).toString())).toEqual(texts)
})
