import {
  inspectXlsxArchive,
  isRelationshipOfType,
  relationshipPartOf,
  resolveInternalRelationshipTarget,
  toPartPath,
  type XlsxArchive
} from "../../office-files/index.ts"
import { type PackageRelationship, readPackageRelationships } from "./readPackageRelationships.ts"
import { XlsxBudgetedPart } from "./XlsxBudgetedPart.ts"
import { XlsxReadBudget } from "./XlsxReadBudget.ts"

/** The parts of one file, while it is read. */
export class XlsxPackage {
  readonly archive: XlsxArchive
  readonly budget: XlsxReadBudget
  /** In the order of the archive. */
  readonly parts: readonly XlsxBudgetedPart[]
  readonly #byName: ReadonlyMap<string, XlsxBudgetedPart>
  readonly #relationships = new Map<string, Promise<readonly PackageRelationship[]>>()

  /** Throws an `XlsxRefusalError` for a damaged archive. */
  constructor(bytes: Uint8Array) {
    this.archive = inspectXlsxArchive(bytes)
    const entries = this.archive.entries.map((entry) => ({
      ...entry,
      path: toPartPath(entry.path)
    }))
    this.budget = new XlsxReadBudget({ entries })
    this.parts = entries.map((entry) => new XlsxBudgetedPart(this.archive, entry, this.budget))
    this.#byName = new Map(this.parts.map((part) => [comparable(part.name), part]))
  }

  /** By a path without a slash before it, such as "xl/workbook.xml". */
  part(path: string): XlsxBudgetedPart | undefined {
    return this.#byName.get(comparable(path))
  }

  /** Of a part, or with the empty text of the package. */
  relationshipsOf(partName: string): Promise<readonly PackageRelationship[]> {
    const known = this.#relationships.get(partName)
    if (known) return known
    const read = this.#readRelationships(partName)
    this.#relationships.set(partName, read)
    return read
  }

  async #readRelationships(partName: string): Promise<readonly PackageRelationship[]> {
    const part = this.part(relationshipPartOf(partName))
    return part ? readPackageRelationships(await part.text(), part.name) : []
  }

  /** The parts that a part links to in this way, of those that are there. `type` is one of `RELATIONSHIP_TYPES`. */
  async linkedParts(partName: string, type: string): Promise<readonly XlsxBudgetedPart[]> {
    const relationships = await this.relationshipsOf(partName)
    return relationships
      .filter((relationship) => isRelationshipOfType(relationship, type))
      .flatMap((relationship) => this.target(partName, relationship) ?? [])
  }

  /** Nothing for what lies outside the package, or is missing. */
  target(partName: string, relationship: PackageRelationship): XlsxBudgetedPart | undefined {
    const path = resolveInternalRelationshipTarget(partName, relationship)
    return path === undefined ? undefined : this.part(path)
  }
}

/** The names of parts are the same whatever the case of their letters. */
const comparable = (path: string): string => toPartPath(path).toLowerCase()
