/*
 * Checks that an intent written into an address can be read back, and how the outcome of
 * connecting is told from the query.
 */
import { expect, it } from "vitest"
import {
  buildOpenCanvaInAppRedirectUrl,
  readConnectorOAuthCallback,
  readOpenCanvaInAppIntent
} from "./openInAppAddresses.ts"

const canva = { id: "pitch", version: 3 }
/**
 * The address already has a query and a fragment, both of which must survive.
 */
const address = buildOpenCanvaInAppRedirectUrl({
  app: "google_slides",
  canva,
  currentUrl: "https://app.test/chat/1?a=b#end"
})

it("finds in an address the document that was to be opened in an app", () => {
  const url = new URL(address)
  expect([url.searchParams.get("a"), url.hash]).toEqual(["b", "#end"])
  expect(readOpenCanvaInAppIntent(url.searchParams)).toEqual({
    app: "google_slides",
    canvaId: "pitch",
    canvaType: "presentation",
    canvaVersion: 3
  })
  // A version has to be a whole number, otherwise the entire intent is dropped.
  url.searchParams.set("slides_canva_version", "1.5")
  expect(readOpenCanvaInAppIntent(url.searchParams)).toBeNull()
})

// Only the exact text "true" is a success, an error parameter counts even when empty, and without
// an integration id there is no outcome.
it.each([
  { query: "integration_id=a&success=true", type: "success" },
  { query: "integration_id=a&success=TRUE", type: "error" },
  { query: "integration_id=a&success=true&error=", type: "error" },
  { query: "integration_id=&success=true", type: undefined },
  { query: "integration_id=a", type: undefined }
])("reads how connecting ended: $query", ({ query, type }) => {
  expect(readConnectorOAuthCallback(new URLSearchParams(query))?.type).toBe(type)
})
