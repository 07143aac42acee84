/*
 * Compares the catalogues on disk with what `catalogueModules` returns now, by path and content,
 * so a leftover file fails as well.
 */
import { globSync, readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { catalogueModules } from "./writeCatalogues.ts"

it("has joined the texts of all folders: run `npm run generate` when this fails", () => {
  const paths = globSync("{pages,shared/i18n}/catalogues/*.ts")
  const written = paths.map((path) => [path, readFileSync(path, "utf8")] as const)
  expect(new Map(written)).toEqual(catalogueModules())
})
