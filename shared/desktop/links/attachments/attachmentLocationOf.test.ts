/*
 * Checks which addresses count as attachments, and of which kind.
 */
import { expect, it } from "vitest"
import { attachmentLocationOf } from "./attachmentLocationOf.ts"

const app = "https://app.oska.localhost"

// The second host merely begins like the local one: the slash that ends the expected prefix keeps
// it out. Plain http gets null even with a path that fits.
it.each([
  { url: "https://local-files.wendle.oska.localhost/?path=%2Fa.png&sig=b", location: "local" },
  { url: "https://local-files.wendle.oska.localhost.example.com/?path=a", location: null },
  { url: `${app}/api/work/attachments/1/download`, location: "work_upload" },
  { url: `${app}/api/file/1/plan.png?version=2`, location: "cloud" },
  { url: `${app}/api/file-proxy/https://storage.example/plan.png`, location: "cloud" },
  { url: "http://app.oska.localhost/api/file/1/plan.png", location: null },
  { url: `${app}/chat/1`, location: null }
])("finds the attachment $url: $location", ({ url, location }) => {
  expect(attachmentLocationOf(new URL(url))).toBe(location)
})
