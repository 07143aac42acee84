/*
 * Pins what usage events may contain of addresses: host and expiry for files, and a few harmless
 * query parameters for pages. Signatures and tokens must not come through.
 */
import { expect, it } from "vitest"
import { trackedFileUrl } from "./trackedFileUrl.ts"
import { urlWithoutQuery } from "./urlWithoutQuery.ts"

/**
 * 90 seconds after 23:59:00 on 31 January is 00:00:30 on 1 February, so the sum has to carry into
 * the next month. With "se" present as well, that one wins.
 */
const signed = "X-Amz-Date=20260131T235900Z&X-Amz-Expires=90&X-Amz-Signature=secret"

it.each([
  { url: `https://a.test/b?${signed}`, host: "a.test", expires: "2026-02-01T00:00:30.000Z" },
  {
    url: `https://a.test/b?${signed}&se=2026-03-01T00%3A00%3A00Z`,
    host: "a.test",
    expires: "2026-03-01T00:00:00.000Z"
  },
  {
    url: "https://a.test/b?X-Goog-Date=20260131T000000Z&X-Goog-Expires=1",
    host: "a.test",
    expires: "2026-01-31T00:00:01.000Z"
  },
  { url: "https://a.test/b?se=soon", host: "a.test", expires: null },
  {
    url: "https://a.test/b?X-Amz-Date=20260131T000000Z&X-Amz-Expires=x",
    host: "a.test",
    expires: null
  },
  { url: "data:image/png;base64,AA", isData: true },
  { url: "no address" },
  { url: null }
])(
  "tells of $url no more than $host and $expires",
  ({ url, host = null, isData = false, expires = null }) => {
    expect(trackedFileUrl(url)).toEqual({ host, is_data_uri: isData, expires_at: expires })
  }
)

// The fragment goes first, so a "?" inside it starts no query. Repeated names are all kept, in
// their order.
it.each([
  ["https://a.test/b#c?id=1", "https://a.test/b"],
  ["https://a.test/b?token=secret", "https://a.test/b"],
  ["https://a.test/b?id=1&token=secret&id=a+b#c", "https://a.test/b?id=1&id=a+b"]
])("shortens %s to %s", (url, shortened) => {
  expect(urlWithoutQuery(url)).toBe(shortened)
})
