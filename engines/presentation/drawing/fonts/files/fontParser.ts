import type { ParsedFont } from "../ParsedFont.ts"
import { memberOffsets } from "./collections.ts"
import { fontModule } from "./fontModules.ts"
import { viewOf } from "./fontTables.ts"
import { HarfBuzz } from "./HarfBuzz.ts"
import { HarfBuzzFont } from "./HarfBuzzFont.ts"
import { readFaceRecord } from "./readFaceRecord.ts"
import { StoredFile } from "./StoredFile.ts"

export interface FontParser {
  /** Every font that a file holds; none for what is no font. */
  parse(data: ArrayBuffer | Uint8Array): readonly ParsedFont[]
}

let loaded: { readonly module: WebAssembly.Module; readonly parser: FontParser } | null = null

/** Loaded on first need and kept; null when the host has no module for it. */
export async function tryLoadOpentype(): Promise<FontParser | null> {
  try {
    const module = await fontModule("shaper")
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
  return {
    parse(data) {
      const bytes = data instanceof Uint8Array ? data : new Uint8Array(data)
      const view = viewOf(bytes)
      const members = memberOffsets(view)
      const starts = members.length > 0 ? members : [0]
      const stored = new StoredFile(harfBuzz, bytes, starts)
      return starts.flatMap((start, index) => {
        const record = readFaceRecord(view, start)
        return record ? [new HarfBuzzFont(harfBuzz, stored, { index, start }, record)] : []
      })
    }
  }
}
