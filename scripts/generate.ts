/*
 * Does its work on being run: one call writes the catalogues.
 */
import { writeCatalogues } from "./writeCatalogues.ts"

writeCatalogues()
