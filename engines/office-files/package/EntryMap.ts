import { decodeXml } from "../xml/decodeXml.ts"
import {
  type ParseXmlOptions,
  parseXmlTrees,
  XmlError,
  XmlSizeError,
  type XmlTrees
} from "../xml/parseXml.ts"
import { PackageError } from "./PackageError.ts"
import type { PartPath } from "./PackageGraph.ts"

/** Parts by their paths, in the order of the archive. */
export class EntryMap extends Map<PartPath, Uint8Array> {
  readonly #texts = new Map<PartPath, string>()
  readonly #options: ParseXmlOptions
  #elementsLeft: number

  /** `maxElements` is for all parts together. */
  constructor({ maxElements = Infinity, ...options }: ParseXmlOptions) {
    super()
    this.#options = options
    this.#elementsLeft = maxElements
  }

  override set(partPath: PartPath, bytes: Uint8Array): this {
    this.#texts.delete(partPath)
    return super.set(partPath, bytes)
  }

  /** Decoded once, though several steps read a part. */
  textOf(partPath: PartPath): string | undefined {
    const known = this.#texts.get(partPath)
    if (known !== undefined) return known
    const bytes = this.get(partPath)
    if (!bytes) return undefined
    const text = decodeXml(bytes)
    this.#texts.set(partPath, text)
    return text
  }

  /** Throws a `PackageError` that names the part when it is no XML, and an `XmlSizeError` for too much of it. */
  parse(partPath: PartPath): XmlTrees | undefined {
    const text = this.textOf(partPath)
    if (text === undefined) return undefined
    try {
      const trees = parseXmlTrees(text, { ...this.#options, maxElements: this.#elementsLeft })
      this.#elementsLeft -= trees.elementCount
      return trees
    } catch (cause) {
      if (cause instanceof XmlSizeError || !(cause instanceof XmlError)) throw cause
      throw new PackageError(`Part '${partPath}' can't be read. ${cause.message}`, { cause })
    }
  }
}
