/*
 * Checks one ordinary service path and one coding path for each kind of asker, because a coding
 * path asks for more: the app's origin and also a document that is still there.
 */
import { expect, it } from "vitest"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { mayCallAPI } from "./guardAppOriginAPIRequests.ts"

const page = { origin: DESKTOP_APP_ORIGIN, documentURL: `${DESKTOP_APP_ORIGIN}/chat` }
const goneDocument = { origin: DESKTOP_APP_ORIGIN, documentURL: null }
/**
 * A sandboxed frame has the opaque origin "null" while its document address is the app's own, so
 * the origin has to be checked as well as the address.
 */
const sandboxed = { origin: "null", documentURL: `${DESKTOP_APP_ORIGIN}/` }
const embedded = { origin: "https://other.example", documentURL: "https://other.example/" }

it.each([
  { who: "a page of the app", source: page, service: true, code: true },
  { who: "a document that has gone", source: goneDocument, service: true, code: false },
  { who: "a sandboxed frame in a page", source: sandboxed, service: false, code: false },
  { who: "an embedded page", source: embedded, service: false, code: false },
  { who: "nobody", source: null, service: false, code: false }
])("$who", ({ source, service, code }) => {
  expect(mayCallAPI("/api/chats", source)).toBe(service)
  expect(mayCallAPI("/api/code-sessions", source)).toBe(code)
})
