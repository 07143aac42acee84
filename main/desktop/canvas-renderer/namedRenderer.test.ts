/*
 * Tells keepOrigin what the service says and reads back what the settings then hold.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { SettingsStore } from "../../base/settings/index.ts"
import { keepOrigin, readNamedRenderer } from "./namedRenderer.ts"

it("knows where the service wants documents to be drawn, until it no longer says so", () => {
  const settings = new SettingsStore(join(mkdtempSync(join(tmpdir(), "renderer-")), "a.json"))
  // Without an argument the service names no address, which removes the origin kept before.
  const hear = (WEB_CANVAS_URL?: string) => {
    keepOrigin(settings, transformer.stringify({ WEB_CANVAS_URL }))
    return readNamedRenderer(settings)
  }
  // Path and closing slash are dropped, as only the origin is kept.
  expect(hear("https://canvas.test/v2/")).toBe("https://canvas.test")
  expect(hear()).toBeNull()
  expect(hear("http://canvas.test/")).toBeNull()
  // A semicolon would begin another directive in the page's policy.
  expect(hear("https://a.test;script-src/")).toBeNull()
})
