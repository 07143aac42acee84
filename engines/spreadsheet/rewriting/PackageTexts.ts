/*
 * Keeps pending changes to a package as whole texts by part name, and only reads the package
 * itself. A read prefers the pending text, so later edits of a part build on earlier ones. Adding
 * or removing a part touches three things that must agree: the part, its entry in the content
 * types, and its relationship in the relationship part of the source. Both go through two helpers
 * that splice one element in or out.
 */
import {
  applyXmlReplacements,
  CONTENT_TYPES_PART,
  escapeXmlAttributeValue,
  isRelationshipOfType,
  nextNumberedName,
  readAttribute,
  relationshipPartOf,
  relativeTarget,
  scanElements,
  XlsxRefusalError
} from "../../office-files/index.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"

/** The parts that a save writes anew as text, and what the package says of them. */
export class PackageTexts {
  readonly changed = new Map<string, string>()
  readonly removed = new Set<string>()
  readonly #package: XlsxPackage

  constructor(source: XlsxPackage) {
    this.#package = source
  }

  async read(path: string): Promise<string> {
    const changed = this.changed.get(path)
    if (changed !== undefined) return changed
    const part = this.#package.part(path)
    if (!part) throw new Error(`XLSX part does not exist: ${path}`)
    return part.text()
  }

  /** A part that the package lacks, with a link from another one. */
  async add(
    path: string,
    text: string,
    { source, type, contentType }: { source: string; type: string; contentType: string }
  ): Promise<void> {
    this.changed.set(path, text)
    await this.#insert(
      CONTENT_TYPES_PART,
      (prefix) =>
        `<${prefix}Override PartName="/${escapeXmlAttributeValue(path)}" ContentType="${contentType}"/>`
    )
    const links = await this.#package.relationshipsOf(source)
    const id = nextNumberedName(
      links.map((link) => link.id),
      "rId",
      ""
    )
    await this.#insert(
      relationshipPartOf(source),
      (prefix) =>
        `<${prefix}Relationship Id="${id}" Type="${type}" Target="${escapeXmlAttributeValue(relativeTarget(source, path))}"/>`
    )
  }

  /** Of a part without which the package is whole. */
  async remove(source: string, type: string): Promise<void> {
    const links = await this.#package.relationshipsOf(source)
    for (const link of links.filter((candidate) => isRelationshipOfType(candidate, type))) {
      const part = this.#package.target(source, link)
      await this.#takeOut(relationshipPartOf(source), "Id", link.id)
      // A link without a part in the package is still taken out; then there is no part left to
      // list.
      if (!part) continue
      this.removed.add(part.name)
      await this.#takeOut(CONTENT_TYPES_PART, "PartName", `/${part.name}`)
    }
  }

  async #insert(path: string, write: (prefix: string) => string): Promise<void> {
    const text = await this.read(path)
    // The last end tag up to the root's end is its own, so the new element becomes its last child.
    // A self-closing root has no such tag and is refused.
    const root = scanElements(text).at(-1)
    const end = root ? text.lastIndexOf("</", root.end) : -1
    if (!root || end <= root.startTagEnd) {
      throw new XlsxRefusalError("unsupported_source", `XLSX part has nothing in it: ${path}.`)
    }
    // A root named x:Types gives x: and a plain Types gives nothing. The new element must share it
    // to be in the same namespace.
    const prefix = root.name.slice(0, root.name.length - root.local.length)
    this.changed.set(path, applyXmlReplacements(text, [{ start: end, end, xml: write(prefix) }]))
  }

  async #takeOut(path: string, attribute: string, value: string): Promise<void> {
    const text = await this.read(path)
    const elements = scanElements(text).flatMap(({ children }) => children)
    const element = elements.find(
      (candidate) =>
        readAttribute(text, candidate, attribute)?.value.toLowerCase() === value.toLowerCase()
    )
    // Nothing to take out is no error, and the part stays as it is.
    if (!element) return
    const { start, end } = element
    this.changed.set(path, applyXmlReplacements(text, [{ start, end, xml: "" }]))
  }
}
