import { afterAll, beforeAll, expect, it } from "vitest"
import { bundleMainView } from "../../../bridge/fixtures/bundleMainView.ts"
import { appOrigin, startTestShell } from "../../../desktop-shell/fixtures/startTestShell.ts"
import type { AppWindow } from "../../../desktop-shell/interface/AppWindow.ts"
import { startStorage, storageURL } from "./fixtures/startStorage.ts"
import { setupStorageTransferIPC } from "./setupStorageTransferIPC.ts"

const shell = startTestShell()
const storage = await startStorage({
  "/files/a.txt": (response) => response.setHeader("content-type", "text/plain").end("hello"),
  "/files/moved": (response) => response.writeHead(302, { location: "a.txt" }).end(),
  "/files/away": (response) => response.writeHead(302, { location: "https://10.0.0.1/" }).end(),
  "/files/gone": (response) => response.writeHead(404).end(),
  "/files/broken": (response) => response.destroy(),
  "/files/endless": (response) => {
    const send = (): boolean => response.write("x".repeat(1000))
    response.on("drain", send)
    while (send());
  }
})
let page: AppWindow["page"]

beforeAll(async () => {
  setupStorageTransferIPC({
    channels: shell.channels,
    session: storage.session,
    readClientEnv: async () => ({ FILE_UPLOAD_URL_PREFIXES: [storageURL] })
  })
  ;({ page } = shell.openWindow({ bridgeScript: await bundleMainView() }))
  await page.load(`${appOrigin}/`)
})
afterAll(async () => {
  storage.close()
  await shell.close()
})

/** In the page: gives the result of an upload and the last that it told of its progress. */
const upload = (name: string, size: number) => `(async () => {
  const file = { url: "${storageURL}${name}", headers: { "x-tag": "${name}" }, bytes: new Uint8Array(${size}) }
  let last
  const { result } = desktopAPI.uploadToStorage(file, (...progress) => { last = progress })
  return [await result, last]
})()`

it("sends two files at once, each with its own progress", async () => {
  const uploads = `Promise.all([${upload("small", 10)}, ${upload("large", 1e7)}])`
  expect(await page.evaluate(uploads)).toEqual([
    [{ type: "completed", status: 201 }, [10, 10]],
    [{ type: "completed", status: 201 }, [1e7, 1e7]]
  ])
  const { bytes, headers } = storage.received.get("/files/large")!
  expect(bytes.length).toBe(1e7)
  // Storage services refuse a file whose length they are not told first.
  expect(headers).toMatchObject({ "content-length": "10000000", "x-tag": "large" })
  expect(headers["transfer-encoding"]).toBeUndefined()
})

it.each([
  { url: `${storageURL}slow`, result: { type: "canceled" } },
  { url: "https://10.0.0.1/slow", result: { type: "refused" } }
])("ends an upload to $url that the page calls off: $result.type", async ({ url, result }) => {
  const callOff = `(() => {
    const file = { url: "${url}", bytes: new Uint8Array(1e7) }
    const { result, cancel } = desktopAPI.uploadToStorage(file, () => {})
    cancel()
    return result.finally(cancel)
  })()`
  expect(await page.evaluate(callOff)).toEqual(result)
})

it.each([
  { name: "a.txt", result: { type: "completed", text: "hello", contentType: "text/plain" } },
  { name: "moved", result: { type: "completed", text: "hello", contentType: "text/plain" } },
  { name: "away", result: { type: "refused" } },
  { name: "gone", result: { type: "http_error", status: 404 } },
  { name: "broken", result: { type: "network_error" } },
  { name: "endless", result: { type: "too_large" } }
])("reads $name: $result.type", async ({ name, result }) => {
  const read = `desktopAPI.downloadFromStorage("${storageURL}${name}", 5000).result.then(
    ({ bytes, ...rest }) => (bytes ? { ...rest, text: new TextDecoder().decode(bytes) } : rest))`
  expect(await page.evaluate(read)).toEqual(result)
})
