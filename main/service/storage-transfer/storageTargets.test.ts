import { expect, it } from "vitest"
import { getPageUploadTarget, getStorageDownloadTarget } from "./storageTargets.ts"

const env = {
  FILE_UPLOAD_URL_PREFIXES: [
    "https://files.example/users/",
    "https://no-slash.example/users",
    "no address/"
  ],
  ZIDOVA_BROWSER_URL: "https://store.example/"
}

it.each([
  { url: "https://files.example/users/a.pdf?signature=1", up: "omit", down: "omit" },
  { url: "https://files.example/users/../admins/a.pdf", up: null, down: null },
  { url: "https://files.example/users/%2e%2e/admins/a.pdf", up: null, down: null },
  { url: "https://files.example.org/users/a.pdf", up: null, down: null },
  { url: "https://no-slash.example/users/a.pdf", up: null, down: null },
  { url: "http://files.example/users/a.pdf", up: null, down: null },
  { url: "https://me:secret@files.example/users/a.pdf", up: null, down: null },
  { url: "https://127.0.0.1/users/a.pdf", up: null, down: null },
  { url: "https://169.254.169.254/latest/meta-data/", up: null, down: null },
  { url: "file:///etc/passwd", up: null, down: null },
  { url: "no address", up: null, down: null },
  { url: "https://store.example/v1/fs/signed/a.pdf", up: "omit", down: null },
  { url: "https://store.example/v1/fs/volumes/v1/a.pdf", up: null, down: "include" },
  { url: "https://store.example/v2/agents/uploads/u1/content", up: "include", down: "include" },
  { url: "https://store.example/v2/agents/uploads/u1/content?a=1", up: null, down: "include" },
  { url: "https://me@store.example/v2/agents/uploads/u1/content", up: null, down: null },
  { url: "https://store.example.org/v2/agents/uploads/u1/content", up: null, down: null },
  { url: "https://store.example/v2/agents/uploads/u1/content/more", up: null, down: null },
  { url: "https://store.example/account", up: null, down: null }
])("$url: upload $up, download $down", ({ url, up, down }) => {
  expect(getPageUploadTarget(url, env)?.credentials ?? null).toBe(up)
  expect(getStorageDownloadTarget(url, env)?.credentials ?? null).toBe(down)
})
