import { viewOf } from "./fontTables.ts"
import type { HarfBuzz, OpenFace } from "./HarfBuzz.ts"
import { dropLigatures } from "./letterFeatures.ts"

/** What a file holds of HarfBuzz's memory. */
interface Held {
  readonly at: number
  readonly faces: OpenFace[]
}

/**
 * A font file for HarfBuzz, which has a memory of its own. Most faces of a family are never drawn, so a file
 * goes there when the first letter is asked for.
 */
export class StoredFile {
  readonly #harfBuzz: HarfBuzz
  readonly #given: Uint8Array
  /** Where the faces begin. */
  readonly #starts: readonly number[]
  #held: Held | null = null

  constructor(harfBuzz: HarfBuzz, given: Uint8Array, starts: readonly number[]) {
    this.#harfBuzz = harfBuzz
    this.#given = given
    this.#starts = starts
  }

  open(index: number): number {
    const { at, faces } = this.#hold()
    // Without room it is a face without letters, and another one draws.
    const face = this.#harfBuzz.open(at, at === 0 ? 0 : this.#given.length, index)
    faces.push(face)
    return face.font
  }

  /** Valid until the next call of HarfBuzz. */
  bytes(): Uint8Array<ArrayBuffer> {
    const { at } = this.#hold()
    return this.#harfBuzz.bytesAt(at, at === 0 ? 0 : this.#given.length)
  }

  #hold(): Held {
    if (this.#held) return this.#held
    const at = this.#harfBuzz.store(this.#given)
    this.#held = { at, faces: [] }
    if (at > 0) {
      const copy = viewOf(this.#harfBuzz.bytesAt(at, this.#given.length))
      for (const start of this.#starts) dropLigatures(copy, start)
    }
    unused.register(this, { harfBuzz: this.#harfBuzz, held: this.#held })
    return this.#held
  }
}

/** Nobody but us can tell HarfBuzz that a font is gone. */
const unused = new FinalizationRegistry<{ readonly harfBuzz: HarfBuzz; readonly held: Held }>(
  ({ harfBuzz, held }) => {
    for (const face of held.faces) harfBuzz.close(face)
    harfBuzz.free(held.at)
  }
)
