import { expect, it } from "vitest"
import { getStorageDownloadTarget, getStorageUploadTarget } from "./storageTargets.ts"

const env = {
  FILE_UPLOAD_URL_PREFIXES: [
    "https://files.example/users/",
    "https://no-slash.example/users",
    "no address/"
  ],
  ZIDOVA_BROWSER_URL: "https://store.example/"
}

it.each([
  { url: "https://files.example/users/a.pdf?signature=1", up: true, down: "omit" },
  { url: "https://files.example/users/../admins/a.pdf", up: false, down: null },
  { url: "https://files.example/users/%2e%2e/admins/a.pdf", up: false, down: null },
  { url: "https://files.example.org/users/a.pdf", up: false, down: null },
  { url: "https://no-slash.example/users/a.pdf", up: false, down: null },
  { url: "http://files.example/users/a.pdf", up: false, down: null },
  { url: "https://me:secret@files.example/users/a.pdf", up: false, down: null },
  { url: "https://127.0.0.1/users/a.pdf", up: false, down: null },
  { url: "https://169.254.169.254/latest/meta-data/", up: false, down: null },
  { url: "file:///etc/passwd", up: false, down: null },
  { url: "no address", up: false, down: null },
  { url: "https://store.example/v1/fs/signed/a.pdf", up: true, down: null },
  { url: "https://store.example/v1/fs/volumes/v1/a.pdf", up: false, down: "include" },
  { url: "https://store.example/v2/agents/uploads/u1/content", up: false, down: "include" },
  { url: "https://store.example/v2/agents/uploads/u1/content/more", up: false, down: null },
  { url: "https://store.example/account", up: false, down: null }
])("$url: upload $up, download $down", ({ url, up, down }) => {
  const { FILE_UPLOAD_URL_PREFIXES: prefixes, ZIDOVA_BROWSER_URL: fileStoreURL } = env
  expect(getStorageUploadTarget(url, prefixes, fileStoreURL) !== null).toBe(up)
  expect(getStorageDownloadTarget(url, env)?.credentials ?? null).toBe(down)
})
