import type { ParsedFont } from "../ParsedFont.ts"
import { memberOffsets } from "./collections.ts"
import { fontModule } from "./fontModules.ts"
import { viewOf } from "./fontTables.ts"
import { HarfBuzz, type OpenFace } from "./HarfBuzz.ts"
import { HarfBuzzFont } from "./HarfBuzzFont.ts"
import { dropLigatures } from "./letterFeatures.ts"
import { readFaceRecord } from "./readFaceRecord.ts"

export interface FontParser {
  /** Every font that a file holds; none for what is no font. */
  parse(data: ArrayBuffer | Uint8Array): readonly ParsedFont[]
}

let loaded: { readonly module: WebAssembly.Module; readonly parser: FontParser } | null = null

/** Loaded on first need and kept; null when the host has no module for it. */
export async function tryLoadOpentype(): Promise<FontParser | null> {
  try {
    const module = await fontModule("loadShaper")
    if (loaded?.module !== module) loaded = { module, parser: createParser(new HarfBuzz(module)) }
    return loaded.parser
  } catch {
    return null
  }
}

const parsed = new WeakMap<FontParser, WeakMap<object, readonly ParsedFont[]>>()

/** Each file once, however many decks are drawn with it. */
export function parseFontBufferCached(
  parser: FontParser,
  data: ArrayBuffer | Uint8Array
): readonly ParsedFont[] {
  let files = parsed.get(parser)
  if (!files) parsed.set(parser, (files = new WeakMap()))
  let fonts = files.get(data)
  if (!fonts) files.set(data, (fonts = parser.parse(data)))
  return fonts
}

function createParser(harfBuzz: HarfBuzz): FontParser {
  // Fonts lie in the module's own memory, where nobody else sees that they are no longer used.
  const files = new FinalizationRegistry<number>((at) => harfBuzz.free(at))
  const faces = new FinalizationRegistry<OpenFace>((face) => harfBuzz.close(face))
  return {
    parse(data) {
      const bytes = data instanceof Uint8Array ? data : new Uint8Array(data)
      const members = memberOffsets(viewOf(bytes))
      const found = (members.length > 0 ? members : [0]).flatMap((start, index) => {
        const record = readFaceRecord(viewOf(bytes), start)
        return record ? [{ start, index, record }] : []
      })
      const at = found.length > 0 ? harfBuzz.store(bytes) : 0
      if (at === 0) return []
      const stored = { at, length: bytes.length }
      files.register(stored, at)
      const copy = viewOf(harfBuzz.bytesAt(at, bytes.length))
      for (const { start } of found) dropLigatures(copy, start)
      return found.map(({ start, index, record }) => {
        const open = harfBuzz.open(at, bytes.length, index)
        const font = new HarfBuzzFont(harfBuzz, open, stored, start, record)
        faces.register(font, open)
        return font
      })
    }
  }
}
