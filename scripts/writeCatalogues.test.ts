import { readdirSync, readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { catalogueModules } from "./writeCatalogues.ts"

it("has joined the texts of all subjects: run `npm run generate` when this fails", () => {
  const folder = "shared/i18n/catalogues"
  const written = readdirSync(folder).map(
    (name) => [name, readFileSync(`${folder}/${name}`, "utf8")] as const
  )
  expect(new Map(written)).toEqual(catalogueModules("shared"))
})
