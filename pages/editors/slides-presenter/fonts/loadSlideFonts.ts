import { base64ToBytes } from "../../../base/desktop-api/index.ts"
import { fontFaceIdentity, matchFontFaces, readFontFaceSources } from "./fontFaces.ts"

/**
 * Loads the fonts of a drawing into the page, once each. The page's policy refuses fonts from data addresses,
 * and a rule in a style sheet would measure and show another font for a moment: so they come as bytes.
 */
export class SlideFonts {
  readonly #loading = new Map<string, Promise<unknown>>()
  readonly #faces: FontFace[] = []

  /** Settles when each letter of the drawing has its font, or none that can be read. */
  async load(svg: string): Promise<void> {
    await Promise.all(matchFontFaces(svg).map((rule) => this.#loadRule(rule)))
  }

  /** The deck is closed. */
  end(): void {
    for (const face of this.#faces) document.fonts.delete(face)
    this.#faces.length = 0
    this.#loading.clear()
  }

  #loadRule(rule: string): Promise<unknown> {
    const identity = fontFaceIdentity(rule)
    const known = this.#loading.get(identity)
    if (known) return known
    const loading = this.#install(rule).catch(() => {})
    this.#loading.set(identity, loading)
    return loading
  }

  async #install(rule: string): Promise<void> {
    const [found] = readFontFaceSources(rule)
    const base64 = found && /base64,([^)"']+)/.exec(found.source)?.[1]
    if (!found || !base64) return
    const { family, descriptors } = found
    const face = new FontFace(family.replaceAll(/["']/g, ""), base64ToBytes(base64), descriptors)
    this.#faces.push(face)
    document.fonts.add(face)
    await face.load()
  }
}
