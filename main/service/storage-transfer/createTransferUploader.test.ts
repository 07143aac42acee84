/*
 * Runs the uploader against a local storage and checks each outcome it can give, one per row. A
 * row overrides only what leads to its outcome; the rest comes from the defaults in the test's
 * parameters.
 */
import { afterAll, expect, it } from "vitest"
import { createTransferUploader } from "./createTransferUploader.ts"
import { startStorage, storageURL } from "./fixtures/startStorage.ts"

const storage = await startStorage({})
afterAll(() => storage.close())

const env = {
  FILE_UPLOAD_URL_PREFIXES: [storageURL],
  ZIDOVA_BROWSER_URL: "https://store.example"
}
const bytes = new TextEncoder().encode("hello")

it.each([
  { when: "the storage takes it", outcome: "completed" },
  {
    when: "it is for the file store",
    url: "https://store.example/v1/fs/signed/a",
    outcome: "refused"
  },
  { when: "nobody knows the service's addresses", readClientEnv: unknown, outcome: "failed" },
  { when: "the call is taken back meanwhile", url: `${storageURL}slow`, outcome: "canceled" },
  { when: "the storage refuses it", answer: new Response(null, { status: 403 }), outcome: "failed" }
])(
  "an upload is $outcome when $when",
  async ({ url = `${storageURL}a.txt`, readClientEnv = async () => env, answer, outcome }) => {
    // An answer in the row replaces the network: the 403 counts as a finished request for
    // putToStorage, and only the uploader makes it "failed".
    const session = answer ? { fetch: async () => answer } : storage.session
    const upload = createTransferUploader({ session, readClientEnv })
    const controller = new AbortController()
    const sent = upload({ url, headers: { "x-tag": "1" }, bytes, signal: controller.signal })
    // Comes in the same turn as the call, so the upload has not got past its first wait.
    if (outcome === "canceled") controller.abort()
    expect(await sent).toBe(outcome)
    // The other outcomes leave nothing to compare.
    if (outcome !== "completed") return
    const { bytes: received, headers } = storage.received.get("/files/a.txt")!
    expect(received.toString()).toBe("hello")
    expect(headers).toMatchObject({ "x-tag": "1", "content-length": "5" })
  }
)

/**
 * Never gives a value, so it fits where the addresses are expected.
 */
function unknown(): Promise<never> {
  return Promise.reject(new Error("offline"))
}
