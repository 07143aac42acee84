import { checkSum, pinModifiedTime } from "../files/checkSum.ts"
import { fontModule } from "../files/fontModules.ts"
import { readFontTables, viewOf } from "../files/fontTables.ts"
import type { FaceFunctions } from "../files/HarfBuzz.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { WarningLogger } from "../WarningLogger.ts"
import { withMissingLetterBox } from "./withMissingLetterBox.ts"

/** What of harfbuzz-subset.wasm is used here. */
interface Functions extends FaceFunctions {
  hb_blob_get_data(blob: number, length: number): number
  hb_blob_get_length(blob: number): number
  hb_face_reference_blob(face: number): number
  hb_set_add(set: number, value: number): void
  hb_subset_input_create_or_fail(): number
  hb_subset_input_destroy(input: number): void
  hb_subset_input_pin_axis_location(input: number, face: number, tag: number, value: number): number
  hb_subset_input_set_flags(input: number, flags: number): void
  hb_subset_input_unicode_set(input: number): number
  hb_subset_or_fail(face: number, input: number): number
}

interface Exports extends Functions {
  readonly _initialize: () => void
}

interface StoredFace {
  readonly face: number
  readonly at: number
  readonly bytes: number
}

const READ_ONLY = 1
/** Slides are scaled, so nothing fits the letters to whole pixels. Half the size. */
const NO_HINTING = 1
/** The font's own box for a letter that it lacks. */
const WITH_BOX = 0x40
/** "wght" */
const WEIGHT_AXIS = 0x77676874
const SEMI_BOLD = 600
/**
 * Has room for a Chinese or Korean font with its bold face, beside small ones: whoever types needs both again for
 * each new letter. The rest of the module's memory, which never grows, is for the work.
 */
const MOST_STORED_BYTES = 36 * 1024 * 1024
const STYLE_BITS = { at: 62, bold: 0x20, regular: 0x40 } as const

/**
 * A font file with the given characters only, or null when none can be made: the font is damaged or has none
 * of them, or the host has no module for it. A variable font is left with the given weight alone.
 */
export async function subsetFont(
  font: ParsedFont,
  chars: Iterable<string>,
  family: string,
  warningLogger: WarningLogger | null,
  onMissing: (char: string) => void,
  weight?: number
): Promise<Uint8Array | null> {
  const module = await fontModule("subsetter").catch(() => null)
  const present = Array.from(chars).filter((char) => {
    if (font.glyphIndex(char) !== 0) return true
    onMissing(char)
    return false
  })
  if (present.length === 0) return null
  const bytes = module && subsetterOf(module).subset(font, present, weight)
  if (!bytes) warningLogger?.warn("font.notFound", `Font can't be embedded: "${family}"`)
  return bytes
}

let latest: { readonly module: WebAssembly.Module; readonly subsetter: Subsetter } | null = null

function subsetterOf(module: WebAssembly.Module): Subsetter {
  if (latest?.module !== module) latest = { module, subsetter: new Subsetter(module) }
  return latest.subsetter
}

class Subsetter {
  readonly #hb: Functions
  #stored = new WeakMap<ParsedFont, StoredFace>()
  /** The same, and those whose fonts nobody has any more. */
  readonly #held = new Set<StoredFace>()
  #heldBytes = 0
  readonly #unused = new FinalizationRegistry<StoredFace>((stored) => this.#release(stored))

  constructor(module: WebAssembly.Module) {
    const { _initialize: initialize, ...hb } = new WebAssembly.Instance(module)
      .exports as unknown as Exports
    initialize()
    this.#hb = hb
  }

  subset(font: ParsedFont, chars: readonly string[], weight?: number): Uint8Array | null {
    const stored = this.#store(font)
    const hb = this.#hb
    const input = stored && hb.hb_subset_input_create_or_fail()
    if (!input) return null
    hb.hb_subset_input_set_flags(input, NO_HINTING | WITH_BOX)
    const wanted = hb.hb_subset_input_unicode_set(input)
    for (const char of chars) hb.hb_set_add(wanted, char.codePointAt(0)!)
    // Does nothing to a font without that axis.
    const isPinned =
      weight !== undefined &&
      hb.hb_subset_input_pin_axis_location(input, stored.face, WEIGHT_AXIS, weight) !== 0
    const made = hb.hb_subset_or_fail(stored.face, input)
    hb.hb_subset_input_destroy(input)
    if (made === 0) return null
    const blob = hb.hb_face_reference_blob(made)
    const length = hb.hb_blob_get_length(blob)
    const data = new Uint8Array(hb.memory.buffer, hb.hb_blob_get_data(blob, 0), length).slice()
    hb.hb_blob_destroy(blob)
    hb.hb_face_destroy(made)
    if (length === 0) return null
    const bytes = withMissingLetterBox(data)
    if (isPinned && weight >= SEMI_BOLD) markBold(bytes)
    pinModifiedTime(bytes)
    return bytes
  }

  #store(font: ParsedFont): StoredFace | null {
    const known = this.#stored.get(font)
    if (known) return known
    const hb = this.#hb
    const file = font.file()
    // Fonts of earlier decks lie there until the next garbage collection, which may be a long way off.
    if (this.#heldBytes + file.length > MOST_STORED_BYTES) this.#releaseAll()
    const at = hb.malloc(file.length)
    if (at === 0) return null
    new Uint8Array(hb.memory.buffer).set(file, at)
    const blob = hb.hb_blob_create(at, file.length, READ_ONLY, 0, 0)
    const stored = { face: hb.hb_face_create(blob, 0), at, bytes: file.length }
    hb.hb_blob_destroy(blob)
    this.#held.add(stored)
    this.#heldBytes += stored.bytes
    this.#stored.set(font, stored)
    this.#unused.register(font, stored)
    return stored
  }

  #releaseAll(): void {
    for (const stored of this.#held) this.#release(stored)
    this.#stored = new WeakMap()
  }

  #release(stored: StoredFace): void {
    if (!this.#held.delete(stored)) return
    this.#heldBytes -= stored.bytes
    this.#hb.hb_face_destroy(stored.face)
    this.#hb.free(stored.at)
  }
}

/** A variable font goes on saying what it was without a weight. */
function markBold(font: Uint8Array): void {
  const view = viewOf(font)
  const table = readFontTables(view).get("OS/2")
  if (!table || table.length < STYLE_BITS.at + 2) return
  const { offset, length, record } = table
  const bits = view.getUint16(offset + STYLE_BITS.at)
  view.setUint16(offset + STYLE_BITS.at, (bits | STYLE_BITS.bold) & ~STYLE_BITS.regular)
  view.setUint32(record + 4, checkSum(view, offset, length))
}
